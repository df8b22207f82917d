#include "app/background/background_image.h"
#include "app/background/video_control.h"
#include "app/scenes/scene_control.h"
#include "engine/draw_list.h"

// The lights of the stage that stands behind the screens, resources/fragments/background.layout.

namespace {

// Beams that swing slowly, and motes that drift up through them. Few quads of one sheet: a single draw call.
class StageLights : public Graphic {
 public:
  Shared<Sprite> beam, mote;
  void paint(DrawList&) const override;
  FIELDS(StageLights, Graphic, beam, mote)
};

// The stage is seen where a screen has neither film nor picture. Lies above it on the object "Game", and keeps all
// that stands there dark until the first scene is open.
class StageBehindScreens : public Component {
 public:
  Ref<Object> stage;
  void eachFrame() override;
  FIELDS(StageBehindScreens, Component, stage)
};

COMPONENT(StageLights)
COMPONENT(StageBehindScreens)

constexpr Vec2 half{568, 320};  // of the design screen; all places here are in its units, from its middle
constexpr double circle = 2 * std::numbers::pi;

struct Brush {
  DrawList& list;
  double scale;  // of the picture that covers the screen
  float opacity;

  void Draw(const Sprite& sprite, std::array<Vec2, 4> places, const std::array<Vec2, 4>& shown, Color color) const {
    for (auto& place : places) place = place * scale;
    color.a *= opacity;
    list.quad(sprite.texture, nullptr, places, shown, color);
  }
};

struct Beam {
  double x, angle;  // of its lamp, above the screen; degrees to the right of straight down
  double period;    // seconds of a swing
  Color32 color;
};
constexpr Color32 pink{255, 111, 200, 80}, blue{127, 180, 255, 77}, violet{167, 123, 255, 80};
constexpr Beam beams[] = {
    {-499, 19.5,  23, pink  },
    {-300, -16.5, 31, blue  },
    {-153, 13.3,  27, violet},
    {153,  -13.3, 33, violet},
    {300,  16.5,  25, blue  },
    {499,  -19.5, 29, pink  },
};

void PaintBeam(const Beam& beam, const Sprite& sprite, const Brush& brush) {
  constexpr double swing = 4, length = 760, width = 115;
  double angle = (beam.angle + swing * std::sin(Time::now() / beam.period * circle)) * circle / 360;
  Vec2 lamp{beam.x, half.y + 60}, along{std::sin(angle), -std::cos(angle)}, aside{-along.y, along.x};
  Vec2 foot = lamp + along * length;
  // A triangle: the upper corners of the sprite, where nothing is to be seen, would cost as much as the beam.
  std::array<Vec2, 4> shape{foot - aside * width, lamp, lamp, foot + aside * width}, shown = corners(sprite.uv());
  shown[1] = shown[2] = (shown[1] + shown[2]) * 0.5;
  brush.Draw(sprite, shape, shown, beam.color);
}

struct Mote {
  double radius, speed;  // units a second
  Color32 color;
};
constexpr Mote motes[] = {
    {1.2, 5,  {188, 215, 255, 150}},
    {1.6, 6,  {255, 192, 226, 110}},
    {5,   11, {188, 215, 255, 45} },
    {2.2, 7,  {143, 245, 230, 130}},
    {1.6, 5,  {255, 226, 122, 110}},
    {3.2, 9,  {255, 192, 226, 90} },
    {1.2, 6,  {143, 245, 230, 120}},
};

void PaintMote(int number, const Sprite& sprite, const Brush& brush) {
  auto share = [](double value) { return value - std::floor(value); };
  // Multiples of these three spread evenly over kinds and screen, without rows.
  auto& mote = motes[size_t(share(number * 0.4302) * std::size(motes))];
  double way = share(number * 0.5698 + Time::now() * mote.speed / (2 * half.y));
  double x = (share(number * 0.7549) * 2 - 1) * half.x + 14 * std::sin(Time::now() / 7 + number);
  double y = (way * 2 - 1) * half.y;
  Color color = mote.color;
  color.a *= float(std::min(1.0, 8 * std::min(way, 1 - way)));  // none appears or goes all at once
  Rect place{x - mote.radius, y - mote.radius, 2 * mote.radius, 2 * mote.radius};
  brush.Draw(sprite, corners(place), corners(sprite.uv()), color);
}

void StageLights::paint(DrawList& list) const {
  if (!beam || !mote) return;
  Brush brush{list, object()->rect().width / (2 * half.x), color.a};
  for (auto& each : beams) PaintBeam(each, *beam, brush);
  for (int i = 0; i < 46; ++i) PaintMote(i, *mote, brush);
}

bool IsShown(Ref<RawImage> picture) {
  return picture && picture->texture && picture->enabled() && picture->object()->activeInHierarchy();
}

void StageBehindScreens::eachFrame() {
  if (SceneControl::SceneObject()) object()->get<CanvasGroup>()->alpha = 1;
  auto film = VideoControl::Instance();
  auto picture = BackgroundImage::Instance();
  bool isCovered = (film && IsShown(film->display)) || (picture && IsShown(picture->backgroundRawImage));
  // A song has pictures of its own, and AR the camera's.
  auto scene = SceneControl::SceneId();
  stage->setActive(!isCovered && scene != SCENE_TYPE::Ingame && scene != SCENE_TYPE::AR);
}

}  // namespace
