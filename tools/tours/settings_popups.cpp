#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "settings/screens/bluetooth_popup.h"
#include "settings/screens/exit_popup.h"
#include "settings/screens/full_help_popup.h"
#include "settings/screens/guide_popup.h"
#include "settings/screens/help_popup.h"
#include "settings/screens/language_popup.h"
#include "settings/screens/setting_popup.h"
#include "settings/screens/update_notice_popup.h"
#include "tools/tours/guide_topics.h"

namespace {

using Heard = PopupGallery::Heard;

void Open(const std::string& popup, const Shared<PopupParams>& params, const Heard& heard) {
  ViewControl::OpenPopup("Custom/" + popup, params, [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

void ShowSettings(const Heard& heard) {
  auto params = std::make_shared<SettingPopup::Params>();
  params->title = T(181412002);
  params->btnOkText = T(21600000);
  params->stored = [](auto&&) { return 0; };
  params->onChoice = [](auto&&...) {};
  params->onButton = [](auto&&...) {};
  params->account = [] { return SettingPopup::ACCOUNT::RegularQuarvAccount; };
  params->accountName = [] { return "mina_stage(mina@stage.example)"; };
  params->isQuarvIDReward = [] { return true; };
  Open("Popup_Setting", params, heard);
}

void ShowLanguages(const Heard& heard) {
  auto params = std::make_shared<LanguagePopup::Params>();
  params->title = T(40802001);
  params->message = T(40803001);
  params->btnOkText = T(40804001);
  params->language = LocaleControl::LanguageCode();
  Open("Popup_Language", params, heard);
}

void ShowUpdate(const Heard& heard) {
  auto params = std::make_shared<UpdateNoticePopup::Params>();
  params->title = T(127102001);
  params->todayCheckBoxActive = true;
  params->todayCheckBoxLabel = T(63215001);
  params->refreshTime = 300;
  for (int i = 1; i <= 3; ++i)
    params->cellParams.push_back(
        {PopupGallery::Picture("lobby/3.jpg"), "Winter Stage", "The cards of the winter stage are here."});
  Open("Popup_Update_Notice", params, heard);
}

void ShowExit(const Heard& heard) {
  auto params = std::make_shared<ExitPopup::Params>();
  params->title = T(120302001);
  params->message = T(120303001);
  params->btnOkText = T(120304001);
  params->btnCancelText = T(120304002);
  params->imagePath = PopupGallery::Picture("lobby/1.jpg");
  Open("Popup_Exit", params, heard);
}

void ShowHelp(const Heard& heard) {
  auto model = std::make_shared<PopupHelpData>();
  model->titleLocale = 31015009;
  model->description = {40404104};
  auto params = std::make_shared<HelpPopup::Params>();
  params->title = T(31015009);
  params->help = std::make_shared<PopupHelpControl::Data>(model);
  Open("Popup_Help", params, heard);
}

void ShowFullHelp(const Heard& heard) {
  auto params = std::make_shared<FullHelpPopup::Params>();
  params->btnOkIsImage = true;
  params->textures = {Resources::load<Texture>("dev/night")};
  Open("Popup_Full_Help", params, heard);
}

void ShowGuide(const Heard& heard) {
  OpenGuideTopics(5);
  auto params = std::make_shared<GuidePopup::Params>();
  params->title = T(31015009);
  params->topic = GuideControl::All().front();
  Open("Popup_Guide", params, heard);
}

void ShowLatency(const Heard& heard) {
  auto params = std::make_shared<BluetoothPopup::Params>();
  params->title = T(40404102);
  params->contentsText = T(40404104);
  params->btnOkText = T(40404106);
  params->btnCancelText = T(40404105);
  params->bluetoothTime = 0.35f;
  Open("Popup_BluetoothTiming", params, heard);
}

Shared<PopupParams> SignOutTexts(bool hasCancel) {
  auto params = std::make_shared<PopupParams>();
  params->title = T(10700140);
  params->messageList = {T(114004006), T(114004007)};
  params->btnOkText = T(114004008);
  if (hasCancel) params->btnCancelText = T(114004009);
  return params;
}

const PopupGallery gallery{[]() -> PopupGallery::Entries {
  PopupGallery::Entries all = {
      {"settings", ShowSettings, {"Popup_Setting", 181412002, {}, 21600000}},
      {"language", ShowLanguages, {"Popup_Language", 40802001, {40803001}, 40804001}},
      {"update notice", ShowUpdate, {"Popup_Update_Notice", 127102001, {}, ""}},
      {"exit", ShowExit, {"Popup_Exit", 120302001, {120303001}, 120304001, 120304002}},
      {"full help", ShowFullHelp, {"Popup_Full_Help", "", {}, ""}},
      {"guide", ShowGuide, {"Popup_Guide", 31015009, {}, ""}},
      {"latency", ShowLatency, {"Popup_BluetoothTiming", 40404102, {}, 40404106, 40404105}, "a question"},
      {"popup help", ShowHelp, {"Popup_Help", 31015009, {}, ""}},
      {"disconnect",
       [](Heard heard) { Open("Popup_2Text_2Btn", SignOutTexts(true), heard); },
       {"Popup_2Text_2Btn", 10700140, {114004006, 114004007}, 114004008, 114004009}},
  };
  for (std::string popup :
       {"Popup_QuarvSign_Out", "Popup_GoogleSign_Out", "Popup_FacebookSign_Out", "Popup_AppleSign_Out",
        "Popup_GoogleSignState_1Btn", "Popup_FacebookSignState_1Btn", "Popup_AppleSignState_1Btn"}) {
    static std::set<std::string> names;  // the looks only refer to them
    all.push_back({
        popup,
        [popup](Heard heard) { Open(popup, SignOutTexts(false), heard); },
        {*names.insert(popup).first, 10700140, {114004006, 114004007}, 114004008}
    });
  }
  return all;
}};

}  // namespace
