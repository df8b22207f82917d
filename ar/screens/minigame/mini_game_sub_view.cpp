#include "ar/screens/minigame/mini_game_sub_view.h"

#include "foundation/format.h"

COMPONENT(ARMiniGameSubView)

void ARMiniGameSubView::Init(Ref<Camera> camera) { uiCanvas->camera = camera; }

std::string ARMiniGameSubView::WithCommas(int32_t number) { return Text::Format("{0:N0}", number); }

Task ARMiniGameSubView::TextIncreaseAnim(float startAt, float endAt, float animTime, Ref<Label> targetText,
                                         Shared<CancellableSignal> signal, std::function<void()> finished) {
  auto show = [&](float value) {
    if (targetText) targetText->text = WithCommas(roundEven(value));
  };
  if (animTime > 0 && startAt <= endAt) {
    show(startAt);
    for (float passed = 0; passed < animTime; co_await endOfFrame()) {
      if (CancellableSignal::IsCanceled(signal)) co_return;
      passed += float(Time::delta());
      show(startAt + std::min(passed, animTime) * (endAt - startAt) / animTime);
    }
  }
  show(endAt);
  finished();
}
