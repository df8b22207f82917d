#include "carddata/widgets/fit_deck.h"

void FitDeck(const Ref<Object>& deck, const std::vector<Vec2>& places, Vec2 cardInterval) {
  if (places.empty()) return;
  Vec2 least{1e9, 1e9}, most{-1e9, -1e9};
  for (auto at : places) {
    least = {std::min(least.x, at.x), std::min(least.y, at.y)};
    most = {std::max(most.x, at.x), std::max(most.y, at.y)};
  }
  Rect room = deck->parent()->rect();
  double scale =
      std::min(room.width / (most.x - least.x + cardInterval.x), room.height / (most.y - least.y - cardInterval.y));
  deck->setLocalScale({scale, scale, 1});
  deck->setAnchoredPosition({-scale * (least.x + most.x) / 2, -scale * (least.y + most.y) / 2});
}
