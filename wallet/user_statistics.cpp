/*
 * Fetches the player's statistics and the state of song contents, keeps both in userState, and
 * serves the plain getters from there without asking the server. Until the matching request has
 * succeeded, the getters fall back to -1 or an empty value. SetStatistics and
 * UnlockUserMusicContents adjust the kept records after a success. Requests about other players
 * hand their reply straight to the callback and leave userState alone.
 */
#include "wallet/user_statistics.h"

#include "foundation/string.h"
#include "net/commands/account.h"
#include "net/commands/game.h"
#include "wallet/user_state.h"

namespace {

// What isn't defined counts as the first type.
StatisticsInfoType TypeOf(const StatisticsInfo& info) {
  int16_t type = info.type.value_or(0);
  // BestCardbook serves as the highest known value. A type added behind it would be counted as
  // WeeklyBestScoreMusic until this bound moves along.
  bool isKnown = 0 <= type && type <= int16_t(StatisticsInfoType::BestCardbook);
  return isKnown ? StatisticsInfoType(type) : StatisticsInfoType::WeeklyBestScoreMusic;
}

// Of several records of one type, the one that ends first holds.
std::map<StatisticsInfoType, StatisticsInfo> ByType(const std::vector<StatisticsInfo>& list) {
  constexpr int64_t never = std::numeric_limits<int64_t>::max();
  std::map<StatisticsInfoType, StatisticsInfo> map;
  for (auto& info : list) {
    auto [kept, isNew] = map.try_emplace(TypeOf(info), info);
    // A record without an end counts as never ending. With ends of 200, none and 100 in this
    // order, 200 is kept first and 100 replaces it. On a tie the earlier one in the list stays.
    if (!isNew && info.endAt.value_or(never) < kept->second.endAt.value_or(never)) kept->second = info;
  }
  return map;
}

const StatisticsInfo& Find(StatisticsInfoType type) {
  // Static, because Find returns a reference that has to outlive the call. Its empty fields are
  // what lead the getters to their defaults. A reference into the map lasts until the statistics
  // are loaded anew, so don't keep it.
  static const StatisticsInfo none;
  if (!userState.statistics) return none;
  auto found = userState.statistics->find(type);
  return found == userState.statistics->end() ? none : found->second;
}
int32_t ValueOf(StatisticsInfoType type) { return Find(type).value.value_or(-1); }
int16_t MusicOf(StatisticsInfoType type) {
  auto& target = Find(type).target;
  // Two failures stay apart: no target gives -1, a target that is no number gives 0. "812" gives
  // 812.
  return target.empty() ? -1 : StringExtension::TryParse<int16_t>(target).value_or(0);
}

}  // namespace

namespace UserControl {

// --- Statistics

void GetMyStatistics(Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [answer](const Handle& reply, const std::vector<StatisticsInfo>& list) {
    // IsOpened is asked again because the player may have signed out before the reply. The whole
    // map is replaced, so a type missing from the new list falls back to its default.
    if (reply->isSucceed() && IsOpened()) userState.statistics = ByType(list);
    Tell(answer, reply->code());
  };
  Account::getStatistics(onReply, ObjectID());
}

void SetStatistics(StatisticsInfoType type, std::string target, int32_t value, Answer answer) {
  auto onReply = [=](const Handle& reply) {
    // Changes a record that is already there and keeps its other fields, such as the end. A type
    // without a record isn't added; it appears with the next GetMyStatistics.
    if (reply->isSucceed() && userState.statistics && userState.statistics->contains(type)) {
      auto& info = userState.statistics->at(type);
      info.target = target;
      info.value = value;
    }
    Tell(answer, reply->code());
  };
  Account::setStatistics(onReply, type, target, value);
}

int16_t WeeklyBestScoreMusicCode() { return MusicOf(StatisticsInfoType::WeeklyBestScoreMusic); }
int32_t WeeklyBestScoreMusicScore() { return ValueOf(StatisticsInfoType::WeeklyBestScoreMusic); }
int16_t WeeklyMostPlayMusicCode() { return MusicOf(StatisticsInfoType::WeeklyMostPlayMusic); }
int32_t WeeklyMostPlayMusicCount() { return ValueOf(StatisticsInfoType::WeeklyMostPlayMusic); }
Card WeeklyVimbrelCard() {
  // Here the target holds a card as JSON, where the song statistics hold a number. Text that can't
  // be read as a card gives an empty one instead of an exception.
  auto& target = Find(StatisticsInfoType::WeeklyVimbrel).target;
  try {
    return target.empty() ? Card() : fromText<Card>(target);
  } catch (const JsonError&) {
    return {};
  }
}
int32_t WeeklyVimbrelScore() { return ValueOf(StatisticsInfoType::WeeklyVimbrel); }
int32_t MonthlyAllSuperPerpectMusicCount() { return ValueOf(StatisticsInfoType::MonthlyAllSuperPerpectMusicCount); }
int32_t MonthlyPlayCount() { return ValueOf(StatisticsInfoType::MonthlyPlayCount); }
int32_t MonthlyMyRecordCount() { return ValueOf(StatisticsInfoType::MonthlyMyRecordCount); }
int32_t MonthlyAttendanceCount() { return ValueOf(StatisticsInfoType::MonthlyAttendanceCount); }
int32_t BestCardbook() { return ValueOf(StatisticsInfoType::BestCardbook); }

// --- Contents of songs

void GetUserMusicContentsStatus(Answer answer) {
  if (!IsSignedInFor(answer)) return;
  Account::getUserMusicContentsStatus([answer](const Handle& reply, const std::vector<MusicContentInfo>& list) {
    if (reply->isSucceed() && IsOpened()) {
      // Starts a fresh map, so earlier records go, and an empty list still counts as loaded. Of
      // two records with one code, try_emplace keeps the first.
      userState.musicContents.emplace();
      for (auto& info : list) userState.musicContents->try_emplace(info.contentsCode, info);
    }
    Tell(answer, reply->code());
  });
}

void UnlockUserMusicContents(int16_t contentsCode, int16_t type, Answer answer) {
  if (!IsSignedInFor(answer)) return;
  auto onReply = [answer](const Handle& reply, const std::optional<MusicContentInfo>& info) {
    // The record replaces an older one, unlike in the loading above. Before the first load it is
    // dropped, since a map with this single entry would pass for the full list.
    if (reply->isSucceed() && info && userState.musicContents)
      userState.musicContents->insert_or_assign(info->contentsCode, *info);
    Tell(answer, reply->code());
  };
  Account::unlockUserMusicContents(onReply, contentsCode, type);
}

std::optional<MusicContentInfo> GetMusicContentInfo(int16_t contentCode) {
  if (!userState.musicContents) return {};
  auto found = userState.musicContents->find(contentCode);
  // Gives a copy, so it stays valid when the map changes. Not loaded and not listed look the same
  // to the caller.
  return found == userState.musicContents->end() ? std::nullopt : std::optional(found->second);
}
bool IsHaveMusicContent(int16_t contentCode) {
  auto info = GetMusicContentInfo(contentCode);
  // A record alone isn't enough: its status has to be Have.
  return info && info->status == MusicContentInfo::Status::Have;
}

// --- Other players. A failed command gives no record.

void GetOtherPlayerInfo(int64_t targetUserObjectID, std::function<void(int32_t, std::optional<PlayerInfo>)> answer) {
  // The same command as for the player's own profile, with another id. The callback is called
  // without a check, here and in the functions below, so it must not be empty.
  Account::getMyInfo([answer](const Handle& reply, const auto& info) { answer(reply->code(), info); },
                     targetUserObjectID);
}

void GetOtherStatistics(int64_t targetUserObjectID, std::function<void(int32_t, std::vector<StatisticsInfo>)> answer) {
  Account::getStatistics([answer](const Handle& reply, const auto& list) { answer(reply->code(), list); },
                         targetUserObjectID);
}

void SearchUser(std::string nickname, std::function<void(int32_t, std::vector<SearchUserInfo>)> answer) {
  auto onReply = [=](const Handle& reply, std::vector<SearchUserInfo> list) {
    auto exact = std::ranges::find(list, nickname, &SearchUserInfo::nickname);
    // Rotating a range that ends just behind the match moves it to the front and keeps the order
    // of the others: with "Ann" searched, Ann2, Ann1, Ann becomes Ann, Ann2, Ann1. Without an
    // exact match the server's order stays.
    if (exact != list.end()) std::rotate(list.begin(), exact, exact + 1);
    answer(reply->code(), std::move(list));
  };
  Account::searchUser(onReply, nickname);
}

void GetUserInfo(std::string name, std::function<void(int32_t, std::optional<User>)> answer) {
  Account::getUserDataWithNickname(
      [answer](const Handle& reply, const std::optional<User>& user) { answer(ResultOf(reply), user); },
      std::move(name));
}

void GetUserInfo(int64_t objectID, PlayerPlaces answer) {
  auto onReply = [answer](const Handle& reply, const std::optional<LeagueWeeklyInfo::Ranking>& league,
                          const std::optional<ArenaWeeklyInfo::Ranking>& arena, int32_t leagueClass) {
    // The class is a plain number that can't be empty, so a failure has to be turned into -1 here.
    // The rankings are optional and become null by themselves, each on its own.
    answer(reply->code(), reply->isSucceed() ? leagueClass : -1,
           league ? std::make_shared<LeagueControl::WeeklyRanking>(*league) : nullptr,
           arena ? std::make_shared<ArenaControl::ArenaWeeklyRanking>(*arena, -1) : nullptr);
  };
  Game::getUserInfo(onReply, objectID);
}

}  // namespace UserControl
