/*
 * Puts the question whether to quit into the port through which other code opens it. When a banner
 * picture is found for the language, the picture is preloaded under the loading indicator and the
 * custom popup opens; otherwise the plain two-button notice opens at once. Both popups answer
 * through the same function. A touch on the banner opens the configured link after a short wait.
 */
#include "app/overlays/loading_indicator.h"
#include "app/overlays/wait.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/preload.h"
#include "data/config.h"
#include "device/audio/voice_control.h"
#include "settings/screens/exit_popup.h"
#include "settings/step_aside.h"

// Asks whether to quit the game, with a banner when there is one for the player's language. Nobody is told: a game that
// goes on goes on as it was.
namespace {

void Answer(bool isOk) {
  if (isOk) SystemControl::Quit();
}

void OpenLink(const Ref<ExitPopup>& popup) {
  auto link = ConfigControl::GetSafe("", GameConfig::VIMBREL_TWITTER);
  // An empty link ends it before the loading indicator and the wait begin, so neither has to be
  // undone.
  if (link.empty()) return;
  LoadingIndicator::Active();
  Wait::Active(0.5, true, [link, popup] {
    LoadingIndicator::Complete();
    UriExecuteControl::OpenUrlSafe(link, true, 0, {}, StepAside(popup));
  });
}

void OnLoaded(const Ref<Popup>& popup) {
  auto question = popup.as<ExitPopup>();
  question->BannerTouched = [question] { OpenLink(question); };
  if (VoiceControl::IsVoiceUse(VoiceType::Game_Exit)) VoiceControl::PlayVoice(VoiceType::Game_Exit);
}

void AskToExit(const std::function<void()>&) {
  auto params = std::make_shared<ExitPopup::Params>();
  params->icon = LocaleControl::GetString(120301001);
  params->title = LocaleControl::GetString(120302001);
  params->message = LocaleControl::GetString(120303001);
  params->btnOkText = LocaleControl::GetString(120304001);
  params->btnCancelText = LocaleControl::GetString(120304002);

  bool isKorean = LocaleControl::LanguageCode() == Language::koKR;
  params->imagePath = ExtraResourceControl::FindPath(isKorean ? ExtraResourceCodes::EXIT_BANNER_IMAGE_KR
                                                              : ExtraResourceCodes::EXIT_BANNER_IMAGE_US);
  if (!params->imagePath) {
    // OnLoaded isn't handed over here, so the plain notice gets neither the banner's link nor the
    // voice line.
    ViewControl::OpenPopup("System/Popup_Notice_2Btn", params, ViewControl::TellingIsOk(&Answer));
    return;
  }
  LoadingIndicator::Active();
  AssetControl::PreloadTexture({params->imagePath}, [params] {
    LoadingIndicator::Complete();
    ViewControl::OpenPopup("Custom/Popup_Exit", params, ViewControl::TellingIsOk(&Answer), &OnLoaded);
  });
}

// The comma expression fills the port while this file's statics are initialised, then yields true;
// the constant exists for that effect alone.
const bool isFilled = [] { return Ports::ExitAssist_Open = &AskToExit, true; }();

}  // namespace
