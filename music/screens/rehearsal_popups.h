#pragma once
#include "app/popups/popup.h"
#include "ui/widgets/button_toggle.h"

// The popups around rehearsals. Nothing opens them yet: rehearsals can't be switched on.

// One of two ways.
class RehearsalOptionView : public View {
 public:
  enum class EVENT : int32_t { Chosen };  // by the player, with its number
  struct Params {
    std::string header, first, second;
    int32_t index = 0;
  };

  Ref<Label> header;
  std::vector<Ref<Toggle>> toggles;
  std::vector<Ref<Label>> names;  // of the toggles

  using View::Refresh;
  void Refresh(const Params&);  // tells nobody

  void OnValueChanged(int32_t index);
  FIELDS(RehearsalOptionView, View, header, toggles, names, OnValueChanged)

 private:
  int32_t chosen_ = -1;  // none before the first refresh
};

// "Custom/Popup_Rehearsal": how the player wants to rehearse. Whoever opens it keeps the choices.
class RehearsalConfigPopup : public Popup {
 public:
  using Handler = std::function<void(Ref<RehearsalConfigPopup>, int32_t value)>;
  struct Params : PopupParams {
    Handler onEventDeck, onEventRelease, onEventBirthday, onEventSoundEffect, onEventHUD;
  };

  Ref<RehearsalOptionView> DeckView, ReleaseView, BirthdayView, SEView, HUDView;

  void OnAwake() override;
  void OnRefresh() override;
  FIELDS(RehearsalConfigPopup, Popup, DeckView, ReleaseView, BirthdayView, SEView, HUDView)
};

// "Custom/Popup_Rehearsal_Caution": the warning before one. Its second message is what hides it for the day.
class RehearsalCautionPopup : public Popup {
 public:
  Ref<Label> DayCheckText;
  Ref<Toggle> dayCheck;

  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;
  FIELDS(RehearsalCautionPopup, Popup, DayCheckText, dayCheck)
};

// The switch between a play and a rehearsal. Whoever listens may ask the player before it moves.
class RehearsalToggle : public ButtonToggle {
 public:
  std::function<void(bool isOn, std::function<void(bool goesOn)>)> onValueChangedStart;

  void OnClick(bool isOn) override;
  FIELDS(RehearsalToggle, ButtonToggle)
};
