#include "engine/render.h"

#include "engine/app.h"
#include "engine/camera_view.h"
#include "engine/core.h"
#include "engine/draw_list.h"
#include "engine/gl.h"

namespace engine {

COMPONENT(Camera)
COMPONENT(MeshRenderer)
COMPONENT(SpriteRenderer)
COMPONENT(Light)

// --- What a camera sees.

CameraView::CameraView(const Camera& c) {
  if (auto object = c.object()) position = object->position(), rotation = object->rotation();
  fromWorld = Matrix::placed(position, rotation, {1, 1, 1}).inverse();

  double width = c.target ? c.target->width : Screen::width(), height = c.target ? c.target->height : Screen::height();
  pixels = {c.viewport.x * width, c.viewport.y * height, c.viewport.width * width, c.viewport.height * height};
  double halfHeight = c.orthographic ? c.size : std::tan(c.fieldOfView * std::numbers::pi / 360);
  half = {halfHeight * pixels.width / std::max(pixels.height, 1.0), halfHeight};

  // A perspective picture has no nearest plane at or behind the eye.
  nearest = c.orthographic ? c.nearPlane : std::max(c.nearPlane, 0.05);
  farthest = std::max(c.farPlane, nearest + 0.01);
}

Vec3 Camera::toWorld(Vec2 screen, double distance) const {
  CameraView view(*this);
  double spread = orthographic ? 1 : distance;
  double x = (screen.x - view.pixels.center().x) / std::max(view.pixels.width / 2, 0.5);
  double y = (screen.y - view.pixels.center().y) / std::max(view.pixels.height / 2, 0.5);
  return view.position + view.rotation * Vec3(x * view.half.x * spread, y * view.half.y * spread, distance);
}

Vec2 Camera::toScreen(Vec3 world) const {
  CameraView view(*this);
  Vec3 seen = view.fromWorld.point(world);
  double spread = orthographic ? 1 : std::max(seen.z, 1e-6);  // what lies behind the eye is far off the screen
  Vec2 middle = view.pixels.center();
  return {middle.x + seen.x / (view.half.x * spread) * view.pixels.width / 2,
          middle.y + seen.y / (view.half.y * spread) * view.pixels.height / 2};
}

const Camera& screenCamera() {
  static auto& camera = *new Camera;  // never destroyed: the table that it stands in may end before it
  camera.clears = false;
  camera.nearPlane = -100'000, camera.farPlane = 100'000;  // the order of canvases counts, however far forward they lie
  return camera;
}

// --- What a camera draws.

Shared<Mesh> Mesh::quad() {
  static constexpr std::array<Vec3f, 4> places{
      {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}}
  };
  static constexpr std::array<Vec3f, 4> normals{
      {{0, 0, -1}, {0, 0, -1}, {0, 0, -1}, {0, 0, -1}}
  };
  static constexpr std::array<Vec2f, 4> uvs{
      {{0, 0}, {0, 1}, {1, 1}, {1, 0}}
  };
  static constexpr std::array<uint32_t, 6> indices{0, 1, 2, 2, 3, 0};
  auto mesh = std::make_shared<Mesh>();
  mesh->vertices = places;
  mesh->normals = normals;
  mesh->uvs = uvs;
  mesh->indices = indices;
  return mesh;
}

namespace {

struct Item {  // one material of a mesh, a sprite or a cloud of particles
  int queue = 3000, order = 0;
  double distance = 0;
  int64_t birth = 0;
  size_t material = 0;
  const MeshRenderer* mesh = nullptr;
  const SpriteRenderer* sprite = nullptr;
  const ParticleSystem* particles = nullptr;

  bool operator<(const Item& o) const {
    return std::tuple(queue, order, -distance, birth, material) <
           std::tuple(o.queue, o.order, -o.distance, o.birth, o.material);
  }
};

void drawSprite(const SpriteRenderer& r, DrawList& list) {
  const Sprite& s = *r.sprite;
  if (!s.texture) return;
  double unit = 1 / s.pixelsPerUnit;
  Rect box{-s.pivot.x * s.rect.width * unit, -s.pivot.y * s.rect.height * unit, s.rect.width * unit,
           s.rect.height * unit};
  list.setObject(*r.object());
  list.quad(s.texture, r.material, box, s.uv(), r.color);
}

}  // namespace

void collect(const Camera& camera, DrawList& list) {
  static std::vector<Item> items;  // keeps its storage
  items.clear();
  Matrix toView = CameraView(camera).fromWorld;
  auto add = [&](const Component& c, Item item) {
    if (!(camera.cullingMask >> c.object()->layer & 1)) return;
    item.distance = toView.point(c.object()->position()).z;
    items.push_back(item);
  };
  if (&camera != &screenCamera()) {
    for (auto r : MeshRenderer::active)
      for (size_t i = 0; i < r->materials.size(); ++i)
        if (auto& m = r->materials[i]) add(*r, {m->queue, r->order, 0, r->birth, i, r, nullptr, nullptr});
    for (auto r : SpriteRenderer::active)
      if (r->sprite) add(*r, {r->material ? r->material->queue : 3000, r->order, 0, r->birth, 0, nullptr, r, nullptr});
    for (auto p : ParticleSystem::active)
      if (!p->object()->isLayout()) add(*p, {3000, 0, 0, p->birth, 0, nullptr, nullptr, p});
  }
  std::sort(items.begin(), items.end());

  for (auto light : Light::active) list.light(*light);
  list.setFlat(false);
  for (auto& i : items) {
    if (i.mesh) {
      list.mesh(*i.mesh->object(), i.mesh->mesh, i.mesh->materials[i.material]);
    } else if (i.sprite) {
      drawSprite(*i.sprite, list);
    } else {
      list.setObject(*i.particles->object());
      i.particles->paint(list);
    }
  }
  list.setFlat(true);
  drawCanvases(camera, list);
  list.end();
}

// --- The frame.

namespace {

DrawList list;  // of the camera that draws at this moment
std::vector<Headless::Draw> draws;

// Pictures that the screen will show come first, then the screen from back to front.
const std::vector<const Camera*>& inOrder() {
  static std::vector<const Camera*> cameras;
  cameras.assign(Camera::active.begin(), Camera::active.end());
  std::sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
    return std::tuple(!a->target, a->depth, a->birth) < std::tuple(!b->target, b->depth, b->birth);
  });
  cameras.push_back(&screenCamera());
  return cameras;
}

void drawFrame() {
  draws.clear();
  bool toScreen = hasWindow();
  if (toScreen) clearPicture(nullptr);
  for (auto camera : inOrder()) {
    list.begin(*camera);
    collect(*camera, list);
    for (auto& call : list.calls()) draws.push_back({call.material, call.vertices});
    if (camera->target || toScreen) play(*camera, list, camera->target);
    if (camera->target) showPicture(camera->target);
  }
  list.clear();
  if (toScreen) showPicture(nullptr);
}

At frame{At::Draw, 0, drawFrame};
At reset{At::Reset, 0, [] { draws.clear(); }};

// For pictures taken between frames: what was changed since the last one shows too.
void catchUp() {
  At::run(At::Layout);
  Core::beforeDraw();
}

void drawNow(const Camera& camera, const Shared<Texture>& into) {
  list.begin(camera);
  collect(camera, list);
  play(camera, list, into);
  list.clear();
  if (camera.target) showPicture(into);
}

}  // namespace

const std::vector<Headless::Draw>& frameDraws() { return draws; }

void Camera::draw() {
  if (!target && !hasWindow()) return;
  catchUp();
  drawNow(*this, target);
}

Shared<Texture> screenPicture() {
  auto picture = Texture::target(Screen::width(), Screen::height());
  if (!clearPicture(picture)) return nullptr;
  catchUp();
  for (auto camera : inOrder()) drawNow(*camera, camera->target ? camera->target : picture);
  showPicture(picture);
  return picture;
}

}  // namespace engine
