/*
 * Collects the quads, meshes, lights and masks that one camera draws, and packs the quads into few
 * draw calls. begin() takes the camera and empties the list, setObject() sets place and tint for
 * the quads that follow, and end() builds the indices once the last quad is in. Quads are moved
 * into view coordinates at once, so those of different objects can share a call. callFor() picks
 * that call, and the boxes kept by reserve() tell it whether joining an earlier one would change
 * what covers what.
 */
#include "engine/draw_list.h"

#include "engine/camera_view.h"
#include "engine/shaders.h"

namespace engine {

static Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

static Vec3f toFloat(Vec3 v) { return {float(v.x), float(v.y), float(v.z)}; }

static std::array<Vec3f, 4> placed(const Matrix& place, const std::array<Vec2, 4>& c) {
  return {toFloat(place.point(c[0])), toFloat(place.point(c[1])), toFloat(place.point(c[2])),
          toFloat(place.point(c[3]))};
}

// Two materials that look the same may share a call.
static bool sameLook(const Shared<Material>& a, const Shared<Material>& b) {
  if (a == b) return true;
  // Null equals only null, which the line above has settled.
  return a && b && a->color == b->color && a->shader == b->shader && a->mainTexture == b->mainTexture &&
         a->textureOffset == b->textureOffset && a->textureScale == b->textureScale && a->values == b->values;
}

// Goes round the rectangle from the lower left by way of the upper left. The two triangles in
// end() and the edge tests in pushMask() rely on this order.
std::array<Vec2, 4> corners(const Rect& r) {
  return {
      {{r.xMin(), r.yMin()}, {r.xMin(), r.yMax()}, {r.xMax(), r.yMax()}, {r.xMax(), r.yMin()}}
  };
}

void DrawList::begin(const Camera& camera) {
  clear();
  CameraView view(camera);
  toView_ = view.fromWorld;
  float x = float(view.half.x), y = float(view.half.y);
  // Only an orthographic camera has a fixed area in view coordinates. Without one, outside() drops
  // nothing and callFor() doesn't look past the last call.
  view_ = camera.orthographic ? std::optional(Area{-x, -y, x, y}) : std::nullopt;
  middle_ = view.pixels.center();
  // For example, 1280 pixels of height and a half height of 320 give 2 pixels per unit.
  pixelsPerView_ = view.pixels.height / 2 / view.half.y;
  scale_ = 1;
  place_ = toView_;
  tint_ = {};
  flat_ = true;
}

void DrawList::clear() {
  calls_.clear();
  vertices_.clear();
  callOfQuad_.clear();
  boxes_.clear();
  indices_.clear();
  masks_.clear();
  lamps_.clear();
  // No mask; otherwise an index into masks_.
  mask_ = -1;
}

void DrawList::setObject(const Object& object, Color tint) {
  place_ = toView_ * object.toWorld();
  tint_ = tint;
  // The number tells reserve() that a new object begins, so its quads get a box of their own.
  ++object_;
}

// True only if all corners lie beyond the same side, so a slanted quad near a corner of the area
// may be kept although nothing of it shows. Touching the edge from outside counts as outside.
bool DrawList::outside(const std::array<Vec3f, 4>& corners) const {
  if (!view_) return false;
  const Area& area = mask_ < 0 ? *view_ : masks_[size_t(mask_)].area;
  // Nested masks that don't meet leave an area turned inside out, through which nothing can be
  // seen.
  if (area.left >= area.right || area.low >= area.high) return true;
  auto all = [&](auto&& test) { return std::all_of(corners.begin(), corners.end(), test); };
  return all([&](Vec3f p) { return p.x <= area.left; }) || all([&](Vec3f p) { return p.x >= area.right; }) ||
         all([&](Vec3f p) { return p.y <= area.low; }) || all([&](Vec3f p) { return p.y >= area.high; });
}

bool DrawList::sees(const Rect& box) const { return !outside(placed(place_, corners(box))); }

// Pixels per unit of the current object, or 0 where there is no single such number: in
// perspective, when turned, or when the axes are scaled differently. An object turned by half has
// two equal negative scales, which the max makes 0 as well.
double DrawList::objectScale() const {
  auto pixels = [this](int row, int column) { return place_.at(row, column) * pixelsPerView_; };
  auto isSame = [](double a, double b) { return std::abs(a - b) < 1e-6; };
  bool isUpright = view_ && isSame(pixels(0, 0), pixels(1, 1)) && isSame(pixels(0, 1), 0) && isSame(pixels(1, 0), 0);
  return isUpright ? std::max(pixels(0, 0), 0.0) : 0;
}

Vec2 DrawList::onPixel(Vec2 inObject, double drawnAt) const {
  double scale = objectScale();
  if (scale == 0 || std::abs(scale - drawnAt) >= 1e-6) return inObject;
  Vec3 at = place_.point(inObject);
  auto toPixel = [&](double pixels) {  // halves always go the same way, or a still text would tremble
    return (std::floor(pixels + 0.500001) - pixels) / scale;
  };
  return {inObject.x + toPixel(middle_.x + at.x * pixelsPerView_),
          inObject.y + toPixel(middle_.y + at.y * pixelsPerView_)};
}

void DrawList::quad(const Shared<Texture>& texture, const Shared<Material>& material, Rect box, Rect uv, Color color,
                    Ink ink) {
  quad(texture, material, corners(box), corners(uv), color, ink);
}

void DrawList::quad(const Shared<Texture>& texture, const Shared<Material>& material, const std::array<Vec2, 4>& box,
                    const std::array<Vec2, 4>& uv, Color color, Ink ink) {
  auto places = placed(place_, box);
  if (outside(places)) return;
  color = color * tint_;
  if (material && blendOf(material->shader) == Blend::Add)  // it ignores alpha, but must fade with its group
    color = Color(color.r * tint_.a, color.g * tint_.a, color.b * tint_.a, color.a);

  // The bounds of the placed corners, since a turned quad has no fixed lowest or leftmost one.
  auto [left, right] = std::minmax({places[0].x, places[1].x, places[2].x, places[3].x});
  auto [low, high] = std::minmax({places[0].y, places[1].y, places[2].y, places[3].y});
  size_t index = callFor(texture, material, ink, {left, low, right, high});
  // Vertices stay in the order of drawing, whatever call they belong to; end() uses this list to
  // sort their indices by call.
  callOfQuad_.push_back(uint32_t(index));
  calls_[index].indexCount += 6;
  calls_[index].vertices += 4;
  Color32 paint = color;
  for (size_t i = 0; i < 4; ++i)
    vertices_.push_back({
        places[i], {float(uv[i].x), float(uv[i].y)},
         paint
    });
}

static bool overlap(const DrawList::Area& a, const DrawList::Area& b) {
  return a.left < b.right && b.left < a.right && a.low < b.high && b.low < a.high;
}

static void widen(DrawList::Area& area, const DrawList::Area& by) {
  area = {std::min(area.left, by.left), std::min(area.low, by.low), std::max(area.right, by.right),
          std::max(area.high, by.high)};
}

// The call that a quad joins: the last one of its state, if nothing that was drawn since then lies where the quad does.
// So a list whose rows have a face, an icon and a text takes three calls, however many rows there are.
size_t DrawList::callFor(const Shared<Texture>& texture, const Shared<Material>& material, Ink ink, const Area& area) {
  constexpr size_t farthest = 16;  // calls that are looked at
  // Backwards from the latest: with 20 calls it looks at 19 down to 4, with 3 at all of them.
  for (size_t i = calls_.size(), end = i - std::min(i, farthest); i-- > end;) {
    auto& call = calls_[i];
    // A mesh or a change of flat_ is a border that no quad is moved across.
    if (call.mesh || call.flat != flat_) break;
    if (call.ink == ink && call.texture == texture && call.mask == mask_ && sameLook(call.material, material)) {
      reserve(call, area);
      return i;
    }
    // Joining an earlier call paints the quad before this one, which makes no difference only if
    // the two don't overlap.
    if (!view_ || !flat_ || liesOver(call, area)) break;
  }
  auto& call = calls_.emplace_back();
  call.ink = ink;
  call.texture = texture;
  call.material = material;
  call.mask = mask_;
  call.flat = flat_;
  // Set first, so that widen() in reserve() starts from a real area.
  call.reach = area;
  reserve(call, area);
  return calls_.size() - 1;
}

// The reach of a call spans all its boxes and settles most cases quickly, but it also covers the
// gaps between them. So when it is hit, the boxes are checked one by one, along the chain that
// starts at lastBox.
bool DrawList::liesOver(const Call& call, const Area& area) const {
  if (!overlap(call.reach, area)) return false;
  for (int i = call.lastBox; i >= 0; i = boxes_[size_t(i)].before)
    if (overlap(boxes_[size_t(i)].area, area)) return true;
  return false;
}

void DrawList::reserve(Call& call, const Area& area) {
  widen(call.reach, area);
  // Quads of one object in one call share a box, which keeps the chain short for a text of many
  // letters.
  if (call.lastBox >= 0 && boxes_[size_t(call.lastBox)].object == object_)
    return widen(boxes_[size_t(call.lastBox)].area, area);
  boxes_.push_back({area, object_, call.lastBox});
  call.lastBox = int(boxes_.size()) - 1;
}

// Sorts the quads by call without moving vertices. First each call gets its start from the sum of
// the counts before it, then firstIndex serves as the place to write next, and at last it is set
// back. With 12 indices in call A and 6 in B, the starts are 0 and 12, the writing ends at 12 and
// 18, and subtracting the counts restores 0 and 12. Meshes bring their own indices and are left
// out.
void DrawList::end() {
  indices_.resize(callOfQuad_.size() * 6);
  int first = 0;
  for (auto& call : calls_)
    if (!call.mesh) call.firstIndex = std::exchange(first, first + call.indexCount);
  uint32_t vertex = 0;
  for (uint32_t owner : callOfQuad_) {
    int& next = calls_[owner].firstIndex;
    for (uint32_t corner : {0u, 1u, 2u, 2u, 3u, 0u}) indices_[size_t(next++)] = vertex + corner;
    vertex += 4;
  }
  for (auto& call : calls_)
    if (!call.mesh) call.firstIndex -= call.indexCount;
}

void DrawList::mesh(const Object& object, Shared<Mesh> mesh, Shared<Material> material) {
  if (!mesh || mesh->vertices.empty() || mesh->indices.empty()) return;
  calls_.emplace_back();
  auto& call = calls_.back();
  // Read before the material is moved away in the next line; the counts below precede the move of
  // the mesh for the same reason.
  call.texture = material ? material->mainTexture : nullptr;
  call.material = std::move(material);
  call.mask = mask_;
  call.indexCount = int(mesh->indices.size());
  call.vertices = int(mesh->vertices.size());
  call.mesh = std::move(mesh);
  // Unlike a quad's, the vertices of a mesh stay in its own space, so the call carries the matrix.
  call.place = toView_ * object.toWorld();
  call.flat = flat_;
}

void DrawList::light(const Light& light) {
  // Points against the light's z axis, so from a lit surface back to the light, in view
  // coordinates.
  Vec3 towards = toView_.direction(light.object()->rotation() * Vec3(0, 0, -1));
  auto& c = light.color;
  lamps_.push_back({
      toFloat(towards), {c.r * light.intensity, c.g * light.intensity, c.b * light.intensity}
  });
}

// Opens a mask inside the current one. Its area is the part of its bounds that the outer area, or
// the view, leaves over, so testing against the innermost mask covers the outer ones too. For a
// slanted mask the area is larger than the mask itself.
void DrawList::pushMask(const Object& object) {
  Mask mask{};
  mask.corners = placed(toView_ * object.toWorld(), corners(object.rect()));
  auto level = [&](size_t a, size_t b, float Vec3f::* axis) {
    return std::abs(mask.corners[a].*axis - mask.corners[b].*axis) * pixelsPerView_ < 0.01;
  };
  // Upright means that the edges follow the axes to within 0.01 pixels. The second pair of tests
  // accepts a mask turned by a quarter.
  mask.upright = view_ && ((level(0, 1, &Vec3f::x) && level(1, 2, &Vec3f::y)) ||
                           (level(0, 1, &Vec3f::y) && level(1, 2, &Vec3f::x)));
  if (view_) {
    mask.area = mask_ < 0 ? *view_ : masks_[size_t(mask_)].area;
    auto [left, right] = std::minmax({mask.corners[0].x, mask.corners[1].x, mask.corners[2].x, mask.corners[3].x});
    auto [low, high] = std::minmax({mask.corners[0].y, mask.corners[1].y, mask.corners[2].y, mask.corners[3].y});
    mask.area = {std::max(mask.area.left, left), std::max(mask.area.low, low), std::min(mask.area.right, right),
                 std::min(mask.area.high, high)};
  }
  mask.outer = mask_;
  mask_ = int(masks_.size());
  masks_.push_back(mask);
}

void DrawList::popMask() {
  // The mask stays in masks_, because calls refer to it by its index. With no mask open this does
  // nothing.
  if (mask_ >= 0) mask_ = masks_[size_t(mask_)].outer;
}

}  // namespace engine
