/*
 * Flashes an image on a click and fills an event button with its text, pictures and price. A click
 * starts the fade-in and, beside it, the Fade task, which waits and then clears the image.
 */
#include "ui/widgets/buttons.h"

#include "foundation/task_manager.h"

void ButtonClickEffect::whenEnabled() {
  Super::whenEnabled();
  effectImage->fadeAlphaTo(0, 0);
}

bool ButtonClickEffect::pointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::Click) OnPointerClick();
  return Super::pointer(event);
}

void ButtonClickEffect::OnPointerClick() {
  effectImage->fadeAlphaTo(alphaValue, fadeInTime);
  // The wait counts from the click, not from the end of the fade-in: with times of 0.1 and 0.5, a
  // single flash is cleared after 0.5.
  CoroutineTaskManager::AddTask(Fade(fadeOutTime, [this] { effectImage->fadeAlphaTo(0, 0); }));
}

Task ButtonClickEffect::Fade(float time, Action resultCallback) {
  Ref<ButtonClickEffect> self = this;
  for (fadeTime_ = 0; fadeTime_ < time;) {
    co_await endOfFrame();
    if (!self) co_return;
    fadeTime_ += float(Time::unscaledDelta());
  }
  resultCallback();
}

void ButtonEvent::Refresh(const std::string& text, Shared<Sprite> sprite, bool isRatingup) {
  button.SetText(text);
  for (auto& box : boxs)
    if (box) box->sprite = sprite;
  sparkle->object()->setActive(isRatingup);
  effectTop->sprite = effectSprites->GetSprite(isRatingup ? 1 : 0);
}

void ButtonEvent::RefreshPrice(const std::string& text) { button.SetPrice(text); }

COMPONENT(ButtonClickEffect)
COMPONENT(ButtonEvent)
