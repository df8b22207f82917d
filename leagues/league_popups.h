#pragma once
#include "leagues/ranking_item.h"
#include "leagues/screens/moment_popup.h"

// What a play changes in the player's league.

class LeagueLeaderCardPopup
    : public LeagueMomentPopup {  // "Custom/Popup_League_LeaderCard": another card stands beside
 public:                          // the player's name
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname;
    int32_t score = 0;
    std::string noRecord;  // shown in place of a score below 1
    CardSmallViewParams prevCardParams, nextCardParams;
  };
  void OnBuild() override;

  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Label> score, noRecord;
  Ref<CardSmallView> prevCard, nextCard;
  FIELDS(LeagueLeaderCardPopup, LeagueMomentPopup, profile, nickname, score, noRecord, prevCard, nextCard)
};

class LeagueRankingReversalPopup : public LeagueMomentPopup {  // "Custom/Popup_League_Ranking_Reversal": the player has
 public:                                                       // overtaken somebody
  struct Params : PopupParams {
    RankingItemParams highItemParams, lowItemParams;
  };
  void OnBuild() override;

  Ref<RankingItem> highItem, lowItem;
  FIELDS(LeagueRankingReversalPopup, LeagueMomentPopup, highItem, lowItem)
};

class StarLeagueRankingPopup : public Popup {  // "Custom/Popup_StarLeague_Ranking": what a season of the Vimbrel league
 public:                                       // has brought
  struct Params : PopupParams {
    RankingItemParams itemParams;
  };
  void OnBuild() override;

  Ref<RankingItem> rankingItem;
  FIELDS(StarLeagueRankingPopup, Popup, rankingItem)
};

class StarLeagueFeePlayPopup
    : public Popup {  // "Custom/Popup_StarLeague_FeePlay": a play in that league costs something
 public:
  struct Params : PopupParams {
    int32_t paymentCat = 0;  // 3: rhythm points, else diamonds
    int32_t price = 0;
  };
  void OnBuild() override;

  Ref<Label> priceText;
  Ref<SpritesComponent> cashTypeSprites;
  Ref<Image> cashTypeImage;
  FIELDS(StarLeagueFeePlayPopup, Popup, priceText, cashTypeSprites, cashTypeImage)
};

class GiveHeadphonePopup : public Popup {  // "Custom/Popup_Give_Headphone": a headphone for each of them
 public:
  struct Params : PopupParams {
    int32_t headphone = 0;
    int32_t promote = 0, degrade = 0;  // the places that rise and fall at the week's end
    std::vector<RankingItemParams> itemParams;
    std::string scrollHeader;
  };
  void OnBuild() override;

  Ref<Label> scrollHeader;
  Ref<ScrollView> rankingScroller;
  std::vector<Ref<RankingItem>> items;            // one for each place,
  std::vector<Ref<Object>> status;                // with its arrow,
  std::vector<Ref<Object>> headphoneIcons, plus;  // and what somebody who was overtaken gets
  FIELDS(GiveHeadphonePopup, Popup, scrollHeader, rankingScroller, items, status, headphoneIcons, plus)
};

class TakeHeadphonePopup : public Popup {  // "Custom/Popup_Take_Headphone": ... and from one of them
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
    std::string nickname;
    int32_t headphone = 0;
  };
  void OnBuild() override;

  Ref<Profile> profile;
  Ref<Label> nickname, headphone;
  FIELDS(TakeHeadphonePopup, Popup, profile, nickname, headphone)
};
