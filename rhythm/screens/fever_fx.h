#pragma once
#include "rhythm/screens/perspective2d_particle.h"
#include "widgets/displays/ui_frame_animation_gauge.h"
#include "widgets/displays/ui_gauge_normalized_action.h"
#include "widgets/displays/ui_sprite_color.h"

class IngameWidgets;

// A gauge that moves to its new value, if it has a mover. `force`: it is there at once.
void SetGauge(UIFrameAnimationGauge&, Ref<UIGaugeNormalizedAction>, double value, bool force);
void UpdateGauge(UIFrameAnimationGauge&, Ref<UIGaugeNormalizedAction>);  // in every frame

// How the play screen looks on one level of the fever. One level has the focus. The gauges of those below it are full,
// those above it are empty.
class FeverFx : public Component {
 public:
  Color PressBeamColor;  // of the lanes under a finger
  float BgAlpha = 0;     // of the dark background
  Ref<UIFrameAnimationGauge> Gauge;
  Ref<UIGaugeNormalizedAction> GaugeAction;
  WidgetUICache ColorBgs;  // a coloured background, with its particles; both may be absent
  Ref<Perspective2dParticle> Particle;
  Name TextSpriteName;  // of the fever word
  float TextAnimSpeed = 1;
  WidgetUICache TopRaveBonusText;  // shows while the level has the focus; may be absent
  int32_t NoteIndex = 0, LongStartIndex = 0, LongNoteIndex = 0,
          LongLineIndex = 0;  // where its notes begin in the atlas

  bool IsFocused = false;

  void Init(const IngameWidgets&, double firstGaugeValue);
  // Fades take the given seconds; 0: at once.
  void SetFocus(const IngameWidgets&, double fadeTime);
  void Up(double fadeTime);    // the fever rises above it
  void Hide(double fadeTime);  // or falls below it

  bool IsFade() const { return FadeTimeStart != 0; }
  void UpdateFade(const IngameWidgets&);

  FIELDS(FeverFx, Component, PressBeamColor, BgAlpha, Gauge, GaugeAction, ColorBgs, Particle, TextSpriteName,
         TextAnimSpeed, TopRaveBonusText, NoteIndex, LongStartIndex, LongNoteIndex, LongLineIndex)

 private:
  Ref<UISpriteColor> ColorBgsColor;  // beside the background
  AtlasSprite TextSprite;
  double FadeTimeStart = 0, FadeTimeLength = 0;  // a start of 0: no fade is running
  float FadeAlphaStart = 0, FadeAlphaLength = 0;
  float FadeDarkBgAlphaStart = 0, FadeDarkBgAlphaEnd = 0;
  bool IsFadeOut = false;

  void LoseFocus(double fadeTime);
  void FadeIn(const IngameWidgets&, double fadeTime);
  void FadeOut(double fadeTime);
  void StartFade(bool isOut, float alphaLength, double fadeTime);
  void SetForceAlpha(float);
};
