#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The weekly league.
class LeagueWeekly : public ICommand {
 public:
  template <class Info = LeagueWeeklyInfo>
  static Handle getRank(LateReply<std::optional<Info>> callback) {
    return send("LeagueWeekly", "getRank", user(), callback);
  }
  template <class Info = LeagueWeeklyReward>
  static Handle getWeeklyReward(LateReply<std::optional<Info>> callback) {
    return send("LeagueWeekly", "getReward", user(), callback);
  }
  template <class Info = GiveSendHeadphone>
  static Handle takeLeagueGiftAll(LateReply<std::vector<Info>> callback) {
    return send("LeagueWeekly", "takeLeagueGiftAll", user(), callback);
  }
  static Handle jumpUp(Reply<> callback) { return send("LeagueWeekly", "jumpUp", user(), callback); }
};

// The league with a song for each day. The server calls it "StarLeague".
class VimbrelLeague : public ICommand {
 public:
  template <class Info = VimbrelLeagueRank>
  static Handle GetRank(LateReply<std::optional<Info>> callback) {
    return send("StarLeague", "getRank", user(), callback);
  }
  template <class Info = VimbrelLeagueMusic>
  static Handle GetMusic(LateReply<std::optional<Info>> callback) {  // of this week
    return send("StarLeague", "getWeekPlayMusic", user(), callback);
  }
  template <class Info = ::ChangeMusic>
  static Handle ChangeMusic(LateReply<std::optional<Info>> callback, int32_t selectDay) {
    return send("StarLeague", "changeMusic", user(selectDay), callback);
  }
  template <class Info = VimbrelLeagueReward>
  static Handle GetReward(LateReply<std::optional<Info>> callback) {
    return send("StarLeague", "getQuarvStageReword", user(), callback);
  }
};

class Arena : public ICommand {
 public:
  static Handle enterArena(Reply<std::vector<RecentProvide>> callback, int16_t code) {  // hands on no rewards, ever
    return request("Arena", "enterArena", user(code), [callback](const Handle& reply) { callback(reply, {}); });
  }
  template <class Info = ArenaWeeklyInfo>
  static Handle getRank(LateReply<std::optional<Info>> callback) {
    return send("Arena", "getArenaRank", user(), callback);
  }
  template <class Info = ArenaLeagueReward>
  static Handle getArenaReward(LateReply<std::optional<Info>> callback) {
    return send("Arena", "getArenaReward", user(), callback);
  }
  template <class Info = DailyMic>
  static Handle getDailyMic(LateReply<std::optional<Info>> callback) {
    return send("Arena", "getDailyMic", user(), callback, {.ignoreAsset = true});
  }
  template <class Info = ArenaBasicInfo>
  static Handle getArenaData(LateReply<Info> callback) {  // never none: a default record when nothing was read
    return request(
        "Arena", "getArenaData", user(),
        [callback](const Handle& reply) { callback(reply, read<std::optional<Info>>(reply).value_or(Info())); },
        {.ignoreAsset = true});
  }
};

// The live battle's seasons and its search for an opponent.
class MusicBattle : public ICommand {
 public:
  template <class Info = MusicBattleInfo>
  static Handle getList(LateReply<std::optional<Info>> callback) {
    return send("MusicBattle", "getRank", user(), callback);
  }
  // Where the search goes on: the token for it, and the match server's address.
  static Handle startSearch(Reply<std::string, std::string> callback) {
    return request("MusicBattle", "startSearch", user(), [callback](const Handle& reply) {
      callback(reply, read<std::string>(reply, "token"), read<std::string>(reply, "matchServer"));
    });
  }
  template <class Info = MusicBattleResult>
  static Handle getMyRankAndReward(LateReply<std::optional<Info>> callback) {  // of the last season
    return send("MusicBattle", "getMyRankAndReward", user(), callback);
  }
};
