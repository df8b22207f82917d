/*
 * Shows a countdown to an end time. OnBuild decides whether there is a clock and draws it once;
 * after that each frame calls Tick, until the time is over.
 */
#include "store/screens/remain_time_popup.h"

#include "foundation/format.h"
#include "net/time_control.h"

using namespace std::chrono_literals;

COMPONENT(RemainTimePopup)
static Layouts::For<RemainTimePopup> popup{"Prefabs/Popup/System/Popup_RemainTime_Notice_1Btn"};

void RemainTimePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Param>();
  timeActive_ = params && TimeControl::CurrentTime() < params->EndTime;
  timeBase->setActive(timeActive_);
  if (!timeActive_) return;
  remainTimeTitle->text = params->remainTimeTitle;
  // Lets the first Tick draw at once, also when the popup is built again within the same second.
  shownSecond_ = -1;
  Tick();
}

void RemainTimePopup::eachFrame() {
  if (timeActive_) Tick();
}

void RemainTimePopup::Tick() {
  auto params = GetParam<Param>();
  auto now = TimeControl::CurrentTime();
  auto left = params ? params->EndTime - now : TimeSpan(-1);
  timeActive_ = left >= TimeSpan::zero();
  int64_t second = now.ticks / TimeSpan(1s).count();
  // Many frames fall into one second, but the text is written once for each.
  if (!timeActive_ || second <= shownSecond_) return;
  shownSecond_ = second;
  auto& format = params->timeFormat;
  // Hours aren't wrapped at a day: 93784 seconds left give 26, 3 and 4.
  remainTime->text =
      Text::Format(format.empty() ? "{0:00}:{1:00}:{2:00}" : format, left / 1h, left / 1min % 60, left / 1s % 60);
}
