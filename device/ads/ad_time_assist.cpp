#include "app/popups/popup.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "net/time_control.h"

namespace {

constexpr int32_t comesAgain = 150;               // the popup's texts
constexpr auto margin = std::chrono::seconds(3);  // the button is back a little early

DateTime Soon() { return TimeControl::CurrentTime() + margin; }

bool IsFree(ADType type) { return ADControl::IsAdEnable[size_t(type)] = Soon() >= ADControl::RemainingTime(type); }

std::string Remaining(TimeSpan span) {
  using namespace std::chrono;
  auto parts = hh_mm_ss(span);
  return Text::Format(LocaleControl::GetString(comesAgain, LocaleType::Message, 1), parts.hours().count(),
                      parts.minutes().count(), parts.seconds().count());
}

Task CountDown(Ref<Popup> popup, ADType type) {
  while (popup && popup->IsOpened() && !IsFree(type)) {
    auto span = ADControl::RemainingTime(type) - Soon();
    if (span <= std::chrono::seconds(-1)) break;
    popup->SetMessageString(1, Remaining(span));
    co_await endOfFrame();
  }
  if (popup) popup->Close();
}

}  // namespace

void AdTimeAssist::Open(ADType type, std::function<void()> callback) {
  auto params = ViewControl::MakeSimplePopupParam(comesAgain);
  params->messageList = {std::exchange(params->message, ""), ""};  // the second line counts down
  bool countsDown = size_t(type) < ADControl::AD_MAX;
  if (!countsDown) DebugX::LogError("The place {0} has no countdown", int32_t(type));
  ViewControl::OpenPopup("Custom/Popup_AdTime", params, ViewControl::Telling(std::move(callback)),
                         [type, countsDown](Ref<Popup> popup) {
                           if (countsDown) CoroutineTaskManager::AddTask(CountDown(popup, type));
                         });
}
