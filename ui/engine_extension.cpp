/*
 * Helpers for the rest of the interface: hiding objects by moving them, finding them by name,
 * loading and dropping resources, starting clips, and working with screen sizes, colours and file
 * paths. They are free functions that act on what they are given, and most accept a null element
 * or player and then do nothing. The hiding functions store no flag, so an object's position is
 * the only record of its state.
 */
#include "ui/engine_extension.h"

#include <charconv>

#include "foundation/log.h"
#include "foundation/uri.h"
#include "ui/placement.h"
#include "ui/ports.h"

namespace EngineExtension {

// --- Hiding.

namespace {

// Hiding adds 1,100,000 to a coordinate, and from 1,000,000 on it counts as hidden. The difference
// leaves room for negative places: -50,000 becomes 1,050,000 and is still recognised. Below
// -100,000 that would fail.
constexpr double farAway = 1'100'000, hiddenFrom = 1'000'000;

void Move(Element element, double Vec3::* axis, double by) {
  auto place = element->localPosition();
  place.*axis += by;
  element->setLocalPosition(place);
}
// A null element counts as hidden, so Hide leaves it alone; Show has to test for it separately.
bool IsHidden(Element element, double Vec3::* axis) { return !element || element->localPosition().*axis >= hiddenFrom; }
// Moves only what isn't hidden yet. A second call would otherwise add the distance twice, and one
// Show couldn't bring the object back.
void Hide(Element element, double Vec3::* axis) {
  if (!IsHidden(element, axis)) Move(element, axis, farAway);
}
void Show(Element element, double Vec3::* axis) {
  if (element && IsHidden(element, axis)) Move(element, axis, -farAway);
}

}  // namespace

void HideTransform(Element element) { Hide(element, &Vec3::y); }
void ShowTransform(Element element) { Show(element, &Vec3::y); }
bool IsHideTransform(Element element) { return IsHidden(element, &Vec3::y); }
// The same along x. The two ways don't know of each other: what was hidden along one axis must be
// shown along the same one.
void HideTransformVer2(Element element) { Hide(element, &Vec3::x); }
void ShowTransformVer2(Element element) { Show(element, &Vec3::x); }
bool IsHideTransformVer2(Element element) { return IsHidden(element, &Vec3::x); }

// --- Look-ups.

namespace {

bool Matches(const Object& object, std::string_view name, bool isPartial) {
  return isPartial ? object.name.find(name) != std::string::npos : object.name == name;
}

}  // namespace

// An empty path means the element itself; a null element gives null.
Ref<Object> FindObject(Element element, std::string_view path) {
  return element && !path.empty() ? element->find(path) : Ref<Object>(element);
}

// Looks at all direct children before it goes deeper, then searches the children's branches one
// after the other. A deep match in the first branch therefore wins over a higher one in the
// second. The element itself is never a match.
Ref<Object> Search(Element element, std::string_view name, bool isPartial) {
  if (!element) return {};
  for (auto& child : element->children())
    if (Matches(*child, name, isPartial)) return child;
  for (auto& child : element->children())
    if (auto found = Search(child, name, isPartial)) return found;
  return {};
}
Ref<Object> SearchPartial(Element element, std::string_view name) { return Search(element, name, true); }

// Direct children only, added to what the list already holds.
void Collect(Element element, std::string_view name, std::vector<Ref<Object>>& list, bool isPatial) {
  if (!element) return;
  for (auto& child : element->children())
    if (Matches(*child, name, isPatial)) list.push_back(child);
}
// Matches among the children come first, then those of each child's branch, so the list isn't in
// the order of the tree.
void CollectAll(Element element, std::string_view name, std::vector<Ref<Object>>& list, bool isPatial) {
  if (!element) return;
  Collect(element, name, list, isPatial);
  for (auto& child : element->children()) CollectAll(child, name, list, isPatial);
}

namespace {

using Collector = void(Element, std::string_view, std::vector<Ref<Object>>&, bool);
std::vector<Ref<Object>> Collected(Collector collect, Element element, std::string_view name, bool isPartial) {
  std::vector<Ref<Object>> list;
  collect(element, name, list, isPartial);
  return list;
}

}  // namespace

std::vector<Ref<Object>> FindAll(Element e, std::string_view name) { return Collected(Collect, e, name, false); }
std::vector<Ref<Object>> FindPartialAll(Element e, std::string_view name) { return Collected(Collect, e, name, true); }
std::vector<Ref<Object>> SearchAll(Element e, std::string_view name) { return Collected(CollectAll, e, name, false); }
std::vector<Ref<Object>> SearchPartialAll(Element e, std::string_view name) {
  return Collected(CollectAll, e, name, true);
}

// Leaves out the topmost skipParent names: for d in a/b/c/d, 1 gives "b/c/d". If more are skipped
// than there are parents, the name alone remains.
std::string GetHirarchyPath(Element element, int skipParent) {
  int above = 0;
  for (auto at = element->parent(); at; at = at->parent()) ++above;
  std::string path = element->name;
  for (auto at = element->parent(); above-- > skipParent; at = at->parent()) path = at->name + "/" + path;
  return path;
}

// --- Made and released.

Ref<Object> CreateObject(std::string_view name, Element parent, const LocalPlace& place) {
  auto object = Object::create(name, parent);
  object->setLocalPosition(place.position);
  object->setLocalScale(place.scale);
  object->setLocalRotation(place.rotation);
  return object;
}

void Destroy(Element element) {
  if (element) element->destroy();
}
void DestroyChild(Element parent, std::string_view path) {
  // Gone at once and not later. An empty path destroys the parent itself, as FindObject returns
  // it.
  if (auto child = FindObject(parent, path)) child->destroyNow();
}

// Switches an inactive object on and off again, so that what its first activation sets off has
// happened while it ends inactive as before. An active one has that behind it.
void ForceAwake(Element element) {
  if (element->activeSelf()) return;
  element->setActive(true);
  element->setActive(false);
}

void Unload(const Shared<Asset>& asset) {
  if (!asset) return;
  // Forgotten first, so that Resources doesn't go on listing a texture that is unloaded in the
  // next step.
  Resources::forget(*asset);
  if (auto texture = std::dynamic_pointer_cast<Texture>(asset)) texture->unload();
}

void UnloadUnusedAndGC(DateTime now) {
  static DateTime excutedTime = DateNone;
  // Runs at most once in a second, by the time the caller passes in; calls that come sooner are
  // dropped, not postponed.
  if (now - excutedTime <= std::chrono::seconds(1)) return;
  excutedTime = now;
  Resources::unloadUnused();
}

void TexturesForcedUnloading(const std::vector<std::string>& names) {
  auto isNamed = [&](const Texture& texture) { return std::ranges::find(names, texture.name) != names.end(); };
  // The material lets go of the texture before it is unloaded, so it can't draw with it
  // afterwards. The second loop catches textures that no material uses as its main one.
  for (auto& material : Resources::loaded<Material>())
    if (material->mainTexture && isNamed(*material->mainTexture)) Unload(std::exchange(material->mainTexture, nullptr));
  for (auto& texture : Resources::loaded<Texture>())
    if (isNamed(*texture)) Unload(texture);
  UnloadUnusedAndGC(UIPorts::ServerNow());
}

// --- Clips.

void ForcePlay(Ref<Animation> player, bool rewind) {
  if (!player) return;
  // ForceStop leaves a player disabled, so it has to be enabled before it can play.
  player->setEnabled(true);
  if (rewind) player->rewind();
  player->play();
  // Applies the pose now; otherwise the old one could be seen until the next frame.
  player->sample();
}

void ForcePlay(Ref<Animation> player, double time) {
  if (!player) return;
  player->setEnabled(true);
  player->stop();
  // Set after the stop and before the start, so that play goes on from this time. Without a clip
  // there is no state to set.
  if (player->clip) player->state(player->clip->name)->time = time;
  player->play();
  player->sample();
}

void ForceStop(Ref<Animation> player, bool rewind) {
  if (!player) return;
  // Otherwise enabling the player later could start it by itself.
  player->autoPlay = false;
  // Played for a moment only to put the clip's first pose on the object; the lines below stop it
  // again.
  if (rewind) ForcePlay(player, true);
  player->stop();
  player->setEnabled(false);
}

// --- Scenes.

void LoadScene(std::string_view sceneName, bool isAdditive) { Scenes::loadNow(sceneName, isAdditive); }
std::shared_ptr<SceneLoad> LoadSceneAsync(std::string_view sceneName, bool isAdditive) {
  return Scenes::load(sceneName, isAdditive);
}

// --- Screen, colours, files.

Vec2 ScreenSize() { return {double(Screen::width()), double(Screen::height())}; }

// Finds the factors that give a size the screen's proportions by enlarging one side and never
// shrinking the other. On 1136 x 640, whose aspect is 1.775, a square gets {1.775, 1}, while 400 x
// 100 gets about {1, 2.25}. Neither the height given nor the screen's may be 0.
Vec2 CalcExpandAspectScale(Vec2 size) {
  double aspect = size.x / size.y, screen = ScreenSize().x / ScreenSize().y;
  return aspect < screen ? Vec2{screen / aspect, 1} : Vec2{1, aspect / screen};
}
Vec2 CalcExpandAspectSize(Vec2 size) {
  auto scale = CalcExpandAspectScale(size);
  return ScaleXY(size, scale.x, scale.y);
}

// Cuts after the given number of digits, always downwards: with two digits 1.239 becomes 1.23 and
// -1.231 becomes -1.24.
double Floor(double value, int digits) {
  double unit = std::pow(10, digits);
  return std::floor(value * unit) / unit;
}

Color32 ToColor32(std::string_view text) {
  // from_chars doesn't take the prefix, so it is cut off here.
  auto digits = text.starts_with("0x") || text.starts_with("0X") ? text.substr(2) : text;
  uint32_t rgba = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
  // The error covers empty text, text that starts with no hexadecimal digit, and numbers beyond 32
  // bits; the comparison with the end covers anything left over behind the digits.
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::invalid_argument(fmt::format("\"{}\" is no colour: it needs up to eight hexadecimal digits", text));
  return ToColor32(rgba);
}
// Red is the highest byte and alpha the lowest: 0xFF804020 is 255, 128, 64, 32. Shorter text
// leaves the upper bytes at 0, so "FF" sets alpha alone.
Color32 ToColor32(uint32_t rgba) {
  return {uint8_t(rgba >> 24), uint8_t(rgba >> 16), uint8_t(rgba >> 8), uint8_t(rgba)};
}

// Maps a file in the persistent or cache folder to its counterpart among the shipped ones. A
// shipped path comes back unchanged, and one from elsewhere gives an empty string.
std::string ToBuiltInPath(std::string_view filePath) {
  if (filePath.find(Paths::shipped().string()) != filePath.npos) return std::string(filePath);
  for (auto& folder : {Paths::persistent(), Paths::cache()}) {
    // The slash keeps a folder such as "/data/game" from matching "/data/game2".
    auto start = filePath.find(folder.string() + "/");
    if (start == filePath.npos) continue;
    // The rest keeps its leading slash, which joins it to the shipped folder.
    auto rest = filePath.substr(start + folder.string().size());
    return Paths::shipped().string() + UIPorts::ToShippedFolders(std::string(rest));
  }
  return {};
}

std::string ToBuiltInUrl(std::string_view filePath) { return MakeFileUri::Rebuild(ToBuiltInPath(filePath), true); }

Shared<Texture> ToTexture2D(const Sprite& sprite, Rect margin) {
  Rect part = sprite.rect;
  // The margin is added to the sprite's rectangle, so a negative width narrows it: x 10 and width
  // 100 with a margin of 2 and -4 give 12 and 96.
  part.x += margin.xMin(), part.width += margin.width;
  // Here the caller gets the sprite's own texture and not a copy, so changes to the result would
  // show wherever that texture is used.
  if (part.width == sprite.texture->width) return sprite.texture;
  part.y += margin.yMin(), part.height += margin.height;
  int x = int(part.x), y = int(part.y), width = int(part.width), height = int(part.height);
  try {
    // Must come before the copying, because subspan doesn't check its bounds.
    if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > sprite.texture->width ||
        y + height > sprite.texture->height)
      throw std::out_of_range("it leaves the texture");
    auto copy = Texture::create(width, height);
    auto pixels = sprite.texture->pixels();
    // Row by row, since the rows of the part don't lie next to each other in the source. In a
    // texture 64 wide, with x 8 and y 2, row 1 starts at 3 * 64 + 8 = 200.
    for (int row = 0; row < height; ++row)
      copy->setPixels(0, row, width, 1,
                      std::span(pixels).subspan(size_t((y + row) * sprite.texture->width + x), size_t(width)));
    return copy;
  } catch (const std::exception& e) {
    // Every failure above ends here and is thrown again with the sprite's name and the rectangle,
    // without which the cause is hard to trace.
    throw std::runtime_error(fmt::format("{}, W:{}, H:{}, R:{}, {}, {}, {}, MIN:{}, {}, MAX:{}, {}\nE:{}", sprite.name,
                                         width, height, part.x, part.y, part.width, part.height, part.xMin(),
                                         part.yMin(), part.xMax(), part.yMax(), e.what()));
  }
}

// --- The program.

void Quit() {
  // Written before the quit, so that the log tells an end asked for here from any other.
  Log::write(LogLevel::Info, "ENGINE_EXTENSION_QUIT");
  App::quit();
}
void LogHuge(std::string_view text) { Log::write(LogLevel::Info, text); }

}  // namespace EngineExtension
