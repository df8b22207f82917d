#include "net/commands/card_book.h"

namespace {
constexpr const char* group = "CardBook";
}

Handle CardBook::getList(Reply<std::optional<CardBookInfo>> callback, int64_t targetUserObjectID) {
  return send(group, "getList", user(targetUserObjectID), callback, {.readAfterFailure = true});
}

Handle CardBook::regist(Reply<std::vector<CardBookThemePointData>> callback, std::string cardObjectIDList) {
  return send(group, "regist", user(cardObjectIDList), callback);
}

Handle CardBook::getReward(Reply<std::vector<RecentProvide>> callback, int64_t achievementCode,
                           int16_t achievementType) {
  return send(group, "getReward", user(achievementCode, achievementType), callback);
}

Handle CardBook::setFavoriteGroup(Reply<> callback, std::vector<int32_t> groupCodeList) {
  return send(group, "setFavoriteGroup", user(groupCodeList), callback);
}

Handle CardBook::getFavoriteGroup(Reply<std::vector<int32_t>> callback) {
  return send(group, "getFavoriteGroup", user(), callback, {.readAfterFailure = true});
}
