/*
 * Opens the popups of the leagues with sample players, cards and scores, and lists them for the
 * gallery with the texts they must show. Most go through Open, which turns Heard into a result
 * callback; the rewards and the older room are opened by the game's own code and get their
 * callback in another way. Rows, cards and ready-made params come from LeagueSamples. Class
 * indexes and class names are given separately and have to be kept in step by hand.
 */
#include "leagues/league_popups.h"

#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "leagues/players/player_cards.h"
#include "leagues/players/screens/league_user_info_popup.h"
#include "leagues/vimbrel/star_league_reward_assist.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "leagues/weekly/screens/league_jump_up_popups.h"
#include "leagues/weekly/screens/league_ranking_popup.h"
#include "leagues/weekly/screens/league_result_popup.h"
#include "tools/tours/league_samples.h"

// The leagues' popups, with a room of twenty.
namespace {

using namespace LeagueSamples;
using Heard = PopupGallery::Heard;

constexpr auto Picture = &PopupGallery::Picture;

void Open(const std::string& popup, Shared<PopupParams> params, const Heard& heard) {
  ViewControl::OpenPopup("Custom/" + popup, params, ViewControl::TellingResult(heard));
}

// The player's place counts from zero, as the rows do: 7 marks the eighth row. The same number
// goes into myRank, so the popup and its list agree.
void ShowRanking(int32_t mine, const Heard& heard) {
  auto params = With<LeagueRankingPopup::Params>(37102001, 37104001);
  params->trophyIndex = 7;
  params->className = T(10600223);
  params->myRank = mine;
  // Place 7 of twenty lies outside both the first five, 0 to 4, and the last five, 15 to 19.
  params->promote = params->degrade = 5;
  for (int32_t rank = 0; rank < 20; rank++)
    params->itemParams.push_back(Row(rank, rank == mine ? RankingType::My : RankingType::None));
  Open("Popup_League_Ranking", params, heard);
}

void ShowOffer(const Heard& heard) {
  // With takes the title, then OK, then the message, while the table below has the message before
  // OK. Mixing up the two orders shows as wrong texts in the walk.
  auto params = With<LeagueJumpUpPopup::Params>(121242001, 121244001, 121243001);
  params->ticketCount = 3;
  params->lastClassIndex = 10;
  params->lastClassName = T(10600226);
  // Jumps over one class, from 10 to 12. In this file a class name's code is its index plus
  // 10600216, so 12 goes with 10600228.
  params->jumpUpClassIndex = 12;
  params->jumpUpUseLight = true;
  params->jumpUpClassName = T(10600228);
  params->lastColor = params->jumpUpColor = Color(1, 1, 1, 1);
  Open("Popup_League_JumpUp", params, heard);
}
void ShowQuestion(const Heard& heard) {
  auto params = With<LeagueJumpUpUsePopup::Params>(121242002, 121244003, 121243002);
  // With has no place for a Cancel text, so it is set afterwards. The table lists it last, after
  // OK.
  params->btnCancelText = T(121244002);
  params->useBtnX = false;
  params->ticketText = T(121243003);
  params->ticketCount = 1234;
  params->jumpUpClassIndex = 12;
  params->jumpUpUseLight = true;
  params->jumpUpClassName = T(10600228);
  params->jumpUpColor = Color(1, 1, 1, 1);
  Open("Popup_League_JumpUp_Use", params, heard);
}

// One layout for both directions, starting from class 8. Going up gives rank 3 and class 9, going
// down gives rank 18 and class 7; the name's code moves along, to 10600225 or 10600223.
void ShowClass(bool isUp, const Heard& heard) {
  auto params = With<LeagueResultPopup::Params>(30112001, 100304001);
  params->profilePath = Picture("artist/1_profile.jpg");
  params->nickname = "twelveletter";
  params->rank = isUp ? 3 : 18;
  params->isPromote = isUp;
  params->leagueTrophyIndex = 8;
  params->leagueClassName = T(10600224);
  params->updateTrophyIndex = isUp ? 9 : 7;
  params->updateClassName = T(isUp ? 10600225 : 10600223);
  Open("Popup_League_Result", params, heard);
}

void ShowReversal(const Heard& heard) {
  auto params = With<LeagueRankingReversalPopup::Params>(100202001, 100204001);
  // Two neighbours, 3 and 4, with opposite types, so that the rows can be told apart.
  params->highItemParams = Row(3, RankingType::Promote);
  params->lowItemParams = Row(4, RankingType::Degrade);
  Open("Popup_League_Ranking_Reversal", params, heard);
}

void ShowLeaderCard(const Heard& heard) {
  auto params = With<LeagueLeaderCardPopup::Params>(100202001, 100204001);
  params->profilePath = Picture("artist/1_profile.jpg");
  params->nickname = "twelveletter";
  params->score = 998'400;
  // The samples have different numbers, so the card before and the card after aren't built from
  // the same one.
  params->prevCardParams = CardOf(1);
  params->nextCardParams = CardOf(2);
  Open("Popup_League_LeaderCard", params, heard);
}

void ShowGiven(const Heard& heard) {
  // Both the number of headphones and the marked rows come from these two constants, so they can't
  // drift apart.
  constexpr int32_t mine = 5, overtaken = 2;
  auto params = With<GiveHeadphonePopup::Params>(37002001, 37004001, 37003001);
  params->headphone = overtaken;
  params->scrollHeader = T(40103038);
  for (int32_t rank = 0; rank < 20; rank++) {
    // The places right below the player: with 5 and 2 these are 6 and 7, since 5 itself is left
    // out and 8 is too far.
    bool isOvertaken = rank > mine && rank <= mine + overtaken;
    params->itemParams.push_back(Row(rank, rank == mine  ? RankingType::My
                                           : isOvertaken ? RankingType::Degrade
                                                         : RankingType::None));
  }
  Open("Popup_Give_Headphone", params, heard);
}
void ShowTaken(const Heard& heard) {
  auto params = With<TakeHeadphonePopup::Params>(120402001, 120404001);
  // The table builds this message again with the same name. A change to one alone makes the walk
  // report message 0.
  params->message = Text::Format(T(120403001), "twelveletter");
  params->profilePath = Picture("artist/3_profile.jpg");
  params->nickname = "twelveletter";
  params->headphone = 1;
  Open("Popup_Take_Headphone", params, heard);
}

void ShowVimbrelResult(const Heard& heard) {
  auto params = With<StarLeagueRankingPopup::Params>(21700051, 21700052);
  // The popup takes a single row and not a list. Place and rate are set after Row has filled it,
  // so they replace whatever it put there.
  params->itemParams = Row(54'320, RankingType::My);
  params->itemParams.place = RankingPlace::LOBBY_RANK_VIM;
  params->itemParams.rate = 54.3;
  Open("Popup_StarLeague_Ranking", params, heard);
}
void ShowFee(const Heard& heard) {
  auto params = With<StarLeagueFeePlayPopup::Params>(21700040, 21700037, 21700036);
  // Set apart from With, like the other Cancel texts here.
  params->btnCancelText = T(186000023);
  params->paymentCat = 3;
  params->price = 1500;
  Open("Popup_StarLeague_FeePlay", params, heard);
}

void ShowPlayer(const Heard& heard) {
  // The title's code 0 only fills the place; the next line replaces it with a nickname.
  auto params = With<LeagueUserInfoPopup::Params>(0, 21600000);
  // The table spells this nickname out as a run of W, so the second sample's name and that entry
  // have to change together. Such wide letters show whether a long name still fits.
  params->title = Row(2).nickname;
  params->titleProfilePath = Picture("artist/3_profile.jpg");
  params->getInfoBasicParams = [](auto& card) {
    // Has to come first: it fills the card as a whole, and the lines after it put in what this
    // player should show.
    FillBasicCard(card, {});
    card.profilePath = Picture("artist/3_profile.jpg");
    card.nickname = Row(2).nickname;
    card.trophyIndex = 13;
    card.className = T(10600229);
    card.statusDesc = T(121243001);
    card.mainCardParams = CardOf(3);
    // Fourteen copies of one card, which fills the list without needing as many samples.
    card.mainThemeCardList.assign(14, CardOf(3));
  };
  params->getInfoStatisticsParams = [](auto& card) { FillStatisticsCard(card, {}); };
  params->getInfoTotalScoreParams = [] {
    // The score is the largest number that 32 bits with a sign can hold, written out as text to
    // try the widest case.
    return InfoTotalScoreView::Params{
        .titleText = T(40103004), .scoreText = "2,147,483,647", .btnRewardInfoText = T(40103308)};
  };
  params->getInfoTopScoreParams = [] {
    // Only the weekly side gets records. The other is left empty, with the switch between them
    // enabled.
    return InfoTopScoreView::Params{.btnSwitchEnable = true,
                                    .btnSwitchText = T(43000001),
                                    .weeklyRecordViewParam = RecordsOf(nullptr, 5),
                                    .arenaRecordViewParam = {}};
  };
  Open("Popup_League_UserInfo", params, heard);
}

// The room of the week in its older window, which no button opens.
void ShowOldRoom(const Heard& heard) {
  // The older window takes league data instead of params, so the room is built as LeagueWeeklyInfo
  // with as many rows as LeagueControl allows. Ids start at 1, so no player has the id 0.
  LeagueWeeklyInfo info;
  info.leagueClass = LeagueWeeklyClass::CLASS_G2;
  for (int32_t i = 0; i < LeagueControl::MaxCount; i++) {
    auto& row = info.ranking.emplace_back();
    row.objectID = 1 + i;
    row.nickname = Row(i).nickname;
    // The sample's score is cast because braces refuse a conversion that could lose digits.
    row.score = {int32_t(Row(i).score)};
  }
  LeagueControl::Open(info);
  // The data has to be in place before this call, which is expected to leave the window open and
  // focused for the next line.
  LeagueControl::OnWeeklyLeague();
  // This way of opening takes no callback, so it is attached to the open popup. It has to happen
  // before the walk answers, or nothing would be heard.
  Popup::Focused()->ResultCallback = ViewControl::TellingResult(heard);
}

// The entries need a function that takes only Heard, so lambdas supply the extra argument of
// ShowRanking and ShowClass. The two reward windows call back without a result: heard() then
// records an empty text, and the walk checks only that it came once. The inner lambdas copy heard,
// as it is a parameter that is gone when the answer comes, but the copy writes to the same list.
PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"last week's room",
       [](Heard heard) { ShowRanking(7, heard); },
       {"Custom/Popup_League_Ranking", 37102001, {}, 37104001}                                                                                                                     },
      {"a jump is offered",             ShowOffer,                              {"Custom/Popup_League_JumpUp", 121242001, {121243001}, 121244001}                                  },
      {"a jump, really?",
       ShowQuestion,                                                            {"Custom/Popup_League_JumpUp_Use", 121242002, {121243002}, 121244003, 121244002}                   },
      {"a higher class",
       [](Heard heard) { ShowClass(true, heard); },
       {"Custom/Popup_League_Result", 30112001, {}, 100304001}                                                                                                                     },
      {"a lower class",
       [](Heard heard) { ShowClass(false, heard); },
       {"Custom/Popup_League_Result", 30112001, {}, 100304001}                                                                                                                     },
      {"somebody was overtaken",        ShowReversal,                           {"Custom/Popup_League_Ranking_Reversal", 100202001, {}, 100204001}                                 },
      {"another leader card",           ShowLeaderCard,                         {"Custom/Popup_League_LeaderCard", 100202001, {}, 100204001}                                       },
      {"headphones for the overtaken",  ShowGiven,                              {"Custom/Popup_Give_Headphone", 37002001, {37003001}, 37004001}                                    },
      {"a headphone from a rival",
       ShowTaken,                                                               {"Custom/Popup_Take_Headphone", 120402001, {Text::Format(T(120403001), "twelveletter")}, 120404001}},
      {"a place in the Vimbrel league", ShowVimbrelResult,                      {"Custom/Popup_StarLeague_Ranking", 21700051, {}, 21700052}                                        },
      {"a play that costs something",
       ShowFee,                                                                 {"Custom/Popup_StarLeague_FeePlay", 21700040, {21700036}, 21700037, 186000023}                     },
      {"rewards of the weekly league",
       [](Heard heard) { LeagueRewardInfoAssist::Open([heard] { heard(); }); },
       {"Custom/Popup_League_Reward_Info", 21700208, {}, ""}                                                                                                                       },
      {"another player",                ShowPlayer,                             {"Custom/Popup_League_UserInfo", "WWWWWWWWWWWWWWWWWWWW", {}, ""}                                   },
      {"the room in its older window",  ShowOldRoom,                            {"Custom/Popup_League_Weekly_Old", 37102001, {}, ""}                                               },
      {"rewards of the Vimbrel league",
       [](Heard heard) { StarLeagueRewardAssist::Open([heard] { heard(); }); },
       {"Custom/Popup_StarLeague_Reward", 21700031, {21700032}, 21700033}                                                                                                          },
  };
}};

}  // namespace
