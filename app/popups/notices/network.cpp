#include "app/popups/notices/network.h"

#include "app/overlays/loading_indicator.h"
#include "app/scenes/scene_control.h"
#include "app/system_control.h"
#include "foundation/log.h"

namespace ViewControl {

// icon, title, message, OK, Cancel
const Question OpenNetworkNotConnectedPopup{
    {122001001, 122002001, 122003001, 122004001, 122004002},
    Exception2
};
const Question OpenNetworkNotConnectedPopup_OneBtn_Retry{
    {122001001, 122002001, 122003001, 122004001},
    Exception1
};
const Question OpenNetworkNotConnectedIrreduciblePopup{
    {122001001, 122002001, 122003001, 122004002},
    Exception1
};
const Question OpenNetworkNotConnectedPopup_OneBtn_OK{
    {122001001, 122001002, 122001003, 122104001},
    Exception1
};
const Question OpenServerMainternancePopup{
    {122101001, 122102001, 122103001, 122104001},
    Exception1
};
const Question OpenDuplicateLoginPopup{
    {120601001, 120602001, 120603001, 120604001},
    Exception1, true
};
const Question OpenDownloadFailedPopup{
    {121701001, 121702001, 121703001, 121704001},
    Exception1
};
const Question OpenDownloadByDataWarningPopup_WithSetupWifi{
    {121601001, 114004103, 121603002, 121604001, 121604003},
    Exception2
};

const Failure OpenNetworkFailedPopup{
    {{121801001, 121802001, 121303001, 121304001, 121304004}, Exception2, true},
    true
};
const Failure OpenNetworkIrreducibleFailedPopup{
    {{121801001, 121802001, 121303002, 121304001}, Exception1, true}
};
const Failure OpenClientStorageErrorPopup{
    {{121901001, 121902001, 121903001, 121904001}, Exception1}
};
const FailureNotice OpenGetDataFailedPopup{
    {126101001, 126102001, 126103001, 126104001}
};
const FailureNotice OpenLoginSessionExpiredPopup{
    {126121001, 126122001, 126123001, 126124001}
};

namespace {

std::string StatusLine(const std::string& status) { return fmt::format("(HTTP STATUS:{})", status); }

void GoToUpdateAndQuit() {
  if (auto address = LocaleControl::GetString_BuiltIn(202); !address.empty()) App::openUrl(address);
  SystemControl::Quit();
}

Ref<Popup> OpenAdvertisement(int32_t code, const std::string& reason, Popup::OnResultCallback result) {
  return OpenDescribed(code, Exception1, std::move(result),
                       [&](auto& params, auto&) { params.messageList = {std::exchange(params.message, ""), reason}; });
}

int32_t PermissionMessage(NetPorts::AndroidPermission permission) {
  using enum NetPorts::AndroidPermission;
  switch (permission) {
    case READ_PHONE_STATE:
      return 120803004;
    case WRITE_EXTERNAL_STORAGE:
      return 120803005;
    case READ_MEDIA_IMAGES:
    case READ_MEDIA_VIDEO:
      return 120803014;
    case READ_MEDIA_AUDIO:
      return 120803015;
    default:
      return 0;
  }
}

}  // namespace

Ref<Popup> OpenHttpErrorPopup(const std::string& status, Popup::OnResultCallback result) {
  static constexpr Failure popup{
      {{121801001, 121802001, 121303001, 121304001, 121304004}, Exception2, true}
  };
  return popup.WithDetail(StatusLine(status), std::move(result));
}

Ref<Popup> OpenHttpIrreducibleErrorPopup(const std::string& status, Popup::OnResultCallback result) {
  static constexpr Failure popup{
      {{121801001, 121802001, 121303002, 121304001}, Exception1}
  };
  return popup.WithDetail(StatusLine(status), std::move(result));
}

Ref<Popup> OpenAssetDataUpdatedPopup(Popup::OnResultCallback result) {
  LoadingIndicator::Complete();
  HideTopViewAndLobbyButton();
  return Question{
      {121501001, 121502001, 121503001, 121504001},
      Exception1
  }(std::move(result));
}

Ref<Popup> OpenClientUpdatedPopup() {
  return Question{
      {123101001, 123102001, 123103001, 123104001},
      Exception1, true
  }(Telling(GoToUpdateAndQuit));
}

Ref<Popup> OpenTryLoginTooMuchTime() {
  LoadingIndicator::Complete();
  return OpenDescribed(1001, Notice1, Telling(SystemControl::Quit), [](auto& params, auto&) {
    params.icon.clear();
    params.foremost = params.backBtnIsOk = true;
  });
}

Ref<Popup> OpenLoginRestriction(const Handle& reply, Popup::OnResultCallback result) {
  DebugX::Log("ViewControl - OpenLoginRestriction");
  LoadingIndicator::Complete();
  auto* text = reply->result().as<std::string>();
  auto until = text ? *text : reply->result().text();
  until.resize(std::min(until.find('.'), until.size()));  // without the fractions of its last second

  auto params = Texts{120601001, 40104023, reply->code() == -3011 ? 40104021 : 40104022, 40104024}.Params();
  params->message = Text::Format(params->message, until);
  return OpenPopup(Exception1, params, std::move(result));
}

Ref<Popup> OpenNeedPolicyCheckAgreePopup(Done done) {
  SceneControl::IsEnableBackButton = true;
  return Notice{
      {120803006, 120803007, 120803008, 120803009}
  }([done = std::move(done)] {
    if (done) done();
    SceneControl::IsEnableBackButton = false;
  });
}

Ref<Popup> OpenAdFailedToLoadPopup(const std::string& reason, Popup::OnResultCallback result) {
  return OpenAdvertisement(18, reason, std::move(result));
}

Ref<Popup> OpenAdLoadingPopup(const std::string& reason, Popup::OnResultCallback result) {
  return OpenAdvertisement(2600, reason, std::move(result));
}

Ref<Popup> PermissionUpdatePopup(NetPorts::AndroidPermission permission, Answer answer) {
  int32_t message = PermissionMessage(permission);
  if (!message) return nullptr;
  LoadingIndicator::Complete();
  auto params = std::make_shared<PopupParams>();  // the player may not have chosen a language yet
  params->icon = LocaleControl::GetString_DeviceLanguage(120803000);
  params->title = LocaleControl::GetString_DeviceLanguage(120803001);
  params->message = LocaleControl::GetString_DeviceLanguage(message);
  params->btnOkText = LocaleControl::GetString_DeviceLanguage(120803003);
  params->foremost = params->backBtnIsOk = true;
  return OpenNoticePopup(params, std::move(answer));
}

}  // namespace ViewControl
