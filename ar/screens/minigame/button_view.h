#pragma once
#include "foundation/task_manager.h"
#include "ui/managed_component.h"

// What an answer button shows after it was pressed: that the answer was right, or wrong.
class ARMiniGameButtonView : public ManagedComponent {
 public:
  Ref<Object> correctEffect, incorrectEffect;

  void Effect(bool isCorrect, float maintainTime);
  void ResetEffect();
  bool IsAnimFinished() const { return isAnimFinished_; }

  void whenDisabled() override;
  FIELDS(ARMiniGameButtonView, ManagedComponent, correctEffect, incorrectEffect)

 private:
  bool isAnimFinished_ = true;
  std::optional<TaskHandle> effectCoroutine_;
  static Task Show(Ref<ARMiniGameButtonView>, Ref<Object> effect, float maintainTime);
};
