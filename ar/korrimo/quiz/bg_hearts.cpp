/*
 * Starts a task for each child whenever it is enabled; the child fades in while it swings ten
 * times from upright to a random angle and back.
 */
#include "ar/korrimo/quiz/bg_hearts.h"

#include "ar/korrimo/quiz/tweens.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(quiz_BGHerat)

void quiz_BGHerat::whenEnabled() {
  Super::whenEnabled();
  for (auto& heart : object()->children()) startTask(playSeq(heart));
}

Task quiz_BGHerat::playSeq(Ref<Object> heart) {
  constexpr double farthest = 30;  // degrees
  constexpr int times = 10;        // there and back
  // Drawn once for each heart and kept for all its swings: a random value of 0.25 gives -15
  // degrees.
  double turn = (2 * SystemExtension::RandomValue() - 1) * farthest;
  // Not awaited, so the heart swings while it fades in.
  startTask(Move(1, Ease::Linear, Fading(Ref<Graphic>(heart->get<Image>()), 0, 1)));
  for (int i = 0; i < times; ++i) {
    co_await Move(1, Ease::Linear, Rolling(heart, 0, turn));
    co_await Move(1, Ease::Linear, Rolling(heart, turn, 0));
  }
}

}  // namespace korrimo
