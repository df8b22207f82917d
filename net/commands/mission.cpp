#include "net/commands/mission.h"

namespace {
constexpr const char* group = "Mission";
}

Handle Mission::getMissionList(Reply<std::vector<MissionInfo>> callback) {
  return send(group, "getMissionList", user(), callback);
}

Handle Mission::getEventMissionList(Reply<std::vector<MissionInfo>> callback) {
  return send(group, "getEventMissionList", user(), callback);
}

Handle Mission::getContentMissionList(Reply<std::vector<MissionInfo>> callback, std::vector<int16_t> contentsCodeList) {
  return send(group, "getContentMissionList", user(contentsCodeList), callback);
}

Handle Mission::getMissionReward(Reply<std::vector<RecentProvide>> callback, int64_t progressId) {
  return request(group, "getMissionReward", user(progressId), [callback](const Handle& reply) {
    callback(reply, read<std::vector<RecentProvide>>(reply, "reward"));
  });
}
