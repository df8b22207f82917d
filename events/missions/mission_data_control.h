#pragma once
#include "content/types.h"
#include "events/missions/mission_detail_control.h"

// Missions of a day or a week, as the tables have them. Open with these.
class MissionDataControl {
 public:
  struct Data {
    Shared<MissionData> data;
    Shared<DownloadPath> ItemIconPath;
    Shared<MissionDetailControl::Data> detailData;  // what it asks for

    int16_t Code() const { return data->code; }
    int16_t Index() const { return data->index; }
    std::string Name() const, Description() const;  // the latter is a format
    int32_t CompleteCount() const { return int32_t(data->value); }
    std::string ItemName() const;
    int32_t RewardQuantity() const { return data->rewardQuantity; }
    const std::string& UriString() const { return data->uri; }  // a format, too
    int16_t ConditionIcon() const { return data->conditionIcon; }
  };

  static void Open();
  static void Close();
  static Shared<Data> GetData(int16_t code);  // null: there is no such mission
};
