#include "store/points/point_reward_control.h"

#include "data/ports.h"
#include "store/products/product_table.h"
#include "store/products/store_menu_control.h"
#include "ui/engine_extension.h"

namespace {

using Data = PointRewardControl::Data;
using List = PointRewardControl::List;

ProductTable<int16_t, PointRewardData, Data> table;

struct {
  List ofMenu;

  std::map<int16_t, int32_t> points;
  NetPorts::TextLists themes;
  std::vector<int32_t> grades;

  struct {
    Shared<Data> reward;
    int32_t themeIndex = -1;
    PaymentCategory category = PaymentCategory::NONE;
  } claim;
  struct {
    bool isOne = false;
    int64_t id = -1;
    bool isLimited = false;
  } message;
} state;

ContentControl control{"PointRewardControl", &PointRewardControl::Open, &PointRewardControl::Close};
const bool isFilled = [] {
  NetPorts::SetPointRewardInfo = &PointRewardControl::SetPointRewardInfo;
  NetPorts::SetPointRewardState = &PointRewardControl::SetPointRewardState;
  NetPorts::SetPointRewardMessage = &PointRewardControl::SetPointRewardMessage;
  return true;
}();

bool IsOnMenu(const Data& reward, int16_t menu) {
  auto page = StoreMenuControl::Find(menu);
  return page && page->PointRewardIDList && reward.Code() > 0 &&
         std::ranges::count(*page->PointRewardIDList, reward.Code()) > 0;
}

}  // namespace

PointRewardControl::Data::Data(Shared<::PointRewardData> row)
    : model(std::move(row)), PointColor(EngineExtension::ToColor32(model->pointColor)) {}

// Without a start it is always there. Otherwise the end counts too: without one it is long ago.
bool PointRewardControl::Data::IsDisplayed(DateTime now) const {
  return StartAt() < 1 || (TimeExtension::MsToDateTime(StartAt()) < now && now < TimeExtension::MsToDateTime(EndAt()));
}

void PointRewardControl::Open() {
  Close();
  table.Open();
}
void PointRewardControl::Close() { table.Close(), state = {}; }
Shared<Data> PointRewardControl::Find(int16_t code) { return table.Find(code); }

void PointRewardControl::UpdateDisplayList() { table.UpdateDisplayList(); }
bool PointRewardControl::IsUpdateDisplayList() { return table.IsUpdateDisplayList(); }
const List& PointRewardControl::DisplayList() { return table.DisplayList(); }
bool PointRewardControl::CheckDataCode(int16_t code) {
  return std::ranges::any_of(DisplayList(), [code](auto& reward) { return reward->Code() == code; });
}

void PointRewardControl::UpdateDisplayList(int16_t menu) {
  state.ofMenu.clear();
  for (auto& reward : DisplayList())
    if (IsOnMenu(*reward, menu)) state.ofMenu.push_back(reward);
}
const List& PointRewardControl::DisplayList_CurrentMenu() { return state.ofMenu; }
Shared<Data> PointRewardControl::FindDisplayCode(int16_t code, int16_t menu) {
  for (auto& reward : DisplayList())
    if (reward->Code() == code && IsOnMenu(*reward, menu)) return reward;
  return nullptr;
}
Shared<Data> PointRewardControl::FindDisplayIndex(int32_t index) {
  return size_t(index) < state.ofMenu.size() ? state.ofMenu[size_t(index)] : nullptr;
}

void PointRewardControl::SetPointRewardInfo(std::map<int16_t, int32_t> points, NetPorts::TextLists themes,
                                            std::vector<int32_t> grades) {
  state.points = std::move(points);
  state.themes = std::move(themes);
  state.grades = std::move(grades);
}
const std::map<int16_t, int32_t>& PointRewardControl::CurrentPoint() { return state.points; }
const NetPorts::TextLists& PointRewardControl::CurrentTheme() { return state.themes; }
const std::vector<int32_t>& PointRewardControl::CardGrade() { return state.grades; }
void PointRewardControl::ClearInfo() {
  SetPointRewardInfo({}, {}, {});
  state.message.isOne = false;
}

void PointRewardControl::SetPointRewardState(bool, int32_t index, int32_t themeIndex, PaymentCategory category, bool) {
  auto& shown = DisplayList();
  state.claim = {size_t(index) < shown.size() ? shown[size_t(index)] : nullptr, themeIndex, category};
}
int32_t PointRewardControl::rewardIndex() {  // it moves when another one ends
  auto found = std::ranges::find(DisplayList(), state.claim.reward);
  return found == DisplayList().end() ? -1 : int32_t(found - DisplayList().begin());
}
int32_t PointRewardControl::rewardThemeIndex() { return state.claim.themeIndex; }
PaymentCategory PointRewardControl::rewardCategory() { return state.claim.category; }

void PointRewardControl::SetPointRewardMessage(bool isMessage, int64_t messageID, bool isLimited) {
  state.message = {isMessage, messageID, isLimited};
}
bool PointRewardControl::MessageState() { return state.message.isOne; }
int64_t PointRewardControl::MessageID() { return state.message.id; }
bool PointRewardControl::MessageLimited() { return state.message.isLimited; }
