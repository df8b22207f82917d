#pragma once
#include "app/viewdata/facts.h"
#include "data/ranking.h"

// What the views of cards, live themes, albums and rankings show. Folders that own these things add overloads for their
// own types, which fill in the facts.
namespace ViewControl {

Shared<DownloadPath> ToEmblemPath(int32_t groupCode);  // null when there is no such group

// --- Cards. Without a card, the empty place of the artist; without either, nothing.
CardLargeViewParams GetLargeCardViewData(const CardFacts*, const ArtistFacts*);
CardSmallViewParams GetSmallCardViewData(const CardFacts*, const ArtistFacts*, bool isStencil);
// A card that the player doesn't own is grey: `missing`.
CardSmallViewParams GetSmallCardViewDataForCardData(const CardFacts* owned, const CardFacts& missing, bool isStencil);
CardSmallViewParams GetSelectThemeSmallCardViewData(const CardFacts* owned, const CardFacts* missing, bool isStencil);
// A card of the tables, as it would be at the grade and level of its facts.
CardLargeViewParams SetCardLarge(const CardFacts&);
CardSmallViewParams SetCardSmall(const CardFacts&, bool isStencil);
// Adds the pictures that such a view shows.
void ExtractLargeImagePath(std::vector<Shared<DownloadPath>>&, const CardFacts&);
void ExtractSmallImagePath(std::vector<Shared<DownloadPath>>&, const CardFacts&);

std::optional<CardStatInfoViewParams> GetCardStatInfoViewData(const CardFacts*);
CardThemeInfoViewParams GetCardThemeInfoViewData(const CardFacts*);

// --- Live themes.
LiveThemeCardSmallViewParams GetSmallLiveThemeViewData(const LiveThemeFacts&);
LiveThemeCardSmallViewParams GetSmallLiveThemeViewDataEmpty(const LiveThemeFacts&);  // as if the player hadn't it
LiveThemeCardSmallViewParams GetSmallEmptyLiveThemeViewData(const LiveThemeFacts&);  // the member's empty place
LiveThemeCardLargeViewParams GetLargeLiveThemeViewData(const LiveThemeFacts&);

// --- Rows of lists fill the record that the row has already, so that scrolling allocates nothing but texts.
void GetAlbumItemViewData(const MusicFacts&, AlbumItemViewParams&);
void GetAlbumStarItemViewData(int32_t index, const MusicFacts*, int64_t score, int32_t changeCount,
                              AlbumStarItemViewParams&);

struct RankingRow {
  RankingPlace place{};
  RankingType type{};
  std::optional<int16_t> leagueClass{};  // whose rewards are shown
  bool is1stEffect = false, sizeRefresh = false, isPromote = false;
};
void GetRankingItemViewData(const Ranking*, const RankingRow&, RankingItemParams&);
void GetArenaRankingItemViewData(const Ranking*, const RankingRow&, RankingItemParams&);

struct LeagueResultFacts {  // what a season of the Vimbrel league brought the player
  int32_t rank = 0;
  double rate = 0;
  int64_t score = 0;
  LeaderCard leaderCard;
};
RankingItemParams GetStarRankingItemData(const LeagueResultFacts&);

inline const Color VIMBREL_LEAGUE_COLOR = Color32{114, 3, 218, 255};

}  // namespace ViewControl
