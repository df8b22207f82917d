#pragma once
#include "foundation/types.h"
#include "ui/view.h"

// How the player stands in the Vimbrel league, above its songs.
class SelectMusicLeagueView : public View {
 public:
  Ref<Label> remainingTime, ranking, totalScore;

  void UpdateRemainingTime(TimeSpan);  // days, hours, minutes and seconds
  FIELDS(SelectMusicLeagueView, View, remainingTime, ranking, totalScore)
};
