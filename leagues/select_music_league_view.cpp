#include "leagues/select_music_league_view.h"

#include "leagues/rules/time_left.h"

COMPONENT(SelectMusicLeagueView)
void SelectMusicLeagueView::UpdateRemainingTime(TimeSpan left) { remainingTime->text = DaysToSeconds(left); }
