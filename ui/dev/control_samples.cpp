/*
 * Small components that put the toolkit's buttons, toggles, counts and labels through their
 * states. Each keeps a little state of its own, changes it when a widget calls one of its On
 * methods, and writes the result to the widget. Several fill their widget in the first frame, so
 * that it shows that state before any touch.
 */
#include "ui/widgets/button_toggle.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/expand_button.h"
#include "ui/widgets/number_box.h"
#include "ui/widgets/symbol_label_item.h"

namespace {

class SwitchSample : public ManagedComponent {
 public:
  Ref<ButtonToggle> toggle;
  Ref<Label> told;

  void whenCreated() override {
    Super::whenCreated();
    // Set at creation, before Setup runs in the first frame, so no change that Setup reports can
    // be missed.
    toggle->onValueChanged = [this](bool isOn) { told->text = isOn ? "is on" : "is off"; };
  }
  void whenFirstFrame() override {
    Super::whenFirstFrame();
    toggle->Setup(true, "", "");
  }
  FIELDS(SwitchSample, ManagedComponent, toggle, told)
};
COMPONENT(SwitchSample)

class NumberSample : public ManagedComponent {
 public:
  Ref<NoteCount> count;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    // Adding nothing writes the starting number, 12, to the widget.
    OnAdd(0);
  }
  // The sum has no lower limit: enough negative steps take it below zero.
  void OnAdd(int more) { count->RefreshNegative(number_ += more); }
  FIELDS(NumberSample, ManagedComponent, count, OnAdd)

 private:
  int number_ = 12;
};
COMPONENT(NumberSample)

// The styled button in all its colours and prices.
class StyledButtonSample : public ManagedComponent {
 public:
  Ref<ExpandButton> btnBuy;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    Fill();
  }
  void OnBuy() {
    // None is the end mark and never shown: after the last type before it the count starts again
    // at 0.
    style_ = (style_ + 1) % int(ExpandButton::ButtonType::None);
    Fill();
  }
  void OnUsable(bool can) { btnBuy->setInteractable(can); }
  FIELDS(StyledButtonSample, ManagedComponent, btnBuy, OnBuy, OnUsable)

 private:
  int style_ = 0;
  void Fill() {
    // One name for each button type before None, in the same order; a new type needs its name
    // here, or the index below runs past the end.
    constexpr std::string_view names[] = {"Blue", "Gray", "Pink", "Purple", "Cyan", "Sky"};
    btnBuy->SetButtonType(ExpandButton::ButtonType(style_), true);
    // The three price types repeat under the styles. Style 4 is "Cyan" with price type 1 and a
    // price of 500.
    btnBuy->SetPriceType(ExpandButton::PriceType(style_ % 3), true);
    btnBuy->SetPrice(fmt::format("{}", (style_ + 1) * 100));
    btnBuy->SetText(std::string(names[style_]));
  }
};
COMPONENT(StyledButtonSample)

class EventButtonSample : public ManagedComponent {
 public:
  Ref<ButtonEvent> event;
  Ref<SpritesComponent> faces;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    Fill();
  }
  void OnTap() {
    ++taps_;
    Fill();
  }
  FIELDS(EventButtonSample, ManagedComponent, event, faces, OnTap)

 private:
  int taps_ = 0;
  void Fill() {
    // Odd counts show "Rating up" with the second face, even ones "Draw" with the first: the bool
    // is the index of the sprite.
    bool isRatingup = taps_ % 2 == 1;
    event->Refresh(isRatingup ? "Rating up" : "Draw", faces->GetSprite(isRatingup), isRatingup);
    event->RefreshPrice(fmt::format("{}", taps_));
  }
};
COMPONENT(EventButtonSample)

// A text that has to do with less and less room.
class CutTextSample : public ManagedComponent {
 public:
  std::vector<Ref<Object>> rooms;

  void OnNarrower() {
    // Goes 250, 200, 150, 100 and back to 250, as 100 is the first width below 120.
    width_ = width_ < 120 ? 250 : width_ - 50;
    // Only the width changes; every room keeps its own height.
    for (auto& room : rooms) room->setSizeDelta({width_, room->sizeDelta().y});
  }
  FIELDS(CutTextSample, ManagedComponent, rooms, OnNarrower)

 private:
  double width_ = 250;
};
COMPONENT(CutTextSample)

class SymbolSample : public ManagedComponent {
 public:
  Ref<SymbolLabelItem> item;
  Ref<SpritesComponent> badges;

  void OnNext() {
    constexpr const char* names[] = {"gold", "silver", "bronze"};
    // Moves on before it shows, so the first call gives "silver", then "bronze", then "gold". The
    // badges need three sprites in the order of the names.
    next_ = (next_ + 1) % 3;
    item->SetData(badges->GetSprite(next_), names[next_]);
  }
  FIELDS(SymbolSample, ManagedComponent, item, badges, OnNext)

 private:
  int next_ = 0;
};
COMPONENT(SymbolSample)

}  // namespace
