#include "engine/visible.h"

#include <fstream>

#include "engine/canvas.h"
#include "engine/controls.h"
#include "engine/core.h"
#include "engine/gl.h"
#include "engine/lines.h"
#include "engine/scroll.h"

namespace engine {

namespace {

const Camera& cameraOf(const Object& object) {
  if (!isInWorld(object)) return canvasCamera(object);
  const Camera* last = &screenCamera();  // of several, the one that draws on top of the others
  for (auto& camera : findAll<Camera>())
    if (!camera->target && (camera->cullingMask >> object.layer & 1) &&
        (last == &screenCamera() || camera->depth >= last->depth))
      last = camera.get();
  return *last;
}

// A box of an object, in its units, as pixels of the screen.
Rect pixelsOf(const Object& object, Vec3 middle, Vec3 half) {
  auto& camera = cameraOf(object);
  Vec2 least{1e9, 1e9}, most{-1e9, -1e9};
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 side(corner & 1 ? half.x : -half.x, corner & 2 ? half.y : -half.y, corner & 4 ? half.z : -half.z);
    Vec2 at = camera.toScreen(object.toWorld().point(middle + side));
    least = {std::min(least.x, at.x), std::min(least.y, at.y)};
    most = {std::max(most.x, at.x), std::max(most.y, at.y)};
  }
  return Rect{least.x, least.y, most.x - least.x, most.y - least.y};
}
Rect pixelsOf(const Object& object, const Rect& part) {
  return pixelsOf(object, part.center(), {part.width / 2, part.height / 2});
}

}  // namespace

bool isInWorld(const Object& object) {
  return !object.isLayout() || (object.get<BoxCollider>() && !object.getInParents<Canvas>());
}

std::optional<Rect> pixelsOf(const Object& object) {
  if (!isInWorld(object)) return pixelsOf(object, object.rect());
  if (auto box = object.get<BoxCollider>()) return pixelsOf(object, box->center, box->boxSize * 0.5);
  return {};
}

namespace {

Rect common(const Rect& a, const Rect& b) {
  double x = std::max(a.xMin(), b.xMin()), y = std::max(a.yMin(), b.yMin());
  return {x, y, std::max(0.0, std::min(a.xMax(), b.xMax()) - x), std::max(0.0, std::min(a.yMax(), b.yMax()) - y)};
}

void collect(const Ref<Object>& object, int depth, Rect window, std::vector<Visible>& all) {
  if (!object->activeSelf() || isMovedAway(*object)) return;
  if (auto group = object->get<CanvasGroup>(); group && group->enabled() && group->alpha <= 0) return;

  size_t own = all.size();
  all.push_back({object, depth, pixelsOf(*object)});
  auto place = all.back().place;
  bool shows = !object->isLayout() || place->overlaps(window);
  if (auto mask = object->get<Mask>(); mask && mask->enabled() && place) window = common(window, *place);
  for (auto& child : object->children()) collect(child, depth + 1, window, all);
  if (!shows && all.size() == own + 1) all.pop_back();
}

std::string inOneLine(std::string_view text) {
  std::string out;
  for (char c : text) out += c == '\n' ? "\\n" : std::string(1, c);
  return out;
}

bool showsPassword(const Label& label) {
  auto field = label.object()->getInParents<InputField>();
  return field && field->content == InputField::Password && field->label.get() == &label;
}

std::string textOf(const Label& label) {
  auto text = label.drawnText();
  return fmt::format("\"{}\"", showsPassword(label) && !text.empty() ? "*" : inOneLine(text));
}

std::string lineOf(const Visible& v) {
  auto& object = *v.object;
  std::string line = object.name + " ";
  for (auto& c : object.components())
    if (c->enabled()) line += fmt::format(" {}", c->typeOf().name);
  if (auto label = object.get<Label>(); label && label->enabled()) line += "  " + textOf(*label);
  if (auto toggle = object.get<Toggle>()) line += toggle->isOn() ? "  on" : "  off";
  if (auto button = object.get<Button>(); button && !button->interactable()) line += "  disabled";
  if (v.place) {
    double units = Core::screenCanvas().width / Screen::width();
    Vec2 at = (v.place->center() - Vec2{Screen::width() / 2.0, Screen::height() / 2.0}) * units;
    line += fmt::format("  at={},{} size={},{}", std::lround(at.x), std::lround(at.y),
                        std::lround(v.place->width * units), std::lround(v.place->height * units));
  }
  return line;
}

// How far the inner one stands out to the sides, and above or below; negative when it has room.
Vec2 excess(const Rect& inner, const Rect& outer) {
  return {std::max(outer.x - inner.x, inner.xMax() - outer.xMax()),
          std::max(outer.y - inner.y, inner.yMax() - outer.yMax())};
}

std::string whatCramps(const Label& label) {
  auto& object = *label.object();
  auto text = placeOfText(label);
  // Above and below the letters a line has air, which may stand out.
  double air = label.fontSize * 0.2;
  Rect letters{text.place.x, text.place.y + air, text.place.width, text.place.height - 2 * air};
  std::string faults;
  auto tell = [&](Vec2 by, std::string_view what) {
    constexpr double unseen = 1;
    if (std::max(by.x, by.y) > unseen) faults += fmt::format("; {} by {}", what, std::lround(std::max(by.x, by.y)));
  };

  if (text.isTorn) faults += "; a word breaks";
  tell(excess(letters, object.rect()), "leaves its box");

  // What scrolls may stand outside in that direction.
  Vec2 counts{1, 1};
  for (auto above = object.parent(); above; above = above->parent()) {
    auto view = above->get<ScrollView>();
    if (view && view->horizontal) counts.x = 0;
    if (view && view->vertical) counts.y = 0;
  }
  double units = Core::screenCanvas().width / Screen::width();
  Rect pixels = pixelsOf(object, letters);
  auto tellOutside = [&](const Rect& window, std::string_view what) {
    Vec2 by = excess(pixels, window) * units;
    tell({by.x * counts.x, by.y * counts.y}, what);
  };
  tellOutside({0, 0, double(Screen::width()), double(Screen::height())}, "leaves the screen");
  for (auto above = object.parent(); above; above = above->parent())
    if (auto mask = above->get<Mask>(); mask && mask->enabled())
      tellOutside(pixelsOf(*above, above->rect()), fmt::format("leaves the mask {}", above->name));
  return faults;
}

}  // namespace

std::vector<Visible> visibleObjects() {
  At::run(At::Layout);
  std::vector<Visible> all;
  Rect screen{0, 0, double(Screen::width()), double(Screen::height())};
  for (auto& root : Core::roots()) collect(root, 0, screen, all);
  return all;
}

bool isNamed(const Object& object, std::string_view path) {
  auto slash = path.rfind('/');
  if (object.name != path.substr(slash + 1)) return false;  // npos + 1 is 0: the whole
  auto above = object.parent();
  while (slash != path.npos) {
    path = path.substr(0, slash);
    slash = path.rfind('/');
    while (above && above->name != path.substr(slash + 1)) above = above->parent();
    if (!above) return false;
    above = above->parent();
  }
  return true;
}

std::string dump(std::string_view path) {
  std::string text;
  int top = -1;  // depth of the named object whose tree is being written
  for (auto& v : visibleObjects()) {
    if (top >= 0 && v.depth <= top) top = -1;
    if (top < 0 && !path.empty() && !isNamed(*v.object, path)) continue;
    if (top < 0) top = v.depth;
    text += fmt::format("{:{}}{}\n", "", 2 * (v.depth - top), lineOf(v));
  }
  return text;
}

std::vector<std::string> cramped() {
  std::vector<std::string> lines;
  for (auto& v : visibleObjects()) {
    auto label = v.object->get<Label>();
    if (!label || !label->enabled() || label->color.a <= 0 || label->drawnText().empty() || isInWorld(*v.object))
      continue;
    if (auto faults = whatCramps(*label); !faults.empty())
      lines.push_back(fmt::format("{} {}{}", v.object->path(), textOf(*label), faults));
  }
  return lines;
}

void saveText(const std::filesystem::path& file, std::string_view contents) {
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  std::ofstream out(file, std::ios::binary);
  out << contents;
  if (!out.flush()) throw std::runtime_error(fmt::format("{} can't be written", file.string()));
}

void savePicture(const std::filesystem::path& file) {
  auto picture = screenPicture();
  if (!picture) throw std::runtime_error("this machine can't draw: the log says why");
  auto png = picture->png();
  saveText(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

void saveDump(const std::filesystem::path& file) { saveText(file, dump()); }

}  // namespace engine
