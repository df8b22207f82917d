#include "login/title/sequential_login_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/wait.h"
#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "foundation/task_manager.h"
#include "login/title/login_queue.h"
#include "login/title/screens/sequential_login_popup.h"
#include "net/time_control.h"

namespace {

std::function<void(bool)> completeCallback;

void Complete() {
  if (auto callback = std::exchange(completeCallback, nullptr)) callback(true);
}

void OpenWaitingPopup(int64_t waitMilliseconds) {
  auto params = std::make_shared<SequentialLoginPopup::Params>();
  if (auto texts = LocalePopupControl::Find(1000)) {
    params->title = texts->Title();
    params->message = texts->GetMessage(0);
  }
  params->waitTitleText = LocaleControl::GetString(114004501);
  params->minutesSTR = LocaleControl::GetString(114004502);
  params->secondsSTR = LocaleControl::GetString(114004503);
  params->backBtnLock = true;
  params->useBtnX = false;
  params->getCurrentTimeFunc = &TimeControl::CurrentTime;
  params->endTime = TimeControl::CurrentTime() + std::chrono::milliseconds(waitMilliseconds);
  params->onWaitEndEventListener = [] { SystemControl::ForcedRestart = false; };
  ViewControl::OpenPopup("Custom/Popup_Sequential_Login", params, ViewControl::Telling(&Complete),
                         [](Ref<Popup>) { SystemControl::ForcedRestart = true; });
}

Task WaitInQueue() {
  co_await nextFrame();
  auto place = LoginControl::SequentialLoginData();
  if (!place) co_return Complete();
  if (SequentialLoginAssist::Verdict() == QueueWait::Countdown) co_return OpenWaitingPopup(place->wait_milliseconds);

  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { Wait::Active(place->WaitSeconds(), true, done); });
  LoadingIndicator::Complete();
  Complete();
}

}  // namespace

QueueWait SequentialLoginAssist::Verdict() {
  auto& place = LoginControl::SequentialLoginData();
  return WaitFor(place ? place->WaitSeconds() : 0,
                 {LoginControl::sequentialLoginPopupSkipTime, LoginControl::sequentialLoginMaxWaitTime});
}

void SequentialLoginAssist::Open(std::function<void(bool)> callback) {
  completeCallback = std::move(callback);
  CoroutineTaskManager::AddTask(WaitInQueue());
}

void SequentialLoginAssist::Close() { completeCallback = nullptr; }
