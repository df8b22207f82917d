#include "events/pass/pass_mission_control.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "data/ports.h"
#include "events/missions/mission_types.h"

namespace {

std::vector<Shared<PassMissionControl::Data>> missions;  // in the table's order

const ContentControl control{"PassMissionControl", &PassMissionControl::Open, &PassMissionControl::Close};

}  // namespace

void PassMissionControl::Open() {
  Close();
  for (auto row : Storage<int16_t, PassMissionData>::Values())
    missions.push_back(std::make_shared<Data>(Data{row, MissionDetailControl::GetData(row->conditionCode)}));
}
void PassMissionControl::Close() { missions.clear(); }

Shared<PassMissionControl::Data> PassMissionControl::GetData(int16_t code) {
  auto found = std::ranges::find(missions, code, [](auto& mission) { return mission->Code(); });
  return found == missions.end() ? nullptr : *found;
}

PassMissionControl::Tabs PassMissionControl::RefreshDisplayList(int32_t pass, const std::vector<MissionInfo>& infos,
                                                                int weekday) {
  Tabs tabs;
  for (auto& mission : missions)
    if (mission->StarPassID() == pass) tabs[mission->WeeklymissionType()];
  for (auto& info : infos) {
    auto mission = info.starPassID == pass ? GetData(info.code) : nullptr;
    if (!mission) continue;
    bool isListed = mission->WeeklymissionType() != 0 || mission->DailyMissionType() == int16_t(weekday);
    if (isListed) tabs[mission->WeeklymissionType()].push_back({info});
  }
  return tabs;
}

std::string PassMissionControl::Data::Name() const { return LocaleControl::GetString(model->titleLocale); }
std::string PassMissionControl::Data::Description() const { return LocaleControl::GetString(model->descLocale); }
std::string PassMissionControl::Data::ItemName() const { return LocaleControl::GetString(model->itemName); }
Shared<DownloadPath> PassMissionControl::Data::ItemIcon() const {
  return ExtraResourceControl::FindPath(model->itemIcon);
}

int32_t PassMissionControl::MissionInfoData::OrderIndex() const {
  auto data = GetData();
  constexpr int32_t last = 1000;
  return (data ? data->OrderIndex() : 0) + (info.status == int32_t(MISSION_RESULT_TPYE::Complete) ? last : 0);
}
