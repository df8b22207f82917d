// What the widgets in ./play --scene dev/widget_gallery do there.
#include "widgets/controls/ui_button.h"
#include "widgets/controls/ui_draggable_circular_panel.h"
#include "widgets/displays/ui_frame_animation_gauge.h"
#include "widgets/displays/ui_gauge_normalized_action.h"
#include "widgets/displays/ui_number.h"
#include "widgets/displays/ui_poly_sprite.h"
#include "widgets/displays/ui_sprite_set.h"
#include "widgets/kit/ui_filled_sprite.h"

namespace {

// A number in each of the ways in which it can stand.
class NumbersSample : public Component {
 public:
  std::vector<Ref<UINumber>> numbers;

  void eachFrame() override {
    Super::eachFrame();
    for (auto& number : numbers) number->SetValue(uint32_t(std::pow(3, std::fmod(Time::now(), 12))));
  }
  FIELDS(NumbersSample, Component, numbers)
};
COMPONENT(NumbersSample)

// One button switches the other one off and on.
class ButtonsSample : public Component {
 public:
  Ref<UIButton> other;

  void OnToggle() { other->SetIsEnabled(!other->IsEnabled()); }
  FIELDS(ButtonsSample, Component, other, OnToggle)
};
COMPONENT(ButtonsSample)

// A life that goes up and down by jumps, which the gauge makes slowly.
class LifeSample : public Component {
 public:
  Ref<UIFrameAnimationGauge> gauge;
  Ref<UIGaugeNormalizedAction> action;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    gauge->Play(0);
  }
  void eachFrame() override {
    Super::eachFrame();
    constexpr std::array lives{0.9, 0.35, 0.6, 1.0, 0.1};
    double life = lives[size_t(Time::now() / 2) % lives.size()];
    if (std::exchange(life_, life) != life) action->Play(life, Time::now());
    action->Update(Time::now());
    gauge->SetValue(action->Value());
    gauge->Animate();
  }
  FIELDS(LifeSample, Component, gauge, action)

 private:
  double life_ = 0;
};
COMPONENT(LifeSample)

// A note that leans to the left and to the right, and one that is used up.
class ShapesSample : public Component {
 public:
  Ref<UIPolySprite> leaning;
  Ref<UIFilledSprite> timer;

  void eachFrame() override {
    Super::eachFrame();
    double lean = 20 * std::sin(Time::now() * 2);
    leaning->SetRect();
    leaning->LT.x += lean;
    leaning->RT.x += lean;
    leaning->UpdatePoly();
    timer->fillAmount = float(1 - std::fmod(Time::now() / 3, 1));
  }
  FIELDS(ShapesSample, Component, leaning, timer)
};
COMPONENT(ShapesSample)

// Notes that run in a circle: each has its number, and the set finds a sprite for it.
class CircleSample : public Component {
 public:
  Ref<UISpriteSet> set;

  void eachFrameLate() override {
    Super::eachFrameLate();
    set->BeginUpdate();
    int count = int(Time::now() * 2) % 9;
    for (int i = 0; i < count; ++i) {
      double turn = Time::now() + i * 0.7;
      set->RenderSprite(i, {80 * std::cos(turn), 32 * std::sin(turn)}, 48, 16, i % 4, i);
    }
    set->EndUpdate();
  }
  FIELDS(CircleSample, Component, set)
};
COMPONENT(CircleSample)

// A thousand numbers, shown by a few boxes.
class ListSample : public Component {
 public:
  Ref<UIDraggableCircularPanel> list;

  void whenCreated() override {
    Super::whenCreated();
    list->OnEventUpdateData.add([](const UIDraggableCircularPanel::OnEventUpdateDataParam& p) {
      p.dpo->getInChildren<UINumber>(true)->SetValue(uint32_t(p.offsetIndex));
    });
  }
  void whenFirstFrame() override {
    Super::whenFirstFrame();
    list->SetItemCount(1000, 300);
  }
  FIELDS(ListSample, Component, list)
};
COMPONENT(ListSample)

}  // namespace
