#include "events/missions/event_item.h"

#include "content/managed.h"
#include "foundation/format.h"
#include "net/time_control.h"

COMPONENT(MissionEventItem)

std::string RemainedText(std::string_view format, TimeSpan remaining) {
  auto seconds = std::chrono::floor<std::chrono::seconds>(remaining).count();
  constexpr int64_t day = 24 * 60 * 60;
  auto rest = fmt::format("{:02}:{:02}:{:02}", seconds % day / 3600, seconds / 60 % 60, seconds % 60);
  return Text::Format(format, seconds / day, rest);
}

void MissionEventItem::Refresh(const Param& param) {
  param_ = param;
  lastTime_ = TimeControl::CurrentTime();
  shownSeconds_ = -1;
  WWWManaged::SetCdnTexture(bannerImage, param.bannerPath, nullptr, {}, false);
  remainedText->text = param.unlimitedTimeTxt;
  endText->text = param.isEndTimeOff ? "" : TimeControl::EndTimeFormat(param.endTime);
  OnRefreshNewMark(param.isNew);
}

void MissionEventItem::OnRefreshNewMark(bool isNew) {
  if (newIcon) newIcon->setActive(isNew);
}

void MissionEventItem::Tell(EVENT event) {
  if (auto callback = param_.callback) callback(event, param_.code);  // it may fill the row anew
}

void MissionEventItem::eachFrame() {
  if (param_.code == 0 || param_.isEndTimeOff) return;
  auto now = TimeControl::CurrentTime();
  auto remaining = param_.endTime - now;
  if (remaining < TimeSpan::zero() || now.Date() != lastTime_.Date()) return Tell(EVENT::Refresh);
  auto seconds = std::chrono::floor<std::chrono::seconds>(remaining).count();
  if (std::exchange(shownSeconds_, seconds) != seconds)
    remainedText->text = RemainedText(param_.remainedFormat, remaining);
}
