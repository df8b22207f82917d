#include "specialstores/packs/rules/clip_choice.h"

int32_t ChooseClip(ClipOrder order, size_t count, int16_t& next, const std::function<int32_t(int32_t)>& random) {
  if (count <= 1) return 0;
  if (order == ClipOrder::Any) return random(int32_t(count));
  if (order != ClipOrder::InTurn) return 0;
  auto turn = next;
  next = size_t(turn) + 1 < count ? int16_t(turn + 1) : int16_t(0);
  return turn;
}
