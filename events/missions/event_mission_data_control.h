#pragma once
#include "content/types.h"
#include "events/missions/mission_detail_control.h"

// Missions of events, in groups, as the tables have them. Open with these.
class EventMissionDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<EventMissionData> row);
    Shared<EventMissionData> model;
    Shared<MissionDetailControl::Data> detailData;  // what it asks for; null: the tables lack it

    int16_t Code() const { return model->code; }
    int16_t EventCode() const { return model->eventCode; }
    int16_t GroupCode() const { return model->groupCode; }
    int16_t Index() const { return model->index; }
    int32_t CompleteCount() const { return int32_t(model->value); }
    int32_t RewardQuantity() const { return model->rewardQuantity; }
    const std::string& Uri() const { return model->uri; }
    bool IsPriorMission() const { return model->priorMission.has_value(); }
    int16_t PriorMission() const { return model->priorMission.value_or(0); }
    std::string Title() const, Desc() const, ItemName() const;
    std::string TabTitle() const, MissionDesc() const;  // of its group
    Shared<DownloadPath> ItemIconPath() const;
    const Shared<DownloadPath>& BackgroundPath() const { return background_; }  // of its group; null: it has none

   private:
    Shared<DownloadPath> background_;
  };

  static void Open();
  static void Close();
  static Shared<Data> GetData(int16_t code);  // null: there is no such mission
  // The row with the texts of the group; null: there is none.
  static Shared<Data> FindGroupData(int16_t eventCode, int16_t groupCode);
};
