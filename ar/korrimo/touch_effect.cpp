#include "ar/korrimo/touch_effect.h"

#include "ar/korrimo/sound_manager.h"

namespace korrimo {

COMPONENT(Touch_Effect)

void Touch_Effect::whenFirstFrame() {
  Super::whenFirstFrame();
  auto pool = Object::create("Particle", effectGO->parent(), true);
  for (int32_t i = 0; i < cloneCountInt; ++i) {
    cloneGO_.push_back(effectGO->clone(pool));
    cloneGO_.back()->setActive(false);
  }
}

void Touch_Effect::whenEnabled() {
  Super::whenEnabled();
  hiding_ = startTask(EnterButtonController());
}

void Touch_Effect::eachFrame() {
  Super::eachFrame();
  if (Input::pointerDown()) {
    enterButton->setActive(true);
    stop(hiding_);
    hiding_ = startTask(EnterButtonController());
    ShowNext();
    stop(touching_);
    touching_ = startTask(TouchingRoutine());
  } else if (Input::pointerUp()) {
    stop(touching_);
  }
}

void Touch_Effect::ShowNext() {
  auto idle = std::ranges::find_if(cloneGO_, [](auto& each) { return !each->activeSelf(); });
  if (idle != cloneGO_.end()) currentGO_ = *idle;
  if (currentGO_) startTask(ParticleCRT(currentGO_));
}

Task Touch_Effect::ParticleCRT(Ref<Object> effect) {
  SoundManager::Instance()->PlaySound(sharangSound, 0.3f);
  Rect canvas = object()->getInParents<Canvas>()->object()->rect();
  Vec2 finger = Input::pointerPosition();
  effect->setLocalPosition(
      {(finger.x / Screen::width() - 0.5) * canvas.width, (finger.y / Screen::height() - 0.5) * canvas.height});
  effect->setActive(true);
  co_await seconds(1);
  effect->setActive(false);
}

Task Touch_Effect::TouchingRoutine() {
  for (;;) {
    co_await seconds(0.1);
    ShowNext();
  }
}

Task Touch_Effect::EnterButtonController() {
  co_await seconds(3);
  enterButton->setActive(false);
}

void Touch_Effect::whenDisabled() {
  stopTasks();
  if (!App::isQuitting()) SoundManager::Instance()->StopSound(sharangSound);
  for (auto& each : cloneGO_)
    if (each) each->setActive(false);
  Super::whenDisabled();
}

}  // namespace korrimo
