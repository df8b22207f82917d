#include "engine/canvas.h"

#include "engine/camera_view.h"
#include "engine/core.h"
#include "engine/draw_list.h"

// The canvases of each camera, from the lowest to the topmost; how they follow their cameras, are drawn and are
// touched.
namespace engine {

COMPONENT(Canvas)
COMPONENT(CanvasGroup)
COMPONENT(Mask)

bool isMovedAway(const Object& o) {
  Vec3 place = o.localPosition();
  return place.y >= hiddenFrom || place.x >= hiddenFrom;
}

namespace {

// --- What stands on which canvas.

const Canvas* canvasAbove(const Object& o) {
  auto above = o.parent();
  return above ? above->getInParents<Canvas>().get() : nullptr;
}

const Canvas& outermost(const Canvas& canvas) {
  auto above = canvasAbove(*canvas.object());
  return above ? outermost(*above) : canvas;
}

const Camera& cameraOf(const Canvas& canvas) {
  auto camera = outermost(canvas).camera.get();
  return camera ? *camera : screenCamera();
}

// A canvas on another one is drawn in its place among its siblings, unless it has an order of its own.
bool standsAlone(const Canvas& canvas) {
  auto above = canvasAbove(*canvas.object());
  return !above || above->sortingOrder != canvas.sortingOrder;
}

// A tree that is drawn at once. What stands on no canvas lies above all canvases without an order.
struct Layer {
  const Object* top;
  int order;
  const Canvas* canvas = nullptr;
};

const std::vector<Layer>& layersOf(const Camera& camera) {  // from the lowest to the topmost
  static std::vector<Layer> layers;
  layers.clear();
  auto shows = [&](const Canvas& c) {
    return &cameraOf(c) == &camera && (camera.cullingMask >> c.object()->layer & 1);
  };
  for (auto canvas : Canvas::active)
    if (standsAlone(*canvas) && shows(*canvas))
      layers.push_back({canvas->object().get(), canvas->sortingOrder, canvas});
  if (&camera == &screenCamera())
    for (auto& root : Core::roots()) layers.push_back({root.get(), 0});
  for (size_t i = 1; i < layers.size(); ++i)  // few, and nearly in order; equal ones keep theirs
    for (size_t k = i; k > 0 && layers[k].order < layers[k - 1].order; --k) std::swap(layers[k], layers[k - 1]);
  return layers;
}

// What an object is to its canvas.
struct Parts {
  const Graphic* graphic = nullptr;
  const Mask* mask = nullptr;
  const CanvasGroup* group = nullptr;
  const Canvas* canvas = nullptr;
  const ParticleSystem* particles = nullptr;

  explicit Parts(const Object& o) {
    for (auto& component : o.components()) {
      auto c = component.get();
      if (!c) continue;
      switch (roleOf(c->typeOf())) {
        case Role::Canvas:
          canvas = static_cast<const Canvas*>(c);
          break;  // also one that is switched off
        case Role::Graphic:
          set(graphic, c);
          break;
        case Role::Mask:
          set(mask, c);
          break;
        case Role::Group:
          set(group, c);
          break;
        case Role::Particles:
          set(particles, c);
          break;
        case Role::None:
          break;
      }
    }
  }

 private:
  enum class Role { None, Canvas, Graphic, Mask, Group, Particles };

  static Role roleOf(const Type& type) {  // asked for every component in every frame
    static std::unordered_map<const Type*, Role> known;
    auto found = known.find(&type);
    if (found != known.end()) return found->second;
    std::pair<const Type*, Role> roles[] = {
        {&Canvas::type(),         Role::Canvas   },
        {&Graphic::type(),        Role::Graphic  },
        {&Mask::type(),           Role::Mask     },
        {&CanvasGroup::type(),    Role::Group    },
        {&ParticleSystem::type(), Role::Particles}
    };
    auto role = std::find_if(std::begin(roles), std::end(roles), [&](auto& r) { return type.isA(*r.first); });
    return known[&type] = role == std::end(roles) ? Role::None : role->second;
  }

  template <class T>
  static void set(const T*& part, const Component* c) {
    if (!part && c->enabled()) part = static_cast<const T*>(c);
  }
};

// Whether this object belongs to the layer that is being walked through.
bool belongs(const Object& o, const Parts& parts, const Layer& layer) {
  if (!o.activeSelf() || isMovedAway(o)) return false;
  if (!parts.canvas) return true;
  if (!parts.canvas->enabled()) return false;
  return parts.canvas == layer.canvas || (layer.canvas && !standsAlone(*parts.canvas));
}

// --- Drawing.

struct Painter {
  DrawList& list;
  const Layer& layer;

  void paint(const Object& o, float opacity) {
    Parts parts(o);
    if (!belongs(o, parts, layer)) return;
    if (parts.group) opacity *= parts.group->alpha;
    if (opacity <= 0) return;
    if (parts.graphic) {
      Color tint = parts.graphic->drawnTint();
      tint.a *= opacity;
      list.setObject(o, tint);
      parts.graphic->paint(list);
    }
    if (parts.particles && o.isLayout()) {
      list.setObject(o, {1, 1, 1, opacity});
      parts.particles->paint(list);
    }
    if (o.children().empty()) return;
    if (parts.mask) {
      list.setObject(o);
      if (!list.sees(o.rect())) return;
      list.pushMask(o);
    }
    for (auto& child : o.children()) paint(*child, opacity);
    if (parts.mask) list.popMask();
  }
};

// What lies above a canvas of its own order still fades, cuts and hides it.
struct Surroundings {
  bool seen = true, touchable = true;
  float opacity = 1;
  int masks = 0;

  template <class F>
  void enter(const Object* o, F mask) {
    if (!o) return;
    enter(o->parent().get(), mask);
    Parts parts(*o);
    if (isMovedAway(*o) || (parts.canvas && !parts.canvas->enabled())) seen = false;
    if (parts.group) opacity *= parts.group->alpha, touchable = touchable && parts.group->touchable;
    if (parts.mask) ++masks, mask(*o);
  }
};

}  // namespace

void drawCanvases(const Camera& camera, DrawList& list) {
  CameraView view(camera);
  for (auto& layer : layersOf(camera)) {
    list.setScale(view.pixels.height /
                  (layer.canvas ? outermost(*layer.canvas).object()->rect() : Core::screenCanvas()).height);
    Surroundings around;
    around.enter(layer.top->parent().get(), [&](const Object& mask) { list.pushMask(mask); });
    if (around.seen) Painter{list, layer}.paint(*layer.top, around.opacity);
    for (; around.masks > 0; --around.masks) list.popMask();
  }
}

// --- Touching.

namespace {

// The ray through a pixel.
struct Ray {
  Vec3 from, to;

  Vec2 on(const Object& o) const {  // where it meets the object's plane, in the object's own units
    Vec3 a = o.toLocal().point(from), b = o.toLocal().point(to);
    double depth = b.z - a.z;
    double share = std::abs(depth) > 1e-12 ? -a.z / depth : 0;
    return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share};
  }
};

Ref<Graphic> touched(const Object& o, const Layer& layer, const Ray& ray) {
  Parts parts(o);
  if (!belongs(o, parts, layer) || (parts.group && !parts.group->touchable)) return {};
  if (!parts.mask || o.rect().contains(ray.on(o)))
    for (size_t i = o.children().size(); i-- > 0;)
      if (auto found = touched(*o.children()[i], layer, ray)) return found;
  if (parts.graphic && parts.graphic->touchable && parts.graphic->covers(ray.on(o)))
    return const_cast<Graphic*>(parts.graphic);
  return {};
}

Ref<Graphic> touched(const Camera& camera, Vec2 screen) {
  if (!CameraView(camera).pixels.contains(screen)) return {};
  Ray ray{camera.toWorld(screen, 0), camera.toWorld(screen, 1)};
  auto& layers = layersOf(camera);
  for (size_t i = layers.size(); i-- > 0;) {
    auto& layer = layers[i];
    Surroundings around;
    bool inside = true;
    around.enter(layer.top->parent().get(),
                 [&](const Object& mask) { inside = inside && mask.rect().contains(ray.on(mask)); });
    if (!around.seen || !around.touchable || !inside) continue;
    if (auto found = touched(*layer.top, layer, ray)) return found;
  }
  return {};
}

}  // namespace

Ref<Graphic> graphicAt(Vec2 screen) {
  if (auto found = touched(screenCamera(), screen)) return found;
  static std::vector<const Camera*> cameras;  // the one whose picture lies above the others first
  cameras.assign(Camera::active.begin(), Camera::active.end());
  std::sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
    return std::tuple(a->depth, a->birth) > std::tuple(b->depth, b->birth);
  });
  for (auto camera : cameras)
    if (!camera->target)
      if (auto found = touched(*camera, screen)) return found;
  return {};
}

const Camera& canvasCamera(const Object& o) {
  auto canvas = o.getInParents<Canvas>();
  return canvas ? cameraOf(*canvas) : screenCamera();
}

Vec2 placeIn(const Object& o, Vec2 screen) {
  auto& camera = canvasCamera(o);
  return Ray{camera.toWorld(screen, 0), camera.toWorld(screen, 1)}.on(o);
}

// --- Size and place.

void Canvas::fit() {
  if (canvasAbove(*object()) || isMovedAway(*object())) return;
  const Camera& camera = cameraOf(*this);
  CameraView view(camera);
  double across = view.pixels.width / reference.x, up = view.pixels.height / reference.y;
  double pixelsPerUnit = expand ? std::min(across, up) : across;
  if (pixelsPerUnit <= 0) return;

  // In the middle of what the camera sees, or at a usual distance before a camera that sees things get smaller.
  double room = (view.farthest - view.nearest) / 100;
  double distance = std::clamp(camera.orthographic ? 0.0 : 100.0, view.nearest + room, view.farthest - room);
  Vec2 size{view.pixels.width / pixelsPerUnit, view.pixels.height / pixelsPerUnit};
  double scale = 2 * view.half.y * (camera.orthographic ? 1 : distance) / size.y;
  auto above = object()->parent();
  double scaleAbove = above ? length(above->toWorld().direction({0, 1, 0})) : 1;

  Core::setCanvas(*object(), size, scale / std::max(scaleAbove, 1e-9));
  object()->setRotation(view.rotation);
  object()->setPosition(view.position + view.rotation * Vec3(0, 0, distance));
}

void Canvas::whenEnabled() {
  Listed::whenEnabled();
  fit();
}

static void fitAll() {
  for (auto canvas : Canvas::active) canvas->fit();
}
static At resized{At::Resized, 0, fitAll};
static At layout{At::Layout, 0, fitAll};

}  // namespace engine
