#include "cards/screens/theme_exchange_popup.h"

#include "engine/particle_drift.h"
#include "foundation/task_manager.h"

COMPONENT(ThemeExchangePopup)
static const Layouts::For<ThemeExchangePopup> popup{"Prefabs/Popup/Custom/Popup_Theme_Exchange"};

void ThemeExchangePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  ready->setActive(true);
  result->setActive(false);
  card->Refresh(params->cardParam);
  beforeCard->Refresh(params->cardParam);
  btnExchange.SetText(params->btnExchangeText);
  btnExchange.SetInteractable(true);
  btnOk.SetInteractable(false);
}

void ThemeExchangePopup::RefreshCard(const CardLargeViewParams& now, Action shown) {
  ready->setActive(false);
  result->setActive(true);
  afterCard->Refresh(now);
  EngineExtension::ForcePlay(resultAnim, true);
  CoroutineTaskManager::AddTask(Reveal(this, std::move(shown)));
}

void ThemeExchangePopup::ShowSide(bool isFront) {
  resultCardFront->setActive(isFront);
  resultCardRear->setActive(!isFront);
}

// Not a task of the popup's own: it has to end when that goes with its scene.
Task ThemeExchangePopup::Reveal(Ref<ThemeExchangePopup> popup, Action shown) {
  while (popup && popup->IsOpened() && popup->resultAnim->isPlaying()) {
    double angle = popup->resultCardBase->localRotation().degrees().y;  // -180 to 180
    popup->ShowSide(angle >= -90 && angle < 90);
    co_await endOfFrame();
  }
  if (popup) {
    popup->resultCardBase->setLocalRotation({});
    popup->ShowSide(true);
    popup->afterCard->ShowReflection();
    popup->btnOk.SetInteractable(true);
  }
  if (shown) shown();
}

COMPONENT(ThemeParticleVelocity)

void ThemeParticleVelocity::VelocitySetting() {
  if (!particleSystem) return;
  constexpr float strength = 10;
  engine::ParticleDrift drift{.sideways = {}, .upLeast = strength, .upMost = posY};
  for (int i = 0; float(i) < resolution; ++i) {
    double time = resolution > 1 ? i / (double(resolution) - 1) : 0;
    double value = amplitude * std::sin(time * 2 * frequency * std::numbers::pi);
    drift.sideways.push_back(strength * float(isReverse ? -value : value));
  }
  engine::setDrift(*particleSystem, std::move(drift));
}
