#include "engine/graphics.h"

#include "engine/app.h"
#include "engine/draw_list.h"
#include "engine/kinds.h"

namespace engine {

COMPONENT(Graphic)
COMPONENT(Image)
COMPONENT(RawImage)

// --- Tints.

void Graphic::fadeTo(Color to, double seconds) { fade_ = {drawnTint(), to, Time::unscaledNow(), seconds}; }

void Graphic::fadeAlphaTo(float alpha, double seconds) {
  Color to = fade_.to;
  to.a = alpha;
  fadeTo(to, seconds);
}

Color Graphic::drawnTint() const {
  double passed = Time::unscaledNow() - fade_.since;
  if (passed >= fade_.seconds) return fade_.to;
  auto between = [t = passed / fade_.seconds](float from, float to) { return float(lerp(from, to, t)); };
  return {between(fade_.from.r, fade_.to.r), between(fade_.from.g, fade_.to.g), between(fade_.from.b, fade_.to.b),
          between(fade_.from.a, fade_.to.a)};
}

// --- Sizes.

void Graphic::setNativeSize() {
  Vec2 size = nativeSize();
  if (size == Vec2{}) return;  // nothing to show yet: the authored size stays
  object()->setAnchorMax(object()->anchorMin());
  object()->setSizeDelta(size);
}

static double unitsPerPixel(const Sprite& sprite) { return 100 / sprite.pixelsPerUnit; }

Vec2 Image::nativeSize() const {
  if (!sprite) return {};
  return Vec2{sprite->rect.width, sprite->rect.height} * unitsPerPixel(*sprite);
}

Vec2 RawImage::nativeSize() const {
  if (!texture) return {};
  return {texture->width * uvRect.width, texture->height * uvRect.height};
}

// --- Pictures.

namespace {

// A piece of one side of a picture: where it is drawn, and the share of the picture that it shows.
struct Piece {
  double from, to, shownFrom, shownTo;
};
using Pieces = std::vector<Piece>;

// One side of a picture: where it is drawn, its length and its two borders in units.
struct Side {
  double from, length, picture, low, high;
};

void repeat(Pieces& pieces, Piece middle, double tile) {
  constexpr double most = 256;  // more tiles than that on a side can't be told apart
  tile = std::max(tile, (middle.to - middle.from) / most);
  for (double at = middle.from; at < middle.to - 1e-9; at += tile) {
    double end = std::min(at + tile, middle.to);
    pieces.push_back({at, end, middle.shownFrom, lerp(middle.shownFrom, middle.shownTo, (end - at) / tile)});
  }
}

// Squeezed as a whole, the middle would lose thin edges. In strips, each leaves out a little before the next one.
void squeeze(Pieces& pieces, Piece middle, double picture) {
  double length = middle.to - middle.from;
  int strips = int(std::ceil(std::min(length, 8.0)));  // more can't be told apart
  auto begin = [&](int i) { return middle.from + length * i / strips; };
  for (int i = 0; i < strips; ++i) {
    double shown = lerp(middle.shownFrom, middle.shownTo, double(i) / strips);
    pieces.push_back({begin(i), begin(i + 1), shown, shown + length / strips / picture});
  }
}

// Borders keep their size times `room`; what lies between them is stretched, squeezed or repeated.
void cut(Pieces& pieces, Side s, double room, bool repeated) {
  pieces.clear();
  if (s.length <= 0 || s.picture <= 0) return;
  Piece middle{s.from + s.low * room, s.from + s.length - s.high * room, s.low / s.picture, 1 - s.high / s.picture};
  double length = middle.to - middle.from, usual = s.picture - s.low - s.high;
  if (s.low > 0) pieces.push_back({s.from, middle.from, 0, middle.shownFrom});
  if (repeated)
    repeat(pieces, middle, usual);
  else if (length < usual && s.low > 0 && s.high > 0)
    squeeze(pieces, middle, s.picture);
  else if (length > 0)
    pieces.push_back(middle);
  if (s.high > 0) pieces.push_back({middle.to, s.from + s.length, middle.shownTo, 1});
}

// The picture of an image, cut as its kind says. The storage is used again for the next one.
struct Cuts {
  Pieces across, up;
};
const Cuts& cutsOf(const Image& image, Rect box) {
  static Cuts cuts;
  Vec2 size = image.nativeSize();
  Vec4 border = image.sprite->border;
  double unit = unitsPerPixel(*image.sprite);
  bool repeated = image.kind == Image::Tiled;
  Side across{box.x, box.width, size.x, border.x * unit, border.z * unit};
  Side up{box.y, box.height, size.y, border.y * unit, border.w * unit};
  // Where they don't fit, all borders shrink alike: round corners stay round.
  double room = 1;
  for (auto& side : {across, up}) room = std::min(room, side.length / std::max(side.low + side.high, 1e-9));
  cut(cuts.across, across, room, repeated);
  cut(cuts.up, up, room, repeated);
  return cuts;
}

bool isCut(const Image& image) { return image.sprite && (image.kind == Image::Sliced || image.kind == Image::Tiled); }

// Where the picture lies in its object.
Rect drawnBox(const Image& image) {
  Rect box = image.object()->rect();
  Vec2 size = image.nativeSize();
  if (!image.keepAspect || isCut(image) || size.x <= 0 || size.y <= 0) return box;
  double scale = std::min(box.width / size.x, box.height / size.y);
  Vec2 pivot = image.object()->pivot(), room{box.width - size.x * scale, box.height - size.y * scale};
  return {box.x + room.x * pivot.x, box.y + room.y * pivot.y, size.x * scale, size.y * scale};
}

// A point of `box` by its shares of width and height.
Vec2 within(const Rect& box, Vec2 share) { return {box.x + share.x * box.width, box.y + share.y * box.height}; }

// The part of a rectangle between two points, given by their shares of it.
Rect part(const Rect& box, Vec2 from, Vec2 to) {
  return {box.x + from.x * box.width, box.y + from.y * box.height, (to.x - from.x) * box.width,
          (to.y - from.y) * box.height};
}

// The point of the unit square's edge in a direction; 0 is up, a quarter is right.
Vec2 edge(double turn) {
  double x = std::sin(turn * 2 * std::numbers::pi), y = std::cos(turn * 2 * std::numbers::pi);
  double reach = 0.5 / std::max(std::abs(x), std::abs(y));
  return {0.5 + x * reach, 0.5 + y * reach};
}

}  // namespace

void Image::paint(DrawList& list) const {
  if (color.a <= 0 && !material) return;  // it is there for touches only
  static const Shared<Texture> plain;
  const Shared<Texture>& texture = sprite ? sprite->texture : plain;
  Rect box = drawnBox(*this), uv{0, 0, 1, 1};
  if (sprite) {
    if (!texture) return;
    uv = sprite->uv();
  }

  if (isCut(*this)) {
    auto& cuts = cutsOf(*this, box);
    for (auto& y : cuts.up)
      for (auto& x : cuts.across)
        list.quad(texture, material, {x.from, y.from, x.to - x.from, y.to - y.from},
                  part(uv, {x.shownFrom, y.shownFrom}, {x.shownTo, y.shownTo}), color);
    return;
  }

  double share = kind == Filled ? clamp01(fillAmount) : 1;
  if (share <= 0) return;
  if (share >= 1) return list.quad(texture, material, box, uv, color);
  if (fill != Radial) {
    Vec2 from, to{1, 1};
    double Vec2::* axis = fill == Horizontal ? &Vec2::x : &Vec2::y;
    (fillReverse ? from : to).*axis = fillReverse ? 1 - share : share;
    return list.quad(texture, material, part(box, from, to), part(uv, from, to), color);
  }
  // Clockwise from the top, a quarter at a time: the middle, the quarter's begin, the corner it passes, its end.
  for (double begin = 0; begin < share; begin += 0.25) {
    double end = std::min(begin + 0.25, share), corner = std::min(begin + 0.125, end);
    std::array<Vec2, 4> shares{
        {{0.5, 0.5}, edge(begin), edge(corner), edge(end)}
    },
        places, shown;
    for (size_t i = 0; i < 4; ++i) {
      if (fillReverse) shares[i].x = 1 - shares[i].x;
      places[i] = within(box, shares[i]);
      shown[i] = within(uv, shares[i]);
    }
    list.quad(texture, material, places, shown, color);
  }
}

bool Graphic::covers(Vec2 point) const { return object()->rect().contains(point); }

bool Image::covers(Vec2 point) const {
  if (!Super::covers(point)) return false;
  if (alphaHit <= 0 || !sprite || !sprite->texture || sprite->texture->width <= 0) return true;
  Rect box = drawnBox(*this);
  if (!box.contains(point) || box.width <= 0 || box.height <= 0) return false;

  Vec2 share{(point.x - box.x) / box.width, (point.y - box.y) / box.height};
  if (isCut(*this)) {
    auto shown = [](const Pieces& pieces, double at) {
      for (auto& p : pieces)
        if (at <= p.to && p.to > p.from) return lerp(p.shownFrom, p.shownTo, (at - p.from) / (p.to - p.from));
      return 1.0;
    };
    auto& cuts = cutsOf(*this, box);
    share = {shown(cuts.across, point.x), shown(cuts.up, point.y)};
  }
  Vec2 pixel = within(sprite->rect, share);
  int right = int(sprite->rect.xMax()) - 1, top = int(sprite->rect.yMax()) - 1;  // the last edge belongs to the picture
  return Color(sprite->texture->pixel(std::min(int(pixel.x), right), std::min(int(pixel.y), top))).a >= alphaHit;
}

void RawImage::paint(DrawList& list) const {
  if (texture && (texture->width <= 0 || texture->height <= 0)) return;
  list.quad(texture, material, object()->rect(), uvRect, color);
}

}  // namespace engine
