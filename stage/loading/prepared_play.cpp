#include "stage/loading/prepared_play.h"

const Shared<IngameLoadingDatas>& PreparedPlay() {
  static const auto play = std::make_shared<IngameLoadingDatas>();
  return play;
}

DIFFICULT_MODE ModeOf(Difficult difficult) {
  if (difficult == Difficult::HARD) return DIFFICULT_MODE::Hard;
  return difficult == Difficult::NORMAL ? DIFFICULT_MODE::Normal : DIFFICULT_MODE::Easy;
}
