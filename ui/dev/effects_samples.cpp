/*
 * Samples for what moves or changes colour: a gauge, particles, a slideshow with tips, and themed
 * colours. Each component holds references to its widgets and turns a button's call into one
 * change. The slideshow also prepares a material in its first frame, before it plays for the first
 * time.
 */
#include "ui/widgets/backgrounds.h"
#include "ui/widgets/colours.h"
#include "ui/widgets/gauge_frame.h"
#include "ui/widgets/tip_view.h"

namespace {

class GaugeSample : public Component {
 public:
  Ref<GaugeFrame> gauge;

  // A full gauge starts again at 0.25, not at 0. Quarters are exact in a float, so the fourth step
  // reaches 1 without a rounding error.
  void OnMore() { gauge->SetValue(gauge->Value() >= 1 ? 0.25f : gauge->Value() + 0.25f); }
  FIELDS(GaugeSample, Component, gauge, OnMore)
};
COMPONENT(GaugeSample)

class ParticlesSample : public Component {
 public:
  Ref<ParticleEngine> engine_;

  void OnEmit(bool emits) { emits ? engine_->Play(false) : engine_->Stop(false); }
  FIELDS(ParticlesSample, Component, engine_, OnEmit)
};
COMPONENT(ParticlesSample)

class SlideshowSample : public Component {
 public:
  Ref<ChangeBackgroundView> slides;
  Ref<TipView> tip;
  Ref<Label> rounds;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    auto picture = slides->object()->get<RawImage>();
    // The picture and the dissolve share one material, so what the dissolve changes shows in the
    // picture.
    picture->material = slides->dissolve->material = Material::create("Unlit/Dissolve");
    OnNext();
    // The count lives inside the function and goes up with each call: "Tip 1", "Tip 2" and so on.
    tip->Setup(0, 1, [count = 0]() mutable { return fmt::format("Tip {}", ++count); });
  }
  void OnNext() {
    // Counts before it writes, so the call from the first frame makes "round 1".
    rounds->text = fmt::format("round {}", ++round_);
    slides->Play({Resources::load<Texture>("dev/night"), Resources::load<Texture>("dev/card")}, 1);
  }
  FIELDS(SlideshowSample, Component, slides, tip, rounds, OnNext)

 private:
  int round_ = 0;
};
COMPONENT(SlideshowSample)

class ColoursSample : public Component {
 public:
  Ref<ChangeColorComponent> colours;
  Ref<Label> told;

  void OnPink() { Show("pink", {255, 92, 138, 255}); }
  void OnBlue() { Show("blue", {60, 124, 255, 255}); }
  FIELDS(ColoursSample, Component, colours, told, OnPink, OnBlue)

 private:
  // Sets the colour under the key "theme", so only what is bound to that key can follow.
  void Show(std::string name, Color32 color) {
    colours->SetColor("theme", color);
    told->text = std::move(name);
  }
};
COMPONENT(ColoursSample)

}  // namespace
