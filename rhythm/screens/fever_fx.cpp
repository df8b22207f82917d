/*
 * Switches the look of the play screen to one fever level and back, fading its coloured background
 * in and out. Init must come first, since it finds the colour component that the fades read.
 * SetFocus starts a fade in, Up and Hide start a fade out, and UpdateFade moves either one on
 * until it clears FadeTimeStart. The gauges run separately through SetGauge and UpdateGauge.
 */
#include "rhythm/screens/fever_fx.h"

#include "rhythm/ingame_view.h"
#include "rhythm/screens/ingame_widgets.h"

COMPONENT(FeverFx)

void SetGauge(UIFrameAnimationGauge& gauge, Ref<UIGaugeNormalizedAction> action, double value, bool force) {
  if (force || !action) {
    gauge.SetValue(value);
    if (action) action->Set(value);
  } else if (!action->Play(value, Time::now())) {
    gauge.SetValue(action->Value());
  }
}

void UpdateGauge(UIFrameAnimationGauge& gauge, Ref<UIGaugeNormalizedAction> action) {
  if (action && action->IsAction()) {
    action->Update(Time::now());
    gauge.SetValue(action->Value());
  }
  gauge.Animate();
}

void FeverFx::Init(const IngameWidgets& screen, double firstGaugeValue) {
  IsFocused = false;
  FadeTimeStart = FadeTimeLength = 0;
  if (ColorBgs) {
    ColorBgsColor = ColorBgs.gameObject->get<UISpriteColor>();
    ColorBgsColor->SetAlpha(0);
    ColorBgs.Show(false);
  }
  SetForceAlpha(0);
  // If the atlas or the sprite is missing, TextSprite stays empty and SetFocus leaves the word's
  // picture alone.
  if (screen.FeverText.sprite && screen.FeverText.sprite->Atlas())
    TextSprite = screen.FeverText.sprite->Atlas()->GetSprite(TextSpriteName);
  SetGauge(*Gauge, GaugeAction, firstGaugeValue, true);
}

// --- The focus.

void FeverFx::SetFocus(const IngameWidgets& screen, double fadeTime) {
  // Calling this again on the focused level starts no new fade, but the shared widgets below are
  // set once more.
  if (!IsFocused) {
    IsFocused = true;
    FadeIn(screen, fadeTime);
    TopRaveBonusText.Show(true);
  }
  // During a fade UpdateFade drives this alpha, and setting it here would make it jump.
  if (!IsFade()) screen.FeverBg.widget->SetAlpha(BgAlpha);
  if (TextSprite) screen.FeverText.sprite->SetSprite(TextSprite);
  // Takes over the colour but keeps the alpha the track has at the moment.
  for (auto& track : screen.TouchTracks)
    track.widget->color = {PressBeamColor.r, PressBeamColor.g, PressBeamColor.b, track.widget->Alpha()};
  Gauge->Play(0);
  if (auto loop = screen.TopRaveTextLoopAnim.animation; loop && loop->clip) {
    auto state = loop->state(loop->clip->name);
    state->time = loop->clip->length / 2;
    state->speed = TextAnimSpeed;
  }
}

void FeverFx::LoseFocus(double fadeTime) {
  if (!IsFocused) return;
  IsFocused = false;
  FadeOut(fadeTime);
  TopRaveBonusText.Show(false);
}

void FeverFx::Up(double fadeTime) {
  // Does nothing on a level without the focus, so Up and Hide can be called on such levels just to
  // set their gauges.
  LoseFocus(fadeTime);
  SetGauge(*Gauge, GaugeAction, 1, true);
}

void FeverFx::Hide(double fadeTime) {
  LoseFocus(fadeTime);
  SetGauge(*Gauge, GaugeAction, 0, true);
  Gauge->Stop();
}

// --- The coloured background comes and goes.

void FeverFx::SetForceAlpha(float alpha) {
  if (ColorBgsColor) ColorBgsColor->ForceAlpha = alpha;
  if (Particle) Particle->ForceAlpha = alpha;
}

void FeverFx::FadeIn(const IngameWidgets& screen, double fadeTime) {
  if (!ColorBgs) return;
  ColorBgs.Show(true);
  if (IngameView::EnableRaveParticle && Particle) {
    constexpr double all = 100;  // so many times the usual number of one frame
    Particle->Clear();
    Particle->StartRandom(Time::now(), all, all);
  }
  if (fadeTime <= 0) {
    FadeTimeStart = 0;
    SetForceAlpha(1);
  } else if (ColorBgsColor->ForceAlpha < 1) {
    // Covers just the alpha still missing, so a fade out that is interrupted turns round without a
    // jump.
    StartFade(false, 1 - ColorBgsColor->ForceAlpha, fadeTime);
    FadeDarkBgAlphaStart = screen.FeverBg.widget->Alpha();
    FadeDarkBgAlphaEnd = BgAlpha;
  }
}

void FeverFx::FadeOut(double fadeTime) {
  if (!ColorBgs) return;
  if (fadeTime > 0 && ColorBgsColor->ForceAlpha > 0) return StartFade(true, ColorBgsColor->ForceAlpha, fadeTime);
  FadeTimeStart = 0;
  SetForceAlpha(0);
  ColorBgs.Show(false);
}

void FeverFx::StartFade(bool isOut, float alphaLength, double fadeTime) {
  IsFadeOut = isOut;
  FadeAlphaStart = ColorBgsColor->ForceAlpha;
  FadeAlphaLength = alphaLength;
  FadeTimeStart = Time::now();
  // The time shrinks with the distance, which keeps the speed the same: from 0.25 to 1 with a
  // fadeTime of 2 takes 1.5 s.
  FadeTimeLength = double(alphaLength) * fadeTime;
}

void FeverFx::UpdateFade(const IngameWidgets& screen) {
  if (!IsFade()) return;
  // The length is above 0 here, because StartFade is called just for a positive time and a
  // positive distance.
  double progress = (Time::now() - FadeTimeStart) / FadeTimeLength;
  if (progress >= 1) {
    progress = 1;
    FadeTimeStart = FadeTimeLength = 0;
  }
  SetForceAlpha(FadeAlphaStart + float(progress) * (IsFadeOut ? -FadeAlphaLength : FadeAlphaLength));
  // The dark background is shared by the levels, so the one fading in moves it and the one fading
  // out leaves it alone.
  if (!IsFadeOut)
    screen.FeverBg.widget->SetAlpha(float(lerp(FadeDarkBgAlphaStart, FadeDarkBgAlphaEnd, progress)));
  else if (progress == 1)
    ColorBgs.Show(false);
}
