/*
 * Ties the JSON keys of missions and their conditions to struct members. A mission doesn't spell
 * out its condition: conditionCode is marked as a code of MissionDetailData, whose row gives the
 * type and script, while the mission's own value is the count to reach. Several missions can thus
 * share one condition and differ only in value, say 3 plays in one and 10 in another.
 */
#include "data/records/mission.h"

#include "data/marks.h"

const JsonFields& MissionDetailData::Fields() {
  static const JsonFields list = jsonFields<MissionDetailData, IAsset>({
      {"type",            &MissionDetailData::type           },
      {"conditionScript", &MissionDetailData::conditionScript}
  });
  return list;
}

const JsonFields& MissionData::Fields() {
  static const JsonFields list = jsonFields<MissionData, IAsset>({
      {"titleLocale", &MissionData::titleLocale, TextCode()},
      {"descLocale", &MissionData::descLocale, TextCode()},
      {"conditionCode", &MissionData::conditionCode, CodeOf("MissionDetailData")},
      {"value", &MissionData::value},
      {"index", &MissionData::index},
      {"itemName", &MissionData::itemName, TextCode()},
      {"rewardQuantity", &MissionData::rewardQuantity},
      {"itemIcon", &MissionData::itemIcon, IconCode()},
      {"uri", &MissionData::uri, AppUri()},
      {"conditionIcon", &MissionData::conditionIcon, IconCode()}
  });
  return list;
}

const JsonFields& EventMissionData::Fields() {
  // priorMission is marked with this same table, so missions can form a chain; it is optional, as
  // the first of a chain has none before it. eventCode has no CodeOf mark: it corresponds to the
  // eventCode member of EventManagementData.
  static const JsonFields list = jsonFields<EventMissionData, IAsset>({
      {"eventCode", &EventMissionData::eventCode},
      {"groupCode", &EventMissionData::groupCode},
      {"priorMission", &EventMissionData::priorMission, CodeOf("EventMissionData")},
      {"tabTitleLocale", &EventMissionData::tabTitleLocale, TextCode()},
      {"missionDescLocale", &EventMissionData::missionDescLocale, TextCode()},
      {"backgroundImage", &EventMissionData::backgroundImage, Url(Media::Image)},
      {"titleLocale", &EventMissionData::titleLocale, TextCode()},
      {"descLocale", &EventMissionData::descLocale, TextCode()},
      {"conditionCode", &EventMissionData::conditionCode, CodeOf("MissionDetailData")},
      {"value", &EventMissionData::value},
      {"itemName", &EventMissionData::itemName, TextCode()},
      {"itemIcon", &EventMissionData::itemIcon, IconCode()},
      {"rewardQuantity", &EventMissionData::rewardQuantity},
      {"uri", &EventMissionData::uri, AppUri()},
      {"index", &EventMissionData::index}
  });
  return list;
}
