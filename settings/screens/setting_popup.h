#pragma once
#include "settings/screens/choice_row.h"
#include "settings/screens/page_popup.h"

// The page of all settings. It knows none of them: the layout names options and buttons, SettingAssist what they do.
class SettingPopup : public PagePopup {
 public:
  enum class ACCOUNT : int32_t { Guest, RegularQuarvAccount, RegularGoogle, RegularFacebook, RegularApple };
  struct Params : Popup::Params {
    std::function<int32_t(const std::string& option)> stored;
    std::function<void(Ref<SettingPopup>, const std::string& option, int32_t chosen)> onChoice;
    std::function<void(Ref<SettingPopup>, const std::string& button)> onButton;
    std::function<ACCOUNT()> account;
    std::function<std::string()> accountName;  // of the maker's account
    std::function<bool()> isQuarvIDReward;     // a gift waits there
    bool isHelpEnabled = true, isOpenArtistPack = true, isOpenLiveTheme = true;
  };

  void OnBuild() override;
  void OnRefresh() override;
  void OnButton(const std::string& name) { GetParam<Params>()->onButton(this, name); }

  std::vector<Ref<ChoiceRow>> rows;
  std::vector<Ref<Object>> accounts;  // what is said of each, in the order of ACCOUNT
  Ref<Label> quarvAccountName;
  Ref<Object> quarvIDNewIcon, btnHelp, liveThemeOption;
  std::vector<Ref<Object>> artistOptions;
  FIELDS(SettingPopup, PagePopup, rows, accounts, quarvAccountName, quarvIDNewIcon, btnHelp, liveThemeOption,
         artistOptions, OnButton)
};
