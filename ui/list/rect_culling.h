#pragma once
#include "ui/managed_component.h"

// Switches off what lies outside a viewing rectangle. Places are compared by the elements' own scale and rotation, but
// without where their parents lie: the middle of the canvas has to be the world's origin.
class RectCulling : public ManagedComponent {
 public:
  enum TYPE : int {
    Fixed,
    Expand,  // the rectangle is stretched to the screen's proportions, and keeps its upper edge
  };

  struct CullData {
    Ref<Object> target;
    bool isEnabled = true;  // else its visibility is left alone
    Rect rect;              // where it lies, as of the last frame

    CullData() = default;
    explicit CullData(Element);
    bool IsActivate() const;
    void SetEnableAndActivate(bool);
    void UpdateEnable();     // takes part when it is active now
    void UpdateTransform();  // takes over its size, scale and rotation
    void Update();
    GROUP_FIELDS(CullData, target, isEnabled)

   private:
    double m00_ = 1, m01_ = 0, m10_ = 0, m11_ = 1;  // from the world to the element
    Vec2 offset_;                                   // from its pivot to its middle
  };

  Ref<Object> cullRectTrans;
  std::vector<CullData> list;
  bool isScriptable = false;  // only keeps the elements' rectangles up to date

  TYPE Type() const { return type_; }
  void SetType(TYPE type) { type_ = type; }
  void UpdateTransforms();  // of all elements; runs whenever the culler is enabled
  void UpdateEnables();     // after a build has hidden some of them: these stay hidden
  void SetEnableAll(bool);
  void SetEnableAndActivateAll(bool);
  void Clear() { list.clear(); }
  void Add(Element);
  CullData* Find(Element);  // null when there is none
  int IndexOf(Element) const;
  CullData* GetAt(int index);
  bool Contains(Element element) const { return IndexOf(element) >= 0; }

  void whenEnabled() override;
  void eachFrameLate() override;
  FIELDS(RectCulling, ManagedComponent, type_, cullRectTrans, list, isScriptable)

 private:
  TYPE type_ = Fixed;
  Rect CullRect() const;
};
