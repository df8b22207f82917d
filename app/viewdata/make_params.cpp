/*
 * Turns facts about cards, live themes, songs and rankings into the records that views draw. The
 * facts choose the pictures and flags, while limits, rewards and the player's own data are asked
 * for through the ports. Helpers write what two sizes or two leagues have in common, and the
 * public functions then add or override what differs, so a helper has to run before its results
 * are changed. Functions for rows of lists write into the caller's record; the others build a new
 * one or collect picture paths.
 */
#include "app/viewdata/make_params.h"

#include "app/popups/view_control.h"
#include "app/ports/carddata.h"
#include "app/ports/cards.h"
#include "app/ports/leagues.h"
#include "app/ports/lobby.h"
#include "app/ports/stage.h"
#include "app/ports/wallet.h"
#include "app/texts/locale.h"
#include "data/common_control.h"
#include "data/ports.h"
#include "net/ports.h"

namespace {

using DownloadPaths = std::vector<Shared<DownloadPath>>;

// Picks between the large and the small picture of the same facts, so that both views share one
// set of helpers.
enum class Size { Large, Small };

// R cards have a limit of their own; all other grades share one. The limits are asked for at each
// call, so nothing here keeps an old value.
int32_t MaxLevel(CardGrade grade) {
  auto limits = Ports::InventoryControl_Limits();
  return grade == CardGrade::R ? limits.MaxRCardLevel : limits.MaxCardLevel;
}

// Null for a card without a theme type, as the frames belong to that type.
Shared<DownloadPath> Frame(const CardFacts& card, Size size) {
  if (!card.themeType) return nullptr;
  return size == Size::Large ? card.themeType->frameLarge : card.themeType->frameSmall;
}

// The part that owned cards and cards of the tables share. It sets the isPrism flag but no prism
// picture; SetPrism does that for the callers that want one.
void SetGrade(const CardFacts& card, Size size, CardViewParams& params) {
  params.photoPath = size == Size::Large ? card.imageLarge : card.imageSmall;
  params.tierPath = Frame(card, size);
  params.tier = card.grade;
  params.isRCard = card.grade == CardGrade::R;
  params.maxLevel = MaxLevel(card.grade);
  params.level = card.level;
  params.isPrism = card.isPrism;
}

// Goes by whether prism facts are present, not by the isPrism flag. At most one of prismPath and
// prismSprite is filled: the path for pictures from server data, else the sprite.
void SetPrism(const CardFacts& card, Size size, CardViewParams& params) {
  if (!card.prism) return;
  bool isLarge = size == Size::Large;
  if (card.prism->ServerDataUse)
    params.prismPath = isLarge ? card.prism->imageLarge : card.prism->imageSmall;
  else
    params.prismSprite = isLarge ? card.prism->spriteLarge : card.prism->spriteSmall;
}

// What an owned card has in both sizes.
void SetOwned(const CardFacts& card, Size size, CardViewParams& params) {
  // Has to come first: it fills tierPath, which is taken away again below when the card is a
  // material.
  SetGrade(card, size, params);
  // Compares by the order of CardGrade's values: B itself gets no reflection, the grades ordered
  // after it do. Reordering the enum would change which cards shine.
  params.useReflection = card.grade > CardGrade::B;
  params.isMaterialCard = card.isMaterialCard;
  if (card.isMaterialCard) params.tierPath = nullptr;
}

// Emblem, names and effect don't need a theme type, so they are set before the early return.
// Without a theme type the background stays empty and the positions keep their defaults.
void SetSurroundings(const CardFacts& card, CardLargeViewParams& params) {
  params.emblemPath = card.groupEmblem;
  params.themePath = card.themeName;
  params.artistPath = card.artistName;
  params.effectType = card.themeEffectType;
  if (!card.themeType) return;
  params.backgroundPath = card.themeType->background;
  // Copies the paths out of the span, so that the record has its own list and doesn't depend on
  // the theme type's storage.
  params.backgroundAnimPathList.assign(card.themeType->backgroundAnim.begin(), card.themeType->backgroundAnim.end());
  params.backgroundAnimTime = card.themeType->backgroundAnimTime;
  params.emblemPosition = card.themeType->emblemPosition;
  params.namePosition = card.themeType->namePosition;
  params.themePosition = card.themeType->themePosition;
}

// Shows the card's own small picture in grey, with grade NON in place of the real one. Level,
// frame and prism are left at their defaults, so the view can't present them as the player's.
CardSmallViewParams MissingCard(const CardFacts& card, bool isStencil) {
  CardSmallViewParams params;
  params.photoPath = card.imageSmall;
  params.tier = CardGrade::NON;
  params.isStencil = isStencil;
  params.isGray = true;
  params.isUnExpose = !card.isViewCard;
  return params;
}

// Leaves out null paths, so callers can pass optional pictures unchecked. Duplicates are kept.
void Add(DownloadPaths& list, const Shared<DownloadPath>& path) {
  if (path) list.push_back(path);
}

}  // namespace

namespace ViewControl {

Shared<DownloadPath> ToEmblemPath(int32_t groupCode) { return Ports::GroupControl_EmblemImagePath(groupCode); }

CardLargeViewParams GetLargeCardViewData(const CardFacts* card, const ArtistFacts* artist) {
  CardLargeViewParams params;
  // With neither card nor artist the record goes back with its defaults. With an artist alone, the
  // empty picture and grade NON mark the place as unfilled.
  if (!card) {
    if (artist) params.photoPath = artist->emptyLarge, params.tier = CardGrade::NON;
    return params;
  }
  SetOwned(*card, Size::Large, params);
  SetPrism(*card, Size::Large, params);
  // A material card is never shown as limited and gets no emblem, names or background, even when
  // its facts contain them.
  params.isLimited = !card->isMaterialCard && card->themeLimitedType > 0;
  if (!card->isMaterialCard) SetSurroundings(*card, params);
  return params;
}

// The card wins when both are given; the artist is looked at only without one. Exposure is stored
// in opposite senses: isViewCard is negated for a card, while the artist's isUnExposed is taken as
// it is.
CardSmallViewParams GetSmallCardViewData(const CardFacts* card, const ArtistFacts* artist, bool isStencil) {
  CardSmallViewParams params;
  if (card) {
    SetOwned(*card, Size::Small, params);
    SetPrism(*card, Size::Small, params);
    params.isEquip = card->isEquip;
    params.isLock = card->isLock;
    params.isMaterial = card->isMaterial;
    params.isNew = card->isNew;
    params.isStencil = isStencil;
    params.isUnExpose = !card->isViewCard;
  } else if (artist) {
    params.photoPath = artist->emptySmall;
    params.tier = CardGrade::NON;
    params.isStencil = isStencil;
    params.isUnExpose = artist->isUnExposed;
  }
  return params;
}

// The stencil applies to a missing card only: an owned one is always made with false, whatever the
// caller passed.
CardSmallViewParams GetSmallCardViewDataForCardData(const CardFacts* owned, const CardFacts& missing, bool isStencil) {
  return owned ? GetSmallCardViewData(owned, nullptr, false) : MissingCard(missing, isStencil);
}

// Unlike the function above, it passes the stencil on for an owned card too, and accepts that both
// cards are absent, which gives an empty record.
CardSmallViewParams GetSelectThemeSmallCardViewData(const CardFacts* owned, const CardFacts* missing, bool isStencil) {
  if (!owned) return missing ? MissingCard(*missing, isStencil) : CardSmallViewParams();
  auto params = GetSmallCardViewData(owned, nullptr, isStencil);
  // Takes away what the common function has just set: the prism picture and the marks for
  // equipped, new and locked. The isPrism flag and isMaterial stay as the card has them.
  params.prismPath = nullptr;
  params.prismSprite = nullptr;
  params.isEquip = params.isNew = params.isLock = false;
  return params;
}

// Uses SetGrade rather than SetOwned, so a material card keeps its frame and surroundings here. No
// prism picture is filled in.
CardLargeViewParams SetCardLarge(const CardFacts& card) {
  CardLargeViewParams params;
  SetGrade(card, Size::Large, params);
  params.useReflection = card.grade > CardGrade::B;
  SetSurroundings(card, params);
  return params;
}

CardSmallViewParams SetCardSmall(const CardFacts& card, bool isStencil) {
  CardSmallViewParams params;
  SetGrade(card, Size::Small, params);
  params.isStencil = isStencil;
  params.isUnExpose = !card.isViewCard;
  return params;
}

void ExtractLargeImagePath(DownloadPaths& list, const CardFacts& card) {
  // These don't need a theme type and are added before the return below; the background, frame and
  // animation come only with one.
  for (auto& path : {card.groupEmblem, card.imageLarge, card.artistName, card.artistEmptyLarge, card.themeName})
    Add(list, path);
  if (!card.themeType) return;
  Add(list, card.themeType->background);
  Add(list, card.themeType->frameLarge);
  for (auto& frame : card.themeType->backgroundAnim) Add(list, frame);
}

void ExtractSmallImagePath(DownloadPaths& list, const CardFacts& card) {
  Add(list, card.imageSmall);
  Add(list, Frame(card, Size::Small));
}

// No card gives no record at all, so the caller has to check the optional before reading it.
std::optional<CardStatInfoViewParams> GetCardStatInfoViewData(const CardFacts* card) {
  if (!card) return std::nullopt;
  auto limits = Ports::InventoryControl_Limits();
  CardStatInfoViewParams params;
  params.isRCard = card->grade == CardGrade::R;
  params.score = card->score;
  params.energy = card->energy;
  // A prism card's maximum is a tenth higher, with the fraction cut off: a limit of 1005 gives
  // 1105.5 and so 1105.
  params.maxCardScore = card->isPrism ? int32_t(float(limits.MaxCardScore) * 1.1f) : limits.MaxCardScore;
  params.maxCardEnergy = limits.MaxCardEnergy;
  // An R card at its highest level has no next step to fill, so the bar is simply full.
  if (params.isRCard && card->level >= limits.MaxRCardLevel) {
    params.scoreAmount = 1;
  } else {
    // Cards of other grades pass -1 instead of a score above the tier.
    int32_t above = params.isRCard ? Ports::InventoryControl_ScoreRCard(card->score) : -1;
    // Both sides become float before the division: 30 of a range of 100 gives 0.3, where whole
    // numbers would give 0.
    params.scoreAmount = float(Ports::InventoryControl_ModRCardTierValue(above)) / float(limits.MaxRCardTierRange);
  }
  params.scoreColor = Ports::InventoryControl_ScoreRCardTier(card->score);
  return params;
}

// Without a card the record still exists, unlike that of the stats: isEmpty is set and a localized
// text fills the place.
CardThemeInfoViewParams GetCardThemeInfoViewData(const CardFacts* card) {
  if (!card) return {.isEmpty = true, .empty = LocaleControl::GetString(50303002), .themeValues = {}};
  auto values = Ports::InventoryControl_Limits().ThemeAbilityValues;
  return {
      .isEmpty = false,
      .empty = {},
      .inactiveArtistCount = card->groupInactiveArtistCount,
      .memberCount = card->groupMemberCount,
      .themeValues = {values.begin(), values.end()},
      .themeLevel = card->themeLevel,
      .isRCard = card->grade == CardGrade::R
  };
}

LiveThemeCardSmallViewParams GetSmallLiveThemeViewData(const LiveThemeFacts& theme) {
  // A theme that the player doesn't have never shows its isNew mark, its signature or a frame.
  if (!theme.isHave) return GetSmallLiveThemeViewDataEmpty(theme);
  LiveThemeCardSmallViewParams params;
  params.photoPath = theme.imageSmall;
  params.signaturePath = theme.signSmall;
  params.isFrame = true;
  params.isNew = theme.isNew;
  return params;
}

LiveThemeCardSmallViewParams GetSmallLiveThemeViewDataEmpty(const LiveThemeFacts& theme) {
  LiveThemeCardSmallViewParams params;
  params.photoPath = theme.emptySmall;
  return params;
}

// Differs from the empty theme above in its picture, the member's instead of the theme's, and in
// hiding the frame altogether.
LiveThemeCardSmallViewParams GetSmallEmptyLiveThemeViewData(const LiveThemeFacts& theme) {
  LiveThemeCardSmallViewParams params;
  params.photoPath = theme.memberEmpty;
  params.isFrameHide = true;
  return params;
}

LiveThemeCardLargeViewParams GetLargeLiveThemeViewData(const LiveThemeFacts& theme) {
  LiveThemeCardLargeViewParams params;
  params.isLarge = true;
  params.isFrame = theme.isHave;
  // Stands for a theme that the player lacks; for one that is owned it is replaced below.
  params.photoPath = theme.emptyLarge;
  if (!theme.isHave) return params;
  // With a background video the picture without its own background is used, as a full picture
  // would cover the video.
  params.photoPath = theme.backgroundVideo ? theme.removeBGImageLarge : theme.imageLarge;
  params.signaturePath = theme.signLarge;
  params.artistPath = theme.artistName;
  if (theme.backgroundVideo) params.backgroundViedeoPath = theme.backgroundVideo->FilePath();
  return params;
}

void GetAlbumItemViewData(const MusicFacts& music, AlbumItemViewParams& params) {
  constexpr int32_t allSuperPerfect = 3;
  int32_t difficult = Ports::GameControl_SelectedDifficult();
  params.albumPath = music.albumPath;
  params.bgColor = music.AlbumColorBg;
  params.fontColor = music.AlbumColorFont;
  params.musicName = music.name;
  params.groupName = music.displayGroupName;
  params.starCount = Ports::GameControl_GetMusicStarCount(music.code, difficult);
  // The 3 replaces only the number that is shown. If difficulty 1 is selected and was cleared all
  // super-perfect, difficult becomes 3, while stars and isCleared are still those of difficulty 1.
  params.difficult = Ports::GameControl_IsAllSuperPerfectCleared(music.code, difficult) ? allSuperPerfect : difficult;
  params.isCleared = Ports::GameControl_IsCleared(music.code, difficult);
}

void GetAlbumStarItemViewData(int32_t index, const MusicFacts* music, int64_t score, int32_t changeCount,
                              AlbumStarItemViewParams& params) {
  params.difficult = Ports::GameControl_SelectedDifficult();
  // Without a song only the difficulty has been written; the other fields keep what the record
  // held before.
  if (!music) return;
  params.albumPath = music->albumPath;
  params.bgColor = music->AlbumColorBg;
  params.fontColor = music->AlbumColorFont;
  params.musicName = music->name;
  params.groupName = music->displayGroupName;
  params.score = score;
  params.index = index;
  // Counts on the codes of the days following one another: index 0 reads DAY1 itself, index 2 the
  // code two further on.
  params.addScore = CommonControl::GetValue(CommonCodes(int32_t(CommonCodes::STARLEAGUE_ADD_SCORE_DAY1) + index), 0);
  params.changeCount = changeCount;
}

namespace {

CardSmallViewParams LeaderCard(const Ranking& ranking) { return Ports::ViewControl_SmallCardOf(ranking.CardItem()); }

// For the player's own row, picture and nickname come from the current user data, so a recent
// change shows even if the ranking is older. Emblem, special code and leader card come from the
// ranking in both cases.
void SetPlayer(const Ranking& ranking, bool isMy, RankingItemParams& params) {
  params.emblemPath = ToEmblemPath(ranking.GetEmblemGroupCode());
  params.profilePath = ToProfilePath(isMy ? Ports::UserControl_ProfileCode() : ranking.ProfileCode());
  params.nickname = isMy ? DataPorts::UserNickname() : ranking.Name();
  params.specialUserCode = ranking.SpecialUserCode();
  params.cardParams = LeaderCard(ranking);
}

void SetRow(const Ranking& ranking, const RankingRow& row, RankingItemParams& params) {
  SetPlayer(ranking, row.type == RankingType::My, params);
  params.place = row.place;
  params.rank = ranking.Rank;
  params.isTransformRefresh = row.sizeRefresh;
  params.score = ranking.Score;
  params.is1stEffect = row.is1stEffect;
  if (NetPorts::IsVimbrelLeague()) params.color = VIMBREL_LEAGUE_COLOR;
}

}  // namespace

void GetRankingItemViewData(const Ranking* ranking, const RankingRow& row, RankingItemParams& params) {
  params.type = row.type;
  // The type is set even for a row without a ranking; nothing else is touched then.
  if (!ranking) return;
  SetRow(*ranking, row, params);
  params.leagueType = LeagueType::WeeklyLeague;
  params.rewardInfo =
      row.leagueClass ? Ports::LeagueWeeklyRewardControl_FindDetailInfo(*row.leagueClass, ranking->Rank) : nullptr;
  params.isPromote = row.isPromote;
  params.isMy = row.type == RankingType::My;
}

void GetArenaRankingItemViewData(const Ranking* ranking, const RankingRow& row, RankingItemParams& params) {
  params.type = row.type;
  if (!ranking) return;
  SetRow(*ranking, row, params);
  params.leagueType = LeagueType::Arena;
  // The record may have served another row before, so a weekly reward left in it is dropped.
  params.rewardInfo = nullptr;
  params.rewardArenaInfo = Ports::ArenaRewardControl_FindDetailInfo(ranking->Rank);
}

// The result has no Ranking of its own, so one is made from the user's data and the leader card of
// the season, and SetPlayer can be used as for any row.
RankingItemParams GetStarRankingItemData(const LeagueResultFacts& result) {
  RankingItemParams params;
  params.type = RankingType::My;
  params.place = RankingPlace::LOBBY_RANK_VIM;
  User player;
  player.objectID = NetPorts::UserObjectID();
  player.nickname = DataPorts::UserNickname();
  player.profileCode = Ports::UserControl_ProfileCode();
  player.leaderCard = result.leaderCard;
  // False although the row is the player's: nickname and profile code were already taken from the
  // current user data above.
  SetPlayer(Ranking(player), false, params);
  params.rank = result.rank;
  params.rate = result.rate;
  params.score = result.score;
  return params;
}

}  // namespace ViewControl
