#include "ar/screens/minigame/button_view.h"

COMPONENT(ARMiniGameButtonView)

void ARMiniGameButtonView::Effect(bool isCorrect, float maintainTime) {
  CoroutineTaskManager::RemoveTask(effectCoroutine_);
  effectCoroutine_ =
      CoroutineTaskManager::AddTask(Show(this, isCorrect ? correctEffect : incorrectEffect, maintainTime));
}

Task ARMiniGameButtonView::Show(Ref<ARMiniGameButtonView> self, Ref<Object> effect, float maintainTime) {
  self->isAnimFinished_ = false;
  self->ResetEffect();
  if (effect) {
    effect->setActive(true);
    co_await seconds(maintainTime);
    if (!self) co_return;
    effect->setActive(false);
  }
  self->isAnimFinished_ = true;
}

void ARMiniGameButtonView::ResetEffect() {
  for (auto& effect : {correctEffect, incorrectEffect})
    if (effect) effect->setActive(false);
}

void ARMiniGameButtonView::whenDisabled() {
  CoroutineTaskManager::RemoveTask(effectCoroutine_);
  ResetEffect();
  Super::whenDisabled();
}
