#pragma once
#include "foundation/types.h"

// An object of the scene, given itself or through one of its components. May be none.
class Element {
 public:
  Element() = default;
  Element(std::nullptr_t) {}
  Element(Ref<Object> object) : object_(object) {}
  template <std::derived_from<Component> T>
  Element(T* component) : object_(component ? component->object() : nullptr) {}
  template <std::derived_from<Component> T>
  Element(const Ref<T>& component) : Element(component.get()) {}

  operator Ref<Object>() const { return object_; }
  explicit operator bool() const { return bool(object_); }
  Object* operator->() const { return object_.operator->(); }

 private:
  Ref<Object> object_;
};

// What every screen does with objects, clips and files. More of it stands in placement.h and json_request.h.
namespace EngineExtension {

// --- Hiding. A hidden element stays active and keeps its tasks, clips and layout: it only lies 1,100,000 units above
// its place, where no camera looks. What lies at 1,000,000 or higher counts as hidden, and so does none. A clip that
// writes the element's place brings it back.
void HideTransform(Element);
void ShowTransform(Element);
bool IsHideTransform(Element);
void HideTransformVer2(Element);  // the same to the right instead of upwards
void ShowTransformVer2(Element);
bool IsHideTransformVer2(Element);

// --- Look-ups. Nothing found, or no element to look in: none, or an empty list.
Ref<Object> FindObject(Element, std::string_view path);  // "Base/Text", relative; without a path the element itself
template <class T>
Ref<T> FindComponent(Element element, std::string_view path = {}) {
  auto found = FindObject(element, path);
  return found ? found->get<T>() : Ref<T>();
}
template <class T>
Ref<T> FindComponentInChildren(Element element, std::string_view path = {}) {  // there or below, active ones
  auto found = FindObject(element, path);
  return found ? found->getInChildren<T>() : Ref<T>();
}

// By name, at any depth. All children are compared before what lies below them.
Ref<Object> Search(Element, std::string_view name, bool isPartial = false);  // partial: the name contains it
Ref<Object> SearchPartial(Element, std::string_view name);
std::vector<Ref<Object>> FindAll(Element, std::string_view name);  // children only
std::vector<Ref<Object>> FindPartialAll(Element, std::string_view name);
std::vector<Ref<Object>> SearchAll(Element, std::string_view name);
std::vector<Ref<Object>> SearchPartialAll(Element, std::string_view name);
void Collect(Element, std::string_view name, std::vector<Ref<Object>>& list, bool isPatial);     // as FindAll
void CollectAll(Element, std::string_view name, std::vector<Ref<Object>>& list, bool isPatial);  // as SearchAll

template <class T>
Ref<T> GetComponentInParentRoot(Element element) {  // of those on the element and above it the one nearest to the root
  Ref<T> last;
  for (Ref<Object> at = element; at; at = at->parent())
    if (auto found = at->get<T>()) last = found;
  return last;
}
template <class T>
std::vector<Ref<T>> GetComponentsInFirstChildren(Element, bool childrenOnly, bool includeInactive);  // the uppermost of
                                                                                                     // every branch
std::string GetHirarchyPath(Element, int skipParent = 0);  // "A/B/C", without the first ancestors

// --- Made and released.
struct LocalPlace {
  Vec3 position{}, scale{1, 1, 1};
  Quat rotation{};
};
Ref<Object> CreateObject(std::string_view name, Element parent, const LocalPlace&);
template <class T>
Ref<T> CreateObject(std::string_view name, Element parent = {}, const LocalPlace& place = {}) {
  return CreateObject(name, parent, place)->template add<T>();
}
void Destroy(Element);                                     // at the end of the frame
void DestroyChild(Element parent, std::string_view path);  // at once
void ForceAwake(Element);  // an inactive object is switched on and off again, so that its whenCreated hooks have run
void Unload(const Shared<Asset>&);  // who loads it next reads its file anew; a texture is empty for all who hold it
// Frees the assets that nobody holds; at most once in a second of `now`, the server's time.
void UnloadUnusedAndGC(DateTime now);
void TexturesForcedUnloading(const std::vector<std::string>& names);

// --- Clips. Nothing happens without a player.
void ForcePlay(Ref<Animation>, bool rewind);  // the current clip, whatever the player does now
void ForcePlay(Ref<Animation>, double time);  // from there
void ForceStop(Ref<Animation>, bool rewind);  // and switches the player off; rewind: in the clip's first pose

// --- Scenes.
void LoadScene(std::string_view sceneName, bool isAdditive = false);
std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view sceneName, bool isAdditive = false);

// --- Screen, colours, files.
Vec2 ScreenSize();                      // pixels
Vec2 CalcExpandAspectScale(Vec2 size);  // factors that stretch one side, so that the size has the screen's proportions
Vec2 CalcExpandAspectSize(Vec2 size);
double Floor(double value, int digits);    // to that many decimals
Color32 ToColor32(std::string_view text);  // "RRGGBBAA", "0x" before it allowed; throws std::invalid_argument
Color32 ToColor32(uint32_t rgba);
// The copy that came with the game of a file in one of the player's folders; empty for any other file.
std::string ToBuiltInPath(std::string_view filePath);
std::string ToBuiltInUrl(std::string_view filePath);  // "file:///..."
// The sprite's pixels as a texture of its own. The margin moves the left and lower edge by its minimum, the right and
// upper one by its maximum.
Shared<Texture> ToTexture2D(const Sprite&, Rect margin = {});

// --- The program.
void Quit();
void LogHuge(std::string_view text);

}  // namespace EngineExtension

template <class T>
std::vector<Ref<T>> EngineExtension::GetComponentsInFirstChildren(Element element, bool childrenOnly,
                                                                  bool includeInactive) {
  std::vector<Ref<T>> found;
  auto visit = [&](auto& self, const Ref<Object>& object) -> void {
    if (!includeInactive && !object->activeInHierarchy()) return;
    if (auto component = object->get<T>())
      found.push_back(component);
    else
      for (auto& child : object->children()) self(self, child);
  };
  if (element && childrenOnly)
    for (auto& child : element->children()) visit(visit, child);
  else if (element)
    visit(visit, element);
  return found;
}
