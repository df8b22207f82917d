#include "login/title/screens/sequential_login_popup.h"

#include "app/system_control.h"
#include "login/title/rules/queue_wait.h"

COMPONENT(SequentialLoginPopup)

static Layouts::For<SequentialLoginPopup> popup{"Prefabs/Popup/Custom/Popup_Sequential_Login"};

void SequentialLoginPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  waitTitle->text = params->waitTitleText;
  engine::stop(countDown_);  // of whom it was shown to before
  countDown_ = startTask(CountDown(params));
}

Task SequentialLoginPopup::CountDown(Shared<Params> params) {
  for (;; co_await endOfFrame()) {
    auto now = params->getCurrentTimeFunc();
    if (now < params->endTime) {
      remainingTime->text = RemainingTimeText(params->endTime - now, params->minutesSTR, params->secondsSTR);
    } else if (!SystemControl::IsPaused()) {
      params->onWaitEndEventListener();
      co_return Close();
    }
  }
}
