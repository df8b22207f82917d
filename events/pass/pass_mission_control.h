#pragma once
#include "content/types.h"
#include "data/records/star_pass.h"
#include "events/missions/mission_detail_control.h"
#include "net/records.h"

// Missions of season passes: each day has its own, and each week of a pass. Open with the master tables.
class PassMissionControl {
 public:
  struct Data {
    Shared<PassMissionData> model;
    Shared<MissionDetailControl::Data> detailData;  // what it asks for; null: the tables lack it

    int16_t Code() const { return model->code; }
    int16_t StarPassID() const { return model->starPassID; }
    int16_t WeeklymissionType() const { return model->weeklymissionType; }  // its tab. 0: of the day, else of that week
    std::optional<int16_t> DailyMissionType() const { return model->dailyMissionType; }  // the weekday; 0: Sunday
    int16_t OrderIndex() const { return model->index; }
    std::string Name() const, Description() const, ItemName() const;
    int32_t ClearValue() const { return int32_t(model->value); }
    Shared<DownloadPath> ItemIcon() const;
    int32_t RewardQuantity() const { return model->rewardQuantity; }
    const std::string& UriString() const { return model->uri; }
  };
  struct MissionInfoData {  // as the player has it
    MissionInfo info;
    Shared<Data> GetData() const { return PassMissionControl::GetData(info.code); }
    int32_t OrderIndex() const;  // those whose reward was taken stand last
  };
  using Tabs = std::map<int16_t, std::vector<MissionInfoData>>;

  static void Open();
  static void Close();
  static Shared<Data> GetData(int16_t code);  // null: there is no such mission
  // Those of one pass that are listed on that weekday. Tabs without any are there, too.
  static Tabs RefreshDisplayList(int32_t starPassID, const std::vector<MissionInfo>&, int weekday);
};
