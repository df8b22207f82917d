/*
 * Wraps the table rows of event missions with their detail data and background path, and finds
 * them by code or by group. The list is filled in Open and emptied in Close, which ContentControl
 * receives at static initialisation. Texts are looked up at each call and not stored.
 */
#include "events/missions/event_mission_data_control.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "events/hub/event_management_control.h"

namespace {

std::vector<Shared<EventMissionDataControl::Data>> missions;  // in the table's order

const ContentControl control{"EventMissionDataControl", &EventMissionDataControl::Open,
                             &EventMissionDataControl::Close};

// A missing code is looked up as text 0; Desc checks for that itself and gives an empty string
// instead.
std::string T(std::optional<int64_t> code) { return LocaleControl::GetString(int32_t(code.value_or(0))); }

}  // namespace

// The row is moved into `model` first, and `detailData` then reads from `model`, so their order of
// declaration in the class matters.
EventMissionDataControl::Data::Data(Shared<EventMissionData> row)
    : model(std::move(row)), detailData(MissionDetailControl::GetData(model->conditionCode)) {
  if (!model->backgroundImage.empty())
    background_ = AssetPathControl::ToImagePath(
        model->backgroundImage, AssetPathControl::PATH_FOLDER_IMAGE_EVENT_MISSION_DETAIL, std::to_string(model->code));
}

std::string EventMissionDataControl::Data::Title() const { return T(model->titleLocale); }
std::string EventMissionDataControl::Data::Desc() const { return model->descLocale ? T(model->descLocale) : ""; }
std::string EventMissionDataControl::Data::ItemName() const { return T(model->itemName); }
std::string EventMissionDataControl::Data::TabTitle() const { return T(model->tabTitleLocale); }
std::string EventMissionDataControl::Data::MissionDesc() const { return T(model->missionDescLocale); }
Shared<DownloadPath> EventMissionDataControl::Data::ItemIconPath() const {
  return ExtraResourceControl::FindPath(model->itemIcon);
}

void EventMissionDataControl::Open() {
  Close();
  for (auto row : Storage<int16_t, EventMissionData>::Values()) {
    auto& mission = missions.emplace_back(std::make_shared<Data>(row));
    // Backgrounds are queued for download just for events that are enabled for it; the mission
    // itself is listed either way.
    if (EventManagementControl::EnableDownloadPath(row->eventCode))
      AssetControl::AddDownloadPath(mission->BackgroundPath());
  }
}
void EventMissionDataControl::Close() { missions.clear(); }

Shared<EventMissionDataControl::Data> EventMissionDataControl::GetData(int16_t code) {
  auto found = std::ranges::find(missions, code, [](auto& mission) { return mission->Code(); });
  return found == missions.end() ? nullptr : *found;
}

Shared<EventMissionDataControl::Data> EventMissionDataControl::FindGroupData(int16_t eventCode, int16_t groupCode) {
  // The first match in table order wins. The title is tested last, so texts are looked up for rows
  // of this group alone.
  auto found = std::ranges::find_if(missions, [&](auto& mission) {
    return mission->EventCode() == eventCode && mission->GroupCode() == groupCode && !mission->TabTitle().empty();
  });
  return found == missions.end() ? nullptr : *found;
}
