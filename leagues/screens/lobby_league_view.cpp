#include "leagues/screens/lobby_league_view.h"

#include "leagues/rules/time_left.h"

COMPONENT(LeagueStarClassView)
COMPONENT(LobbyLeagueView)

void LobbyLeagueView::SetDataFirstRank(const WeeklyLeagueCellView::OnGetParam& onGetParam) {
  leagueClass->object()->setActive(true);
  leagueStarClass->object()->setActive(false);
  firstLobbyLeagueCellView->dataIndex = 0;
  firstLobbyLeagueCellView->SetItem(onGetParam, LeagueZone::Keep, [view = Ref<LobbyLeagueView>(this)](auto row) {
    if (view) view->DoEvent(EVENT::FirstItem, row);
  });
}
void LobbyLeagueView::UpdateRemainingTime(TimeSpan left) { remainingTime->text = DaysToSeconds(left); }
void LobbyLeagueView::Refresh() { scroller->RefreshVisible(); }
