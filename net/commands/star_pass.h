#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The season pass.
class StarPass : public ICommand {
 public:
  template <class Info = StarPassStateInfo>
  static Handle getPassStatus(LateReply<std::vector<Info>> callback) {
    return send("StarPass", "getPassStatus", user(), callback);
  }
  template <class Info = StarPassStateInfo>
  static Handle buyTier(LateReply<std::optional<Info>> callback, int32_t starpassDataCode, int16_t changeTierLevel) {
    return request("StarPass", "buyTier", user(changeTierLevel, starpassDataCode), [callback](const Handle& reply) {
      callback(reply, read<std::optional<Info>>(reply, "starPassStatus"));
    });
  }

  static Handle getMissionList(Reply<std::vector<MissionInfo>> callback);
  static Handle getMissionReward(Reply<std::vector<RecentProvide>> callback, int64_t progressId);  // may raise the tier
  static Handle getTierReward(Reply<std::vector<RecentProvide>> callback, int32_t starpassID, int32_t tier,
                              bool premium);
  static Handle getTierRewardAll(Reply<std::vector<RecentProvide>> callback, int32_t starpassID);

  // The premium pass, bought like the products of the store (Store::buyDiamondBegin).
  static Handle buyPremiumPassBegin(Reply<std::optional<int64_t>> callback, int16_t srarPassCode,
                                    std::string clientVersion, Channel channel);
  static Handle buyPremiumPassCheck(Reply<std::optional<RecentProvideWithEvents>> callback, int64_t purchaseObjectID,
                                    std::string base64EncodedReceipt, Channel channel);
};
