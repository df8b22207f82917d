#pragma once
#include "data/records/mission.h"

// What missions ask for. Open with the master tables.
class MissionDetailControl {
 public:
  using Values = std::map<std::string, int32_t, std::less<>>;  // {"music": 12, "difficult": 2}

  struct Data {
    Shared<MissionDetailData> data;
    Values Conditions;

    int16_t Code() const { return data->code; }
    MissionType Type() const { return data->type; }
    bool IsCondition() const { return !Conditions.empty(); }
    void SetConditions(const std::string& script);
    void SetInfoConditions(const Json& script, bool setDetailConditionScript);  // null changes nothing
  };

  static void Open();
  static void Close();
  static Shared<Data> GetData(int16_t code);  // null: there is no such condition

  static Values ValuesOf(const Json& script);  // none, with a warning, when it is no object of whole numbers
};
