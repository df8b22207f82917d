/*
 * Builds sample parameters for each battle popup and lists them in a PopupGallery, from the
 * ranking through the search for an opponent to the verdict. A Show function fills the parameters,
 * often starting from With, and opens the popup with heard as the receiver of the result. What
 * can't be given as a parameter is set in a further callback that gets the opened popup. The table
 * at the end names path, title and buttons again, taking them from the same ids or lookups as the
 * functions, so both have to be kept in step.
 */
#include "app/texts/locale.h"
#include "battle/screens/download_popup.h"
#include "battle/screens/judgment_popups.h"
#include "battle/screens/matching_popups.h"
#include "battle/screens/music_battle_popup.h"
#include "battle/screens/reward_popup.h"
#include "battle/screens/season_popups.h"
#include "tools/tours/gallery_popups.h"

// The popups of the live battle, with made-up contents.

namespace {

using namespace PopupTexts;
using Heard = PopupGallery::Heard;

// Title and button come from a popup number through PopupTexts, and the table calls the same
// TitleOf and ButtonOf with the same number. Popups whose texts have plain ids of their own fill
// their parameters without it.
template <class Params>
Shared<Params> With(int32_t popup) {
  auto params = std::make_shared<Params>();
  params->title = TitleOf(popup);
  params->btnOkText = ButtonOf(popup);
  return params;
}

// Makes a list of a hundred rows, long enough to scroll. Wins fall by ten with each rank, from
// 9,990 at rank 1 to 9,000 at rank 100, so the order agrees with the numbers. Rank 1 is marked as
// first and rank 5 as selected, under another name, which shows both marks apart.
MusicBattleRankingView::Params Ranking() {
  MusicBattleRankingView::Params p{.globalTitle = T(185000114), .paramsList = {}};
  for (int64_t rank = 1; rank <= 100; ++rank) {
    // The reference is good only until the next emplace_back, which may move the rows; it is taken
    // anew in each round.
    auto& row = p.paramsList.emplace_back();
    row.isPlayer = true;
    row.rank = rank;
    row.isFirst = rank == 1;
    row.isSelect = rank == 5;
    row.nickname.nickName = rank == 5 ? "Mina" : "twelveletter";
    row.win = Text::Format(T(185000104), 10'000 - 10 * rank);
    row.draw = Text::Format(T(185000105), 120);
    row.lose = Text::Format(T(185000106), 1200);
    row.time = "2026.12.23 22:18:43";
  }
  return p;
}
void ShowBattle(const Heard& heard) {
  auto params = std::make_shared<MusicBattlePopup::Params>();
  params->title = T(185000102);
  params->subTitle = "Season 4: Winter Duel";
  // The parts of this popup are given as functions, so it can fetch each when needed. Ranking fits
  // as a plain function pointer because it takes nothing and captures nothing.
  params->rankingParam = &Ranking;
  params->musicListParam = [] {
    return MusicBattleMusicListView::Songs(5, {PopupGallery::Picture("song/21_album.jpg"), "Lumen", "Polar Star"});
  };
  params->myParam = [] {
    return MusicBattleMyView::Params{.profile = PopupGallery::Picture("artist/1_player.png"),
                                     .nickname = "twelveletter",
                                     .rank = Text::Format(T(185001103), "12,345"),
                                     .rate = Text::Format(T(185000110), "45.7"),
                                     .winTitle = T(185000111),
                                     .drawTitle = T(185000112),
                                     .loseTitle = T(185000113),
                                     .win = "1,238",
                                     .draw = "12",
                                     .lose = "1,031"};
  };
  params->infoParam = [] {
    // A fixed clock keeps the picture the same on any day: from nine o'clock on the 24th to the
    // start of the 31st, six days and fifteen hours remain.
    auto now = [] { return DateTime(2026, 12, 24, 9); };
    // Availability is simply set, not worked out from the playtimes: nine o'clock lies outside all
    // three periods in the text, and the battle still counts as open.
    return MusicBattleInfoView::Params{.isAvaliable = true,
                                       .remainingCount = "10/10",
                                       .period = "2026.12.01 ~ 2026.12.31",
                                       .seasonEndTime = DateTime(2026, 12, 31),
                                       .playtimeTitle = T(185000103),
                                       .playtime = "12:00:00 ~ 14:00:00, 18:00:00 ~ 20:00:00, 22:00:00 ~ 02:00:00",
                                       .timeFunc = now,
                                       .timeEnd = {}};
  };
  params->myInfoText = T(185000107);
  params->musicListText = T(185000108);
  params->rewardText = T(185000101);
  params->startText = T(185000121);
  params->isHelpButton = true;
  ViewControl::OpenPopup("Custom/Popup_MusicBattle", params, heard);
}
// Plain PopupParams with nothing filled in, as this popup is given no texts; the table has an
// empty title and button to match.
void ShowEnd(const Heard& heard) {
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_End", std::make_shared<PopupParams>(), heard);
}
void ShowSeason(const Heard& heard) {
  auto params = With<MusicBattleInfoPopup::Params>(2212);
  params->startTitle = T(185000002);
  params->musicBattleText = T(185000003);
  params->seasonTitle = "Season 4: Winter Duel";
  params->message = T(185000004);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Info", params, heard);
}
void ShowSeasonResult(const Heard& heard) {
  auto params = With<MusicBattleResultPopup::Params>(2208);
  params->endTitle = Text::Format(T(185001102), "Season 4: Winter Duel");
  params->rank = Text::Format(T(185001103), "12,345");
  params->rate = Text::Format(T(185000110), "4.6");
  params->desc = T(185001105);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Result", params, heard);
}
// With has put in an OK text, which is emptied again because the table lists this popup without a
// button.
void ShowRewards(const Heard& heard) {
  auto params = With<MusicBattleRewardPopup::Params>(2202);
  params->btnOkText = "";
  params->rankingRewardText = T(185000302);
  auto icon = PopupGallery::Picture("song/21_album.jpg");
  // One row copied 31 times. Its third place has no picture and no text, so the row also shows
  // what happens when a rank gives two gifts instead of three.
  params->rows.assign(31, {.icons = {{{icon, "5,500"}, {icon, "60"}, {nullptr, ""}}}, .winText = "1000 ~ 9999 wins"});
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Reward", params, heard);
}
void ShowDownload(const Heard& heard) {
  auto params = With<MusicBattleDownloadPopup::Params>(2210);
  // Index 1 picks the second button text of the same popup number, used here for cancelling; With
  // has already taken the first for OK.
  params->btnCancelText = ButtonOf(2210, 1);
  params->musicParams.assign(30, {PopupGallery::Picture("song/21_album.jpg"), "Lumen", "Midnight Signal"});
  params->downloadSize = Text::Format(T(185000502), "123.4");
  params->tip = T(185000503);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Download", params, heard);
}

// The state is a template argument, so each state yields a plain function that can stand in the
// table without a wrapping lambda. The texts for searching, found, cancelling and failure are
// filled in whatever the state, and SetState chooses among them.
template <MusicBattleMatchingPopup::STATE state>
void ShowMatching(const Heard& heard) {
  auto p = std::make_shared<MusicBattleMatchingPopup::Params>();
  p->title = T(185000601);
  p->useBtnX = false;
  p->findingUserText = T(185000602);
  p->findedUserText = T(185000603);
  p->matchingDoneText = T(185000605);
  p->tipOnMessageCallback = [] { return T(185000503); };
  p->btnReadyToCancelText = T(185000606);
  p->matchingCancelDescText = T(185000702);
  p->btnBackToMatchingText = T(185000703);
  p->btnMatchingCancelText = T(185000704);
  p->matchingFailDescText = T(185000902);
  p->btnMatchingFailText = T(185000903);
  // The X button is switched off, but going back still runs its handler. The focused popup is
  // looked up when that happens, since none exists yet while the parameters are built.
  p->onBack = [] { Popup::Focused()->OnX(); };
  // The state isn't among the parameters, so it is set on the popup itself once this callback
  // receives it.
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Matching", p, heard,
                         [](Ref<Popup> popup) { popup.as<MusicBattleMatchingPopup>()->SetState(state); });
}
void ShowWaitingLine(const Heard& heard) {
  auto params = std::make_shared<MusicBattleMatchingWaitPopup::Params>();
  params->title = T(185000601);
  params->useBtnX = false;
  params->message = T(185000611);
  params->btnCancelText = T(185000612);
  params->tipText = T(185000613);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_MatchingWait", params, heard, [](Ref<Popup> popup) {
    // The number of people waiting is written straight into the text object, as it is no part of
    // the parameters either.
    popup.as<MusicBattleMatchingWaitPopup>()->userWaitingText->text = Text::Format(T(185000614), 1234);
  });
}

// Here the state travels in the parameters, unlike in ShowMatching, so no callback is needed. The
// score is a finished text, commas included.
template <MusicBattleResultState state>
void ShowVerdict(const Heard& heard) {
  auto params = With<MusicBattleJudgmentPopup::Params>(2214);
  params->useBtnX = false;
  params->nicknameParam.nickName = "Mina";
  params->albumImage = PopupGallery::Picture("song/21_album.jpg");
  params->musicTitle = "Midnight Signal";
  params->score = "502,150";
  params->state = state;
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Judgment", params, heard);
}
void ShowOvertaking(const Heard& heard) {
  auto params = With<MusicBattleReversalPopup::Params>(2211);
  params->useBtnX = false;
  // Refers to the upper row inside the parameters, so what is set through it needs no copying
  // back.
  auto& mine = params->highItemParams;
  mine.isPlayer = mine.isSelect = mine.isPromote = true;
  mine.nickname.nickName = "Mina";
  mine.rank = 98;
  mine.win = "12 W", mine.draw = "1 D", mine.lose = "3 L";
  // Copy only after the upper row is complete: the lower one takes over name and results, then
  // loses the two marks and moves to rank 99, directly below 98. Anything set on the upper row
  // later would be missing here.
  params->lowItemParams = mine;
  params->lowItemParams.isSelect = params->lowItemParams.isPromote = false;
  params->lowItemParams.rank = 99;
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Reversal", params, heard);
}

// STATE and State differ only in case: the first belongs to the matching popup, the second to the
// verdict. Several entries share a path and differ in the template argument alone.
PopupGallery popups{[]() -> PopupGallery::Entries {
  using STATE = MusicBattleMatchingPopup::STATE;
  using State = MusicBattleResultState;
  constexpr const char *matching = "Custom/Popup_MusicBattle_Matching", *verdict = "Custom/Popup_MusicBattle_Judgment";
  // After the path and title come the texts, the OK button and, where there is one, the cancel
  // button. The waiting line has an empty OK and only a cancel text, while the songs have both.
  return {
      {"Battle",                     ShowBattle,                        {"Custom/Popup_MusicBattle", 185000102, {}, ""}                                            },
      {"Battle: the end",            ShowEnd,                           {"Custom/Popup_MusicBattle_End", "", {}, ""}                                               },
      {"Battle: a season begins",
       ShowSeason,                                                      {"Custom/Popup_MusicBattle_Info", TitleOf(2212), {185000004}, ButtonOf(2212)}              },
      {"Battle: it has ended",
       ShowSeasonResult,                                                {"Custom/Popup_MusicBattle_Result", TitleOf(2208), {}, ButtonOf(2208)}                     },
      {"Battle: its rewards",        ShowRewards,                       {"Custom/Popup_MusicBattle_Reward", TitleOf(2202), {}, ""}                                 },
      {"Battle: songs",
       ShowDownload,                                                    {"Custom/Popup_MusicBattle_Download", TitleOf(2210), {}, ButtonOf(2210), ButtonOf(2210, 1)}},
      {"Battle: who plays?",         ShowMatching<STATE::Matching>,     {matching, 185000601, {}, ""}                                                              },
      {"Battle: found",              ShowMatching<STATE::MatchingDone>, {matching, 185000601, {}, ""}                                                              },
      {"Battle: nobody found",       ShowMatching<STATE::MatchingFail>, {matching, 185000601, {}, ""}                                                              },
      {"Battle: the waiting line",
       ShowWaitingLine,                                                 {"Custom/Popup_MusicBattle_MatchingWait", 185000601, {185000611}, "", 185000612}           },
      {"Battle: won",                ShowVerdict<State::Win>,           {verdict, TitleOf(2214), {}, ButtonOf(2214)}                                               },
      {"Battle: lost",               ShowVerdict<State::Lose>,          {verdict, TitleOf(2214), {}, ButtonOf(2214)}                                               },
      {"Battle: somebody overtaken",
       ShowOvertaking,                                                  {"Custom/Popup_MusicBattle_Reversal", TitleOf(2211), {}, ButtonOf(2211)}                   },
  };
}};

}  // namespace
