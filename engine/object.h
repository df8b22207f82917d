#pragma once
#include "engine/fields.h"
#include "engine/task.h"

// Objects and the components that make them do something.
namespace engine {

struct PointerEvent;

class Component : public Thing {
 public:
  Component() = default;
  Ref<Object> object() const { return object_; }
  bool enabled() const { return enabled_; }  // its own flag
  void setEnabled(bool);
  bool active() const;  // enabled, on an active object

  // Runs to its first wait now. Ends with this component and when its object becomes inactive; an inactive object
  // starts nothing.
  TaskHandle startTask(Task);
  void stopTasks();
  virtual const Type& typeOf() const = 0;  // written by FIELDS

  // Hooks. An override calls Super's first.
  virtual void whenCreated() {}  // once, when its object is first active; fields are already bound
  virtual void whenEnabled() {}
  virtual void whenFirstFrame() {}  // before its first eachFrame
  virtual void eachFrame() {}
  virtual void eachFrameLate() {}  // after tasks and clips
  virtual void beforeDraw() {}     // just before a camera draws it (draw calls, materials)
  virtual void whenDisabled() {}
  virtual void whenDestroyed() {}
  virtual void whenPaused(bool) {}  // to the background, or back
  virtual void whenQuit() {}
  virtual bool pointer(const PointerEvent&) { return false; }  // true: taken; false: the parent object is asked

  // Classes with a larger value run later in eachFrameLate (drivers -100, widgets 0, panels 100).
  static constexpr int lateOrder = 0;

 private:
  friend struct Core;  // the frame loop, in the .cpp files
  Ref<Object> object_;
  uint64_t number_ = 0;  // in the order of creation
  bool enabled_ = true;
  bool created_ = false;   // whenCreated has run
  bool on_ = false;        // between whenEnabled and whenDisabled
  bool started_ = false;   // whenFirstFrame has had its turn
  bool hasTasks_ = false;  // has started one, some day
};

// Anything in a scene, with its place and, on a canvas, its layout values.
class Object final : public Thing {
 public:
  static Ref<Object> create(std::string_view name, Ref<Object> parent = {}, bool layout = false);
  static Ref<Object> findRoot(std::string_view name);  // active root object of any open scene, then the kept ones
  Ref<Object> clone(Ref<Object> parent = {}) const;    // whole subtree; Refs inside it point into the copy
  void destroy(double afterSeconds = 0);               // at the end of the frame
  void destroyNow();
  void keepAcrossScenes();  // it leaves its scene, and is a root from now on

  std::string name;
  int layer = 0;
  bool activeSelf() const;
  bool activeInHierarchy() const;
  void setActive(bool);

  Ref<Object> parent() const;
  void setParent(Ref<Object>, bool keepWorldPlace = false);  // becomes the last child
  const std::vector<Ref<Object>>& children() const;
  int siblingIndex() const;
  void setSiblingIndex(int);                      // -1: last
  Ref<Object> find(std::string_view path) const;  // "Base/Text", relative; inactive ones too; null when absent
  std::string path() const;

  template <std::derived_from<Component> T>
  Ref<T> add() {
    static_assert(std::same_as<typename T::Itself, T>, "the class has no FIELDS line");
    return addType(T::type()).template as<T>();
  }
  template <class T>  // T may also be an interface that components implement
  Ref<T> get() const {
    for (auto& c : components())
      if (auto t = c.template as<T>()) return t;
    return {};
  }
  template <class T>
  Ref<T> getInChildren(bool inactiveToo = false) const;  // itself first, depth first
  template <class T>
  std::vector<Ref<T>> allInChildren(bool inactiveToo = false) const;
  template <class T>
  Ref<T> getInParents() const;  // itself first
  const std::vector<Ref<Component>>& components() const;
  Ref<Component> addType(const Type&);

  // Runs every component's handler of that name, disabled ones too; returns how many. Allocates nothing.
  int send(std::string_view handler, const Value& argument = {}, bool descendantsToo = false);

  Vec3 localPosition() const;
  void setLocalPosition(Vec3);
  Vec3 localScale() const;
  void setLocalScale(Vec3);
  Quat localRotation() const;
  void setLocalRotation(Quat);
  Vec3 position() const;  // in the world
  void setPosition(Vec3);
  Quat rotation() const;
  void setRotation(Quat);
  const Matrix& toWorld() const;
  const Matrix& toLocal() const;  // also right in the plane when a scale's z is 0

  // Layout values: only a layout object has them; elsewhere they read zero.
  bool isLayout() const;
  Vec2 anchorMin() const;
  void setAnchorMin(Vec2);
  Vec2 anchorMax() const;
  void setAnchorMax(Vec2);
  Vec2 pivot() const;
  void setPivot(Vec2);
  Vec2 sizeDelta() const;
  void setSizeDelta(Vec2);
  Vec2 anchoredPosition() const;
  void setAnchoredPosition(Vec2);
  Vec2 offsetMin() const;  // lower-left corner from its anchor
  void setOffsetMin(Vec2);
  Vec2 offsetMax() const;  // upper-right corner from its anchor
  void setOffsetMax(Vec2);
  Rect rect() const;  // computed, around the pivot; always current

  ~Object() override;

 private:
  friend struct Core;
  struct Node;
  std::unique_ptr<Node> node_;
  Object();
};

// Over every open scene.
template <class T>
std::vector<Ref<T>> findAll(bool inactiveToo = false);
template <class T>
Ref<T> findFirst();

}  // namespace engine
