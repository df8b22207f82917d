#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "content/extra_resources.h"
#include "leagues/arena/arena_assists.h"
#include "leagues/arena/screens/arena_join_popup.h"
#include "leagues/arena/screens/arena_ranking_popups.h"
#include "leagues/screens/league_popup.h"
#include "tools/tours/arena_tables.h"
#include "tools/tours/league_samples.h"

// The arena's popups. No button of the game leads to them.
namespace {

using namespace LeagueSamples;
using Heard = PopupGallery::Heard;

constexpr auto highest = LeagueWeeklyClass::CLASS_M3;

// An arena that runs, with pictures of what it costs and gives.
struct Arena {
  static constexpr int16_t firstIcon = 1201, icons = 4, firstFile = 301;

  Arena() {
    std::vector<Shared<ExtraResourceData>> pictures;
    for (int16_t i = 0; i < icons; i++) {
      auto& picture = *pictures.emplace_back(std::make_shared<ExtraResourceData>());
      picture.code = int16_t(firstIcon + i);
      picture.url = fmt::format("file://{}/icon/{}.png", (Paths::build() / "demo").string(), firstFile + i);
    }
    Storage<int16_t, ExtraResourceData>::Open(pictures, [](auto& row) { return row.code; }, std::string(assetTag));
    ExtraResourceControl::Open();
  }
  ~Arena() { ExtraResourceControl::Close(); }

  static ArenaInfoData Info() {
    ArenaInfoData info;
    info.entryLeague = int16_t(highest);
    info.entryFeeValue = {300, 15'000};
    info.entryRewardValue = {10, 120'000};
    info.entryFeeIcon = {firstIcon, firstIcon + 1};
    info.entryRewardIcon = {firstIcon + 2, firstIcon + 3};
    info.helpLocale.fill(121243001);
    info.arenaEndTime = 4'000'000'000'000;
    return info;
  }
  static std::vector<ArenaRewardData> Rewards() {
    std::vector<ArenaRewardData> rows;
    for (int32_t i = 0; i < 12; i++) {
      auto& row = rows.emplace_back();
      row.code = int16_t(i);
      row.gradeMin = i < 3 ? i : (i - 2) * 10;
      if (i < 11) row.gradeMax = i < 3 ? i + 1 : (i - 1) * 10;
      row.rewardValue = 5000 / (i + 1);
      row.rankingLocale = 40103313;
    }
    return rows;
  }

  ArenaTables tables{{Info()}, Rewards()};
};

// The arena is open until the popup is answered.
void Open(const std::string& popup, Shared<PopupParams> params, const Heard& heard) {
  ViewControl::OpenPopup(
      "Custom/" + popup, params,
      ViewControl::TellingResult([heard, arena = std::make_shared<Arena>()](auto& result) { heard(result); }));
}

void ShowEntry(const Heard& heard) {
  auto params = With<ArenaJoinPopup::Params>(0, 40404106);
  params->btnCancelText = T(40404105);
  params->myClass = params->lastClass = highest;
  params->myRankNum = 12;
  params->myScore = 2'147'483'647;
  Open("Popup_Arena_Join", params, heard);
}

void ShowHelp(const Heard& heard) {
  ArenaRewardInfoAssist::Open([heard, arena = std::make_shared<Arena>()] { heard(); });
}

void ShowRanking(const Heard& heard) {
  constexpr int32_t rows = 20, mine = 11;
  auto params = With<ArenaRankingPopup::Params>(40103303, 120104001);
  params->myRank = 131;
  params->slotIndex = mine;
  for (int32_t i = 0; i < rows; i++) {
    auto& row = (i < 3 ? params->topRankingParams : params->rankingItemParams)
                    .emplace_back(Row(i < 3 ? i : 120 + i, i == mine ? RankingType::My : RankingType::None));
    row.score = 9'000'000 - 100'000 * i;
  }
  Open("Popup_Arena_League_Ranking", params, heard);
}

void ShowReversal(const Heard& heard) {
  auto params = With<ArenaRankingReversalPopup::Params>(40103303, 100204001);
  params->highItemParams = Row(5, RankingType::My);
  params->lowItemParams = Row(6);
  params->detail = Text::Format(T(43003045), 1234);
  Open("Popup_Arena_Ranking_Reversal", params, heard);
}

void ShowChoice(const Heard& heard) {
  auto params = With<ArenaSelectMusicPopup::Params>(40103303, 100204001);
  params->buttonNames = {T(40103303), T(30203002)};
  Open("Popup_Arena_SelectMusic", params, heard);
}

ArenaView::Params Tab(bool hasEntered) {
  ArenaView::Params p;
  p.infoMessage = Text::Format(T(43003022), T(40103303));
  p.infoBtnText = p.rewardInfoBtnText = T(40103326);
  p.noRankingMessage = T(40103026);
  p.btnOKText = T(40404106);
  p.myRankHeader = T(40103311);
  p.myRank = "132";
  p.totalScoreHeader = T(40103004);
  p.totalScore = "2,147,483,647";
  p.micHeader = T(40103303);
  p.micReceive = "3/5";
  p.micGiftBtnText = T(120404001);
  p.arenaRankingHeader = T(40103313);
  p.isArenaJoin = p.isArenaMicRefresh = true;
  p.isArenaMyEnterState = hasEntered;
  p.timeFunc = [] { return DateTime(2024, 5, 1); };
  p.leagueEndTime = DateTime(2024, 5, 7);
  p.ranking1stParam = Row(0);
  p.count = 30;
  p.promote = 5;
  p.degrade = 10;
  p.rankingListViewRefreshHandler = [](RankingItemParams& row, int32_t index) { row = Row(index + 1); };
  for (int i = 0; i < 8; i++)
    p.recordParam.slotParams.push_back({.albumPath = i < 6 ? PopupGallery::Picture("song/1_album.jpg") : nullptr,
                                        .noTitle = T(40103039),
                                        .name = "WWWWWWWWWWWWWWWWWWWW",
                                        .score = 998'400});
  return p;
}

// The league's window never shows this tab by itself.
void ShowTab(bool hasEntered, const Heard& heard) {
  auto params = With<LeaguePopup::Params>(40103300, 0);
  params->weeklyLeagueTitle = T(40103301);
  params->arenaTitle = T(40103303);
  params->isArenaLeague = true;
  params->type = LeagueType::Arena;
  ViewControl::OpenPopup("Custom/Popup_League_Weekly", params, ViewControl::TellingResult(heard),
                         [hasEntered](const Ref<Popup>& popup) {
                           auto arena = popup.as<LeaguePopup>()->arena;
                           arena->object()->setActive(true);
                           arena->Refresh(Tab(hasEntered));
                         });
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  auto arenaName = Text::Format(T(43003012), T(43000001));
  return {
      {"the way into the arena",  ShowEntry,                                 {"Custom/Popup_Arena_Join", arenaName, {}, 40404106, 40404105}  },
      {"what the arena is",       ShowHelp,                                  {"Custom/Popup_Arena_Help", arenaName, {}, ""}                  },
      {"the arena is over",       ShowRanking,                               {"Custom/Popup_Arena_League_Ranking", 40103303, {}, 120104001}  },
      {"overtaken in the arena",  ShowReversal,                              {"Custom/Popup_Arena_Ranking_Reversal", 40103303, {}, 100204001}},
      {"for which league",        ShowChoice,                                {"Custom/Popup_Arena_SelectMusic", 40103303, {}, 100204001}     },
      {"the arena's tab, before",
       [](Heard heard) { ShowTab(false, heard); },
       {"Custom/Popup_League_Weekly", 40103300, {}, ""}                                                                                      },
      {"the arena's tab",         [](Heard heard) { ShowTab(true, heard); }, {"Custom/Popup_League_Weekly", 40103300, {}, ""}                },
  };
}};

}  // namespace
