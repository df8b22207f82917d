#pragma once
#include "app/popups/popup.h"
#include "wallet/preference.h"

// "Custom/Popup_MyLobby_Config": what the player wants to see in the lobby. OK stores all choices.
class MyLobbyConfigPopup : public Popup {
 public:
  struct Choice {
    struct Texts {
      std::string header, description, on, off;
    } texts;
    PlayerPreference<int32_t> setting;  // 0: on, 1: off
  };
  struct Params : PopupParams {
    bool liveThemeOpen = false;    // there are live themes
    bool liveThemeState = false;   // the player has one to show,
    std::string liveThemeNoTitle;  // or reads this
    std::vector<Choice> choices;   // live themes, emblem, kind of lobby
  };

  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;

  struct ChoiceView {
    Ref<Object> item;
    Ref<Label> header, description, on, off;
    std::vector<Ref<Toggle>> toggles;
    GROUP_FIELDS(ChoiceView, item, header, description, on, off, toggles)
  };
  std::vector<ChoiceView> choices;
  Ref<Object> liveThemeObj, noLiveThemeObj;  // the choice, or why there is none
  Ref<Label> noLiveThemeText;
  FIELDS(MyLobbyConfigPopup, Popup, choices, liveThemeObj, noLiveThemeObj, noLiveThemeText)
};
