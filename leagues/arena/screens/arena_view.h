#pragma once
#include "leagues/screens/league_views.h"

// The arena's tab in the league's window: the way in, or the player's place.
class ArenaView : public LeagueTabView {
 public:
  enum class EVENT : int32_t { Item, Reward, Join, ReceiveMic, UseReceiveMic };  // the last: whether a mic can be had

  struct Params : ListParams {
    std::string infoMessage, infoBtnText, noRankingMessage, btnOKText;  // before the player has entered
    std::string myRankHeader, myRank, micHeader, micReceive, micGiftBtnText, totalScoreHeader, totalScore,
        rewardInfoBtnText, arenaRankingHeader;     // ... and after that
    bool isArenaJoin = false;                      // he may enter
    bool isArenaMyEnterState = false;              // he has
    bool isArenaMicRefresh = false;                // today's mic waits
    std::function<DateTime()> micRefreshTimeFunc;  // when he took the last one
    DateTime Impossible_micRefreshTime;            // from then on there is none
    std::optional<RankingItemParams> ranking1stParam;
    LeagueRecordView::Params recordParam;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void OnArenaInfo() { DoEvent(EVENT::Reward); }
  void OnJoin() { DoEvent(EVENT::Join); }
  void OnMic() { DoEvent(EVENT::ReceiveMic); }

  Ref<LeagueRecordView> arenaRecord;
  std::vector<Ref<Object>> enableRanking;  // before and after
  Ref<Label> infoMessage, infoBtnText, noRankingMessage, btnOKText, myRankHeader, myRank, micHeader, micReceive,
      micGiftBtnText, totalScoreHeader, totalScore, rewardInfoBtnText, rankingHeader;
  Ref<Button> btnOk, btnMic;
  Ref<Object> newMarkMic;
  Ref<RankingItem> topItem;
  FIELDS(ArenaView, LeagueTabView, arenaRecord, enableRanking, infoMessage, infoBtnText, noRankingMessage, btnOKText,
         myRankHeader, myRank, micHeader, micReceive, micGiftBtnText, totalScoreHeader, totalScore, rewardInfoBtnText,
         rankingHeader, btnOk, btnMic, newMarkMic, topItem, OnArenaInfo, OnJoin, OnMic)

 protected:
  void EachSecond(DateTime now) override;

 private:
  Params param_;
  void ShowMic(bool canBeTaken);
};

// A mic comes with each new day, until a time before the arena's end.
inline bool IsMicWaiting(DateTime now, DateTime taken, DateTime end) { return now < end && taken.Date() < now.Date(); }
