/*
 * Joins each mission's table row with the path of its item icon and the condition it points to,
 * kept by mission code. Open builds the map from storage and Close empties it, while names and
 * descriptions are looked up as texts at each call.
 */
#include "events/missions/mission_data_control.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "data/ports.h"

namespace {

std::map<int16_t, Shared<MissionDataControl::Data>> missions;

const ContentControl control{"MissionDataControl", &MissionDataControl::Open, &MissionDataControl::Close};

}  // namespace

void MissionDataControl::Open() {
  Close();
  // The conditions must be open before this runs. GetData gives null for a code it lacks, and
  // detailData would then be null.
  for (auto row : Storage<int16_t, MissionData>::Values())
    missions[row->code] = std::make_shared<Data>(
        Data{row, ExtraResourceControl::FindPath(row->itemIcon), MissionDetailControl::GetData(row->conditionCode)});
}
void MissionDataControl::Close() { missions.clear(); }

Shared<MissionDataControl::Data> MissionDataControl::GetData(int16_t code) {
  auto found = missions.find(code);
  return found == missions.end() ? nullptr : found->second;
}

std::string MissionDataControl::Data::Name() const { return LocaleControl::GetString(int32_t(data->titleLocale)); }
std::string MissionDataControl::Data::Description() const {
  return LocaleControl::GetString(int32_t(data->descLocale));
}
std::string MissionDataControl::Data::ItemName() const { return LocaleControl::GetString(int32_t(data->itemName)); }
