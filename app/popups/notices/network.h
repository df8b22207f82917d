#pragma once
#include "app/popups/notices/notice.h"
#include "net/ports.h"

// When the network, the game server, a download or the sign-in fails.
namespace ViewControl {

extern const Question OpenNetworkNotConnectedPopup;  // OK tries again
extern const Question OpenNetworkNotConnectedPopup_OneBtn_Retry;
extern const Question OpenNetworkNotConnectedPopup_OneBtn_OK;
extern const Question OpenNetworkNotConnectedIrreduciblePopup;
extern const Question OpenServerMainternancePopup, OpenDuplicateLoginPopup;
extern const Question OpenDownloadFailedPopup;
extern const Question OpenDownloadByDataWarningPopup_WithSetupWifi;  // before mobile data is used

extern const Failure OpenNetworkFailedPopup;  // OK tries again
extern const Failure OpenNetworkIrreducibleFailedPopup, OpenClientStorageErrorPopup;
extern const FailureNotice OpenGetDataFailedPopup, OpenLoginSessionExpiredPopup;
Ref<Popup> OpenHttpErrorPopup(const std::string& status, Popup::OnResultCallback = {});  // OK tries again
Ref<Popup> OpenHttpIrreducibleErrorPopup(const std::string& status, Popup::OnResultCallback = {});

Ref<Popup> OpenAssetDataUpdatedPopup(Popup::OnResultCallback = {});
Ref<Popup> OpenClientUpdatedPopup();   // shows where the new one is, and quits
Ref<Popup> OpenTryLoginTooMuchTime();  // quits
Ref<Popup> OpenLoginRestriction(const Handle& reply, Popup::OnResultCallback = {});
Ref<Popup> OpenNeedPolicyCheckAgreePopup(Done = {});
Ref<Popup> OpenAdFailedToLoadPopup(const std::string& reason, Popup::OnResultCallback = {});
Ref<Popup> OpenAdLoadingPopup(const std::string& reason, Popup::OnResultCallback = {});
Ref<Popup> PermissionUpdatePopup(NetPorts::AndroidPermission, Answer = {});  // before the device asks for it

}  // namespace ViewControl
