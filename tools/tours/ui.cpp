// Every widget of the toolkit, touched on three screens.
#include "engine/drive.h"
#include "engine/engine.h"
#include "engine/visible.h"
#include "ui/engine_extension.h"

namespace {

// Lists cut their rows off, and some buttons wait out of sight.
bool IsInReach(Ref<Object> object) {
  // The pointer must find the widget itself at its centre. A row scrolled behind the edge of its
  // list isn't found there, and an object without a place on the screen is out of reach at once.
  auto place = pixelsOf(*object);
  return place && Pointers::under(place->center()) == object;
}

// A touch counts as answered when the text dump of the whole sample differs afterwards. The whole
// sample is compared because the effect may show beside the widget, for instance in a label.
void ExpectAnswer(Headless& game, Ref<Object> widget, const std::function<void()>& touch) {
  // Climbs to the direct child of "samples", so the widget has to lie somewhere below an object of
  // that name.
  auto sample = widget;
  while (sample->parent()->name != "samples") sample = sample->parent();
  // Copied before the touch, which may rename or destroy the widget.
  auto path = widget->path(), name = sample->name, before = game.dump(name);
  touch();
  game.run(0.3);
  if (game.dump(name) == before) throw std::runtime_error(path + " doesn't answer");
}

void TouchAll(Headless& game, Ref<Object> samples) {
  for (auto& list : samples->allInChildren<ScrollView>()) {
    auto place = *pixelsOf(*list->object());
    // A third of the list's size keeps the drag inside it: in a list 300 pixels high it goes 100
    // from the centre and ends 50 short of the edge.
    Vec2 way = list->vertical ? Vec2{0, place.height / 3} : Vec2{-place.width / 3, 0};
    ExpectAnswer(game, list->object(), [&] { game.drag(place.center(), place.center() + way); });
  }
  // The buttons are gathered before the first tap, and a tap can remove or disable later ones, so
  // each is tested right before its turn.
  for (auto& button : samples->allInChildren<Button>())
    if (button && button->interactable() && IsInReach(button->object()))
      ExpectAnswer(game, button->object(), [&] { game.tap(button->object()); });
}

// All of a sample that is drawn; what lies below a mask may be larger.
void CheckIsOnScreen(Ref<Object> object) {
  // Hidden objects are parked far outside the screen on purpose and would fail the test below;
  // their children are skipped with them.
  if (!object->activeSelf() || EngineExtension::IsHideTransform(object)) return;
  auto place = pixelsOf(*object).value_or(Rect());
  constexpr double rounding = 0.5;
  // Only what draws is measured. A mere container may be larger than the screen, but its children
  // are still visited.
  if (object->get<Graphic>() &&
      (place.xMin() < -rounding || place.yMin() < -rounding || place.xMax() > Screen::width() + rounding ||
       place.yMax() > Screen::height() + rounding))
    throw std::runtime_error(object->path() + " leaves the screen");
  if (!object->get<Mask>())
    for (auto& child : object->children()) CheckIsOnScreen(child);
}

Tour tour{"ui", [](Headless& game) {
            constexpr std::pair<int, int> screens[] = {
                {1136, 640 },
                {2340, 1080},
                {2048, 1536}
            };
            for (auto [width, height] : screens) {
              game.setScreen(width, height);
              // Loaded anew for each screen, so that no touch from the last one is left in the
              // samples.
              Scenes::loadNow("dev/ui");
              game.step();
              auto gallery = Object::findRoot("dev/ui");
              for (auto& tab : std::vector(gallery->find("tabs")->children())) {
                game.tap(tab);
                game.step();
                // Checked before the touches, since dragging moves content about.
                CheckIsOnScreen(gallery);
                TouchAll(game, gallery->find("samples"));
                game.stop(fmt::format("{} {}x{}", tab->name, width, height));
              }
            }
          }};

}  // namespace
