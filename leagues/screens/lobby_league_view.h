#pragma once
#include "leagues/screens/league_views.h"

// The room of the week as a panel beside the lobby, with its first place above the others. No screen has it now: the
// lobby has a button that opens the league's window.

class LeagueStarClassView : public View {  // the player's place in the Vimbrel league
 public:
  Ref<Label> ranking;
  FIELDS(LeagueStarClassView, View, ranking)
};

class LobbyLeagueView : public LeagueTabView {
 public:
  enum class EVENT : int32_t { Item, ToggleArena, FirstItem };  // the first as of every list of a league

  void SetDataFirstRank(const WeeklyLeagueCellView::OnGetParam&);
  void UpdateRemainingTime(TimeSpan);
  void Refresh() override;  // the rows that are seen
  void OnToggleArena() { DoEvent(EVENT::ToggleArena); }

  Ref<Label> header, rewardInfo, startRewardInfo;
  Ref<LeagueClassView> leagueClass;
  Ref<LeagueStarClassView> leagueStarClass;
  Ref<Toggle> toggleButton, toggleArenaButton;
  Ref<Object> arenaStateBase;
  Ref<WeeklyLeagueCellView> firstLobbyLeagueCellView;
  FIELDS(LobbyLeagueView, LeagueTabView, header, rewardInfo, startRewardInfo, leagueClass, leagueStarClass,
         toggleButton, toggleArenaButton, arenaStateBase, firstLobbyLeagueCellView, OnToggleArena)
};
