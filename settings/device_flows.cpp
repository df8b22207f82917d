#include <sys/utsname.h>

#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "device/audio/bgm_player.h"
#include "device/push/push_service_control.h"
#include "lobby/news/news_control.h"
#include "login/account/clear_data_assist.h"
#include "net/key_vault.h"
#include "net/response_code.h"
#include "settings/bluetooth_assist.h"
#include "settings/guide_assist.h"
#include "settings/rules/support_mail.h"
#include "settings/screens/language_popup.h"
#include "settings/setting_flows.h"
#include "settings/step_aside.h"
#include "stage/game_control.h"
#include "wallet/user_control.h"
#include "wallet/user_profile.h"

namespace {

SupportMail Facts() {
  utsname system{};
  uname(&system);
  return {.system = fmt::format("{} {}", system.sysname, system.release),
          .device = system.machine,
          .language = LanguageInEnglish(App::language()),
          .version = App::version(),
          .nickname = UserControl::Nickname(),
          .playerID = UserControl::ObjectID()};
}

// All that was shown in the language before is shown anew.
void UseLanguage(Language language, const SettingFlows::Page& page) {
  LocaleControl::SetLanguageCode(language);
  PushServiceControl::SendPushToken(true);
  NewsControl::LastTime = NewsControl::LastTime - std::chrono::hours(24);
  SceneControl::OpenScene(SceneControl::SceneId(), [page] {
    SettingFlows::Complete(true);
    if (page) page->Close();
  });
}

}  // namespace

Task SettingFlows::SetLanguage(Page page) {
  auto params = std::make_shared<LanguagePopup::Params>();
  params->icon = T(40801001);
  params->title = T(40802001);
  params->message = T(40803001);
  params->btnOkText = T(40804001);
  params->language = LocaleControl::LanguageCode();
  page->Hide();
  auto chosen = co_await answered<std::optional<Language>>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Language", params, [done](Ref<Popup> popup, const PopupResult& result) {
      auto choice = popup ? popup.as<LanguagePopup>()->Chosen() : std::nullopt;
      done(result.isOk ? choice : std::nullopt);
    });
  });
  if (!chosen || *chosen == LocaleControl::LanguageCode()) co_return page->Show();

  LoadingIndicator::Active();
  auto result = co_await answered<int32_t>([&](auto done) { UserControl::ChangeLanguage(*chosen, done); });
  if (result == ResponseCode::OK) co_return UseLanguage(*chosen, page);
  LoadingIndicator::Complete();
  page->Show();
}

Task SettingFlows::SwitchBluetoothOn(Page page) {
  constexpr int32_t soundIsLate = 61;
  page->Hide();
  bool setsDelay = co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(soundIsLate, done); });
  GameControl::SetIsBluetooth(true);
  if (setsDelay) co_await SetBluetoothDelay(page);
  page->Show();
}

Task SettingFlows::SetBluetoothDelay(Page page) {
  page->Hide();
  BgmPlayer::SetVolume(0);
  co_await answered<>([](auto done) {
    BluetoothAssist::Open([done](bool) {
      BgmPlayer::SetVolume(BgmPlayer::BgmSound_volume);  // also when the page has gone meanwhile
      done();
    });
  });
  page->Show();
}

Task SettingFlows::ClearData(Page page) {
  page->Hide();
  bool isCleared = co_await answered<bool>([](auto done) { ClearDataAssist::Open(done); });
  if (isCleared) {
    auto params = std::make_shared<PopupParams>();
    params->icon = T(21700024);
    params->title = T(21700025);
    params->message = T(21700028);
    params->btnOkText = T(21700029);
    co_await answered<bool>([&](auto done) { ViewControl::OpenNoticePopup(params, done); });
  }
  page->Show();
}

void SettingFlows::MeasureTouches(Page page) {
  constexpr double darkening = 0.5;
  Fade::Out(
      {0, 0, 0, 1}, darkening,
      [page] {
        GameControl::PlayMode = GameControl::PLAYMODE_TYPE::AutoSync;
        Complete(true);
        if (page) page->Close();
        SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
      },
      Fade::OverPopups);
}

void SettingFlows::WriteToSupport() {
  App::openUrl(MailLink(KeyVault::SupportEmailAddressInfo().eMail, T(200110100), T(200110101), Facts()));
}

void SettingFlows::ShowTerms(Page page) {
  constexpr double delay = 0.5;
  UriExecuteControl::OpenUrlSafe(KeyVault::ETCInfo().GetTermsUrl(), false, delay, {}, StepAside(page));
}

void SettingFlows::ShowGuide(Page page) {
  page->Hide();
  GuideAssist::Open(GuideAssist::GuideType::GeneralSetting, [page](bool isOk) {
    if (!isOk && page) page->Show();
  });
}
