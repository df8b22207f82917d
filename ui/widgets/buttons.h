#pragma once
#include "ui/sprites.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// Flashes over a button that is tapped. It stands beside the button.
class ButtonClickEffect : public ManagedComponent {
 public:
  Ref<Graphic> effectImage;
  float alphaValue = 1;  // of the flash
  float fadeInTime = 0, fadeOutTime = 0;

  void OnPointerClick();
  Task Fade(float time, Action resultCallback);  // waits that long; for CoroutineTaskManager

  void whenEnabled() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(ButtonClickEffect, ManagedComponent, effectImage, alphaValue, fadeInTime, fadeOutTime)

 private:
  float fadeTime_ = 0;  // one for all taps: several waits make it run faster
};

// The button of the card screens, in the looks of an event.
class ButtonEvent : public View {
 public:
  ButtonCache button;
  std::vector<Ref<Image>> boxs;  // may have empty entries
  Ref<Image> effectTop, sparkle;
  Ref<SpritesComponent> effectSprites;  // usual, rating-up

  using View::Refresh;
  void Refresh(const std::string& text, Shared<Sprite>, bool isRatingup);
  void RefreshPrice(const std::string& text);
  FIELDS(ButtonEvent, View, button, boxs, effectTop, sparkle, effectSprites)
};
