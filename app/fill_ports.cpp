// What the folders before this one ask of it.
#include "app/background/video_control.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/choose_server_popup.h"
#include "app/popups/notices/network.h"
#include "app/scenes/scene_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "app/top_bar/top_view_control.h"
#include "app/viewdata/make_params.h"
#include "content/ports.h"
#include "data/ports.h"
#include "net/ports.h"
#include "ui/ports.h"

namespace {

// --- Popups

Popup::OnResultCallback Telling(NetPorts::Answer answer) { return ViewControl::TellingIsOk(std::move(answer)); }

// Most differ only in what they say beside the answer.
template <class... A, class Open>
auto Opens(const Open& open) {
  // A lists the parameters before the answer: Opens<int32_t>(f) takes a code and an answer and
  // calls f with the code and the wrapped answer, while Opens<>(f) takes the answer alone. The
  // lambda holds f by reference, so f has to live as long as the port; functions do, a temporary
  // wouldn't.
  return [&open](const A&... a, NetPorts::Answer answer) { open(a..., Telling(std::move(answer))); };
}

// Copies the five texts into new params; whatever else PopupParams has keeps its default.
Shared<PopupParams> ParamsOf(const NetPorts::PopupTexts& texts) {
  auto params = std::make_shared<PopupParams>();
  params->icon = texts.icon;
  params->title = texts.title;
  params->message = texts.message;
  params->btnOkText = texts.btnOkText;
  params->btnCancelText = texts.btnCancelText;
  return params;
}

void OpenForemostPopup(const NetPorts::PopupTexts& texts, NetPorts::Answer answer) {
  auto params = ParamsOf(texts);
  // Set here and not in ParamsOf, so that notices, which share that function, keep the default for
  // their back button.
  params->backBtnIsOk = true;
  ViewControl::OpenPopup(ViewControl::Exception2, params, Telling(std::move(answer)));
}

void FillPopups() {
  using namespace NetPorts;
  // The types in angle brackets have to fit the parameters that the port passes before its answer;
  // they can't be deduced from the function given.
  OpenNetworkFailedPopup = Opens<int32_t>(ViewControl::OpenNetworkFailedPopup);
  OpenNetworkIrreducibleFailedPopup = Opens<int32_t>(ViewControl::OpenNetworkIrreducibleFailedPopup);
  OpenHttpErrorPopup = Opens<std::string>(ViewControl::OpenHttpErrorPopup);
  OpenLoginRestriction = Opens<Handle>(ViewControl::OpenLoginRestriction);
  OpenDuplicateLoginPopup = Opens<>(ViewControl::OpenDuplicateLoginPopup);
  OpenAssetDataUpdatedPopup = Opens<>(ViewControl::OpenAssetDataUpdatedPopup);
  OpenServerMainternancePopup = Opens<>(ViewControl::OpenServerMainternancePopup);
  OpenNetworkNotConnectedPopup_OneBtn_Retry = Opens<>(ViewControl::OpenNetworkNotConnectedPopup_OneBtn_Retry);
  // From here on the lambdas hand the answer to ViewControl as it is, without Telling.
  NetPorts::OpenLocalePopup = [](int32_t code, Answer answer) {
    ViewControl::OpenLocalePopup(code, std::move(answer));
  };
  OpenClientUpdatedPopup = [] { ViewControl::OpenClientUpdatedPopup(); };
  OpenNoticePopup = [](const PopupTexts& texts, Answer answer) {
    ViewControl::OpenNoticePopup(ParamsOf(texts), std::move(answer));
  };
  // The port needs its namespace written out: the plain name would find the function above, which
  // hides the one that the using directive brings in.
  NetPorts::OpenForemostPopup = &::OpenForemostPopup;
  PermissionUpdatePopup = [](AndroidPermission permission, Answer answer) {
    ViewControl::PermissionUpdatePopup(permission, std::move(answer));
  };

  NetPorts::OpenSeverPopup = [](std::function<void(ChosenServer)> chosen) {
    ViewControl::OpenSeverPopup(std::move(chosen));
  };

  ContentPorts::PopupMessage = [](int32_t code) {
    auto popup = LocalePopupControl::Find(code);
    // A code without a popup gives an empty message instead of an error.
    return popup ? popup->GetMessage(0) : "";
  };
  ContentPorts::OpenLocalePopup = [](int32_t code, const std::string& message, Answer answer) {
    ViewControl::OpenLocalePopup(code, message, std::move(answer));
  };
}

// --- The rest

const bool isFilled = [] {
  // This lambda runs while the program's globals are initialised; its result serves only to bring
  // that about. The language sets no order between source files there, so no other file's global
  // initialiser may count on a port being filled.
  FillPopups();
  UIPorts::CompleteLoadingIndicator = &LoadingIndicator::Complete;

  NetPorts::ActiveLoading = &LoadingIndicator::Active;
  NetPorts::CompleteLoading = &LoadingIndicator::Complete;
  NetPorts::IsLoadingHeld = &LoadingIndicator::IsHeld;
  NetPorts::ActiveLoadingTwo = &LoadingIndicator::ActiveTwo;
  NetPorts::CompleteLoadingTwo = &LoadingIndicator::CompleteTwo;
  NetPorts::GetString = [](int32_t code) { return LocaleControl::GetString(code); };
  NetPorts::GetString_DeviceLanguage = &LocaleControl::GetString_DeviceLanguage;
  // Enums cross as plain int32_t, so the other side needs no type from here. Renumbering one
  // changes what that side receives.
  NetPorts::LanguageBuiltInType = [] { return int32_t(LocaleControl::LanguageBuiltInType()); };
  NetPorts::SceneId = [] { return int32_t(SceneControl::SceneId()); };
  NetPorts::AppSuspend = &SceneControl::AppSuspend;
  NetPorts::AppResume = &SceneControl::AppResume;
  NetPorts::SetEnableBackButton = [](bool isEnabled) { SceneControl::IsEnableBackButton = isEnabled; };
  NetPorts::Reset = &SystemControl::Reset;
  NetPorts::Quit = &SystemControl::Quit;

  DataPorts::RefreshHelpButton = [](bool isShown) {
    // The bar is looked up at each call, because it need not exist when the ports are filled.
    // Without one the request is dropped, not kept for later.
    if (auto bar = TopViewControl::Instance()) bar->RefreshHelpButton(isShown);
  };
  DataPorts::RecheckDeviceLanguage = &LocaleControl::RecheckDeviceLanguage;
  DataPorts::ToProfilePath = &ViewControl::ToProfilePath;
  DataPorts::ToEmblemPath = &ViewControl::ToEmblemPath;

  ContentPorts::ReplaceUri = [](int32_t type, const std::string& uri) {
    auto video = VideoControl::Instance();
    // False has two meanings here: there is no video control, or its table has no such key. The
    // type is used as the key of that table.
    return video && video->ReplaceUri(type, uri);
  };
  ContentPorts::SetDefaultURI = [] {
    // Without a video control nothing is remembered, so the default has to be set again once there
    // is one.
    if (auto video = VideoControl::Instance()) video->SetDefaultURI();
  };
  return true;
}();

}  // namespace
