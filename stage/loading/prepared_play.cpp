#include "stage/loading/prepared_play.h"

const Shared<IngameLoadingDatas>& PreparedPlay() {
  static const auto play = std::make_shared<IngameLoadingDatas>();
  return play;
}
