#include "net/commands/star_pass.h"

#include "net/ports.h"

namespace {
constexpr const char* group = "StarPass";
}

Handle StarPass::getMissionList(Reply<std::vector<MissionInfo>> callback) {
  return send(group, "getMissionList", user(), callback);
}

Handle StarPass::getMissionReward(Reply<std::vector<RecentProvide>> callback, int64_t progressId) {
  return request(group, "getMissionReward", user(progressId), [callback](const Handle& reply) {
    auto previous = read<std::optional<int16_t>>(reply, "previousTier");
    auto current = read<std::optional<int16_t>>(reply, "currentTier");
    if (previous && current) NetPorts::SetTierInfo(*previous, *current);
    callback(reply, read<std::vector<RecentProvide>>(reply, "reward"));
  });
}

Handle StarPass::getTierReward(Reply<std::vector<RecentProvide>> callback, int32_t starpassID, int32_t tier,
                               bool premium) {
  return request(group, "getTierReward", user(tier, premium, starpassID), [callback](const Handle& reply) {
    callback(reply, read<std::vector<RecentProvide>>(reply, "reward"));
  });
}

Handle StarPass::getTierRewardAll(Reply<std::vector<RecentProvide>> callback, int32_t starpassID) {
  return request(group, "getTierRewardAll", user(starpassID), [callback](const Handle& reply) {
    callback(reply, read<std::vector<RecentProvide>>(reply, "reward"));
  });
}

Handle StarPass::buyPremiumPassBegin(Reply<std::optional<int64_t>> callback, int16_t srarPassCode,
                                     std::string clientVersion, Channel channel) {
  return send(group, "buyPremiumPassBegin", user(srarPassCode, clientVersion, channel), callback);
}

Handle StarPass::buyPremiumPassCheck(Reply<std::optional<RecentProvideWithEvents>> callback, int64_t purchaseObjectID,
                                     std::string base64EncodedReceipt, Channel channel) {
  return request(group, "buyPremiumPassCheck", user(purchaseObjectID, base64EncodedReceipt, channel),
                 [callback](const Handle& reply) {
                   const Json& pass = reply->result()["starPassStatus"];
                   if (reply->isSucceed() && !pass.isNull()) NetPorts::RefreshStarPassState(pass);
                   callback(reply, read<std::optional<RecentProvideWithEvents>>(reply));
                 });
}
