#include "net/ports.h"

#include "foundation/log.h"
#include "foundation/task_manager.h"

namespace NetPorts {

namespace {

// A popup that nobody shows: said in the log, and closed in the next frame, so that no flow hangs.
template <class... A>
void MakeUnshown(PlainPort<void(A..., Answer)>& popup, std::string_view name) {
  popup.Otherwise([name](A..., Answer answer) {
    DebugX::LogWarning("{0}: nobody shows this popup", name);
    if (answer) App::runOnMain([answer] { answer(false); });
  });
}

Task Load(std::string url, std::function<void(LoadedText)> done) {
  auto request = WebRequest::send({.url = url, .timeout = 20});
  co_await finished(request);
  done({request->failure() == WebRequest::None, request->body(), request->error()});
}

const bool haveAnswers = [] {
  MakeUnshown<int32_t>(OpenNetworkFailedPopup, "OpenNetworkFailedPopup");
  MakeUnshown<int32_t>(OpenNetworkIrreducibleFailedPopup, "OpenNetworkIrreducibleFailedPopup");
  MakeUnshown<std::string>(OpenHttpErrorPopup, "OpenHttpErrorPopup");
  MakeUnshown<Handle>(OpenLoginRestriction, "OpenLoginRestriction");
  MakeUnshown<>(OpenDuplicateLoginPopup, "OpenDuplicateLoginPopup");
  MakeUnshown<>(OpenAssetDataUpdatedPopup, "OpenAssetDataUpdatedPopup");
  MakeUnshown<>(OpenServerMainternancePopup, "OpenServerMainternancePopup");
  MakeUnshown<>(OpenNetworkNotConnectedPopup_OneBtn_Retry, "OpenNetworkNotConnectedPopup_OneBtn_Retry");
  MakeUnshown<int32_t>(OpenLocalePopup, "OpenLocalePopup");
  MakeUnshown<PopupTexts>(OpenNoticePopup, "OpenNoticePopup");
  MakeUnshown<PopupTexts>(OpenForemostPopup, "OpenForemostPopup");
  MakeUnshown<AndroidPermission>(PermissionUpdatePopup, "PermissionUpdatePopup");
  OpenClientUpdatedPopup.Otherwise([] { DebugX::LogWarning("OpenClientUpdatedPopup: nobody shows this popup"); });

  LanguageBuiltInType.Otherwise([] { return 1; });
  Reset.Otherwise([] { DebugX::LogWarning("Reset: nobody restarts the game"); });
  Quit.Otherwise([] { App::quit(); });
  LoadText.Otherwise([](const std::string& url, std::function<void(LoadedText)> done) {
    CoroutineTaskManager::AddTask(Load(url, std::move(done)));
  });

  IsPermissionGranted.Otherwise([](AndroidPermission) { return true; });
  RequestPermission.Otherwise([](AndroidPermission, const std::function<void(PermissionAnswer)>& answer) {
    answer(PermissionAnswer::Granted);
  });
  ShowWebview.Otherwise([](const std::string&, const std::function<void()>& onHide) {
    DebugX::LogWarning("ShowWebview: nobody shows pages");
    if (onHide) App::runOnMain(onHide);
  });
  CopyStringManaged.Otherwise(&KeyFromFile);

  UpdateAccessToken.Otherwise([](const std::function<void(int32_t)>& done) { done(-1000); });  // nobody is signed in
  UserObjectID.Otherwise([] { return int64_t(-1); });
  return true;
}();

}  // namespace

}  // namespace NetPorts
