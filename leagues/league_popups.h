#pragma once
#include "app/popups/popup_params.h"
#include "app/viewdata/params.h"

// What a play changes in the player's league.

struct LeagueLeaderCardPopup {  // "Custom/Popup_League_LeaderCard": another card stands beside the player's name
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname;
    int32_t score = 0;
    std::string noRecord;  // shown in place of a score below 1
    CardSmallViewParams prevCardParams, nextCardParams;
  };
};

struct LeagueRankingReversalPopup {  // "Custom/Popup_League_Ranking_Reversal": the player has overtaken somebody
  struct Params : PopupParams {
    RankingItemParams highItemParams, lowItemParams;
  };
};

struct StarLeagueRankingPopup {  // "Custom/Popup_StarLeague_Ranking": what a season of the Vimbrel league has brought
  struct Params : PopupParams {
    RankingItemParams itemParams;
  };
};

struct GiveHeadphonePopup {  // "Custom/Popup_Give_Headphone": a headphone for each of them
  struct Params : PopupParams {
    int32_t headphone = 0;
    int32_t promote = 0, degrade = 0;  // the places that rise and fall at the week's end
    std::vector<RankingItemParams> itemParams;
    std::string scrollHeader;
  };
};
