#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The card book: which cards somebody has ever owned, and what that earns.
class CardBook : public ICommand {
 public:
  static Handle getList(Reply<std::optional<CardBookInfo>> callback, int64_t targetUserObjectID);
  // `cardObjectIDList`: as JSON, "[1,2]". Answers with the points of the groups and themes.
  static Handle regist(Reply<std::vector<CardBookThemePointData>> callback, std::string cardObjectIDList);
  static Handle getReward(Reply<std::vector<RecentProvide>> callback, int64_t achievementCode, int16_t achievementType);
  static Handle setFavoriteGroup(Reply<> callback, std::vector<int32_t> groupCodeList);
  static Handle getFavoriteGroup(Reply<std::vector<int32_t>> callback);
};
