#pragma once
#include "app/players/league_class_view.h"
#include "app/popups/popup.h"
#include "leagues/ranking_item.h"

// "Custom/Popup_League_Ranking": how last week ended. It opens at the player's own row.
class LeagueRankingPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t trophyIndex = 0;
    std::string className;
    int32_t myRank = -1;                        // from 0; below: the player had no place
    int32_t promote = 0, degrade = 0;           // places that rise and fall
    std::vector<RankingItemParams> itemParams;  // one for each place
  };

  void OnBuild() override;

  Ref<LeagueClassView> leagueClass;
  Ref<ScrollView> rankingScroller;
  std::vector<Ref<RankingItem>> items;                  // one for each place
  std::vector<Ref<Object>> promoteIcons, degradeIcons;  // beside them
  Ref<Object> rankedTopEffect;
  FIELDS(LeagueRankingPopup, Popup, leagueClass, rankingScroller, items, promoteIcons, degradeIcons, rankedTopEffect)

 private:
  void JumpToDataIndex(int32_t dataIndex);
  void CelebrateFirstPlace();
};
