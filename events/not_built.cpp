#include "app/texts/locale.h"
#include "content/managed.h"
#include "events/event_management_control.h"
#include "events/event_select_card_control.h"
#include "events/event_select_card_reward_item.h"
#include "events/mission_control.h"
#include "events/mission_navigator.h"
#include "events/star_pass_control.h"
#include "net/commands/attendance.h"
#include "net/commands/mission.h"
#include "net/response_code.h"

// What others ask of this folder before it is built. There is no pass. What the server offers to choose from is kept,
// so that whoever asks for a choice does it at the right time.

int16_t StarPassControl::DataInfo::CurrentStarPassTier() const { return 1; }
int16_t StarPassControl::DataInfo::AddTierPointLevel(int32_t) { return 1; }
void StarPassControl::GetStarPassState(std::function<void(int32_t)> done) { done(ResponseCode::NOT_STARPASS_PERIOD); }
Shared<StarPassControl::DataInfo> StarPassControl::DisplayData() { return nullptr; }
Shared<StarPassControl::DataInfo> StarPassControl::GetDisplayData(int32_t) { return nullptr; }
void StarPassControl::RefreshStarPassInfo(std::function<void(int32_t)> done, const Shared<DataInfo>&) { done(1000); }
void StarPassAssist::OpenPopup_StarPassPeriod(std::function<void()> closed) { closed(); }
bool StarPassControl::IsStarPassOpen() { return false; }
bool StarPassControl::IsTotalNewMark() { return false; }
bool StarPassControl::IsTotalNewMark(int32_t) { return false; }
void StarPassAssist::Open(std::function<void()> closed) { closed(); }
bool StarPassAssist::IsRefreshStarPassInfo() { return false; }
void StarPassAssist::GetStarPassState(std::function<void()> done) { done(); }
bool StarPassAssist::IsMissionChanged(DateTime) { return false; }
void StarPassAssist::GetMissionList() {}

void MissionControl::GetMissionList(std::function<void(int32_t)> done) {
  Mission::getMissionList(
      [done](const Handle& reply, const auto&) { done(reply->isSucceed() ? ResponseCode::OK : ResponseCode::EXCEPT); });
}
void EventMissionControl::GetEventMissionList(std::function<void(int32_t)> done) {
  Mission::getEventMissionList(
      [done](const Handle& reply, const auto&) { done(reply->isSucceed() ? ResponseCode::OK : ResponseCode::EXCEPT); });
}

DateTime MissionControl::GetDailyEndTime() { return DateLast; }
void MissionAssist::Open(std::function<void()> closed) { closed(); }
bool MissionAssist::IsNewMark() { return false; }
Shared<EventMissionControl::Special> EventMissionControl::GetSpecialEvent(int16_t) { return nullptr; }
bool EventMissionControl::IsNew(int16_t) { return false; }
bool EventMissionControl::IsAllCompleteRefresh() { return true; }
bool EventMissionControl::IsChanged() { return false; }

bool EventManagementControl::IsEvent() { return false; }
void EventManagementControl::UpdateDisplayList() {}
const std::vector<Shared<EventManagementData>>& EventManagementControl::DisplayList() {
  static const std::vector<Shared<EventManagementData>> none;
  return none;
}
Shared<EventManagementData> EventManagementControl::Find(int16_t) { return nullptr; }
bool EventManagementControl::IsRefreshSpecialTime() { return false; }
void EventManagementControl::RefreshSpecialEventAllClear() {}
const std::vector<EventManagementControl::SpecialEvent>& EventManagementControl::SpecialTime() {
  static const std::vector<SpecialEvent> none;
  return none;
}
void EventManagementAssist::Open(std::function<void()> done, bool) { done(); }

void MissionNavigator::Refresh(const Params&) {}
COMPONENT(MissionNavigator)

namespace {

struct {
  NetPorts::EventCards cards;
  bool isOfMessage = false;
} choice;

const bool isFilled = [] {
  NetPorts::SetEventCardInfo = &EventSelectCardControl::SetEventCardInfo;
  NetPorts::SetEventCardMessage = &EventSelectCardControl::SetMessage;
  return true;
}();

}  // namespace

void EventSelectCardControl::SetEventCardInfo(NetPorts::EventCards cards) { choice.cards = std::move(cards); }
const NetPorts::TextLists& EventSelectCardControl::CurrentTheme() { return choice.cards.themes; }
const NetPorts::TextLists& EventSelectCardControl::CurrentGroup() { return choice.cards.groups; }
const std::vector<int32_t>& EventSelectCardControl::CardGrade() { return choice.cards.grades; }
int32_t EventSelectCardControl::RewardCurrentIndex() { return choice.cards.grades.empty() ? -1 : 0; }
void EventSelectCardControl::ClearInfo() { choice = {}; }
void EventSelectCardControl::SetMessage(bool state, int64_t, bool) { choice.isOfMessage = state; }
bool EventSelectCardControl::MessageState() { return choice.isOfMessage; }
std::string EventSelectCardControl::Data::Name() const { return LocaleControl::GetString(model->name); }
std::string EventSelectCardControl::Data::Description() const {
  return model->description ? LocaleControl::GetString(*model->description) : "";
}
Shared<EventSelectCardControl::Data> EventSelectCardControl::Find(int32_t code) {
  if (!Storage<int32_t, EventSelectCardData>::IsOpened()) return nullptr;
  auto row = Storage<int32_t, EventSelectCardData>::Find(code);
  return row ? std::make_shared<Data>(Data{row}) : nullptr;
}

void EventSelectCardRewardItem::Refresh(const Shared<DownloadPath>& path, const std::string& desc) {
  WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
  if (text) text->text = desc;
}
COMPONENT(EventSelectCardRewardItem)
