#pragma once
#include "ui/managed_component.h"

// Sparks with a sound where the finger is, and a group of buttons that shows with a touch and hides 3 s after the last.
// Below a canvas.
namespace korrimo {

class Touch_Effect : public ManagedComponent {
 public:
  Ref<Object> effectGO;  // the sparks; copies of it fly
  Ref<Object> enterButton;
  int32_t cloneCountInt = 12;
  std::string sharangSound;

  void whenFirstFrame() override;
  void whenEnabled() override;
  void eachFrame() override;
  void whenDisabled() override;
  FIELDS(Touch_Effect, ManagedComponent, effectGO, enterButton, cloneCountInt, sharangSound)

 private:
  std::vector<Ref<Object>> cloneGO_;
  Ref<Object> currentGO_;  // the copy used last
  TaskHandle touching_, hiding_;

  void ShowNext();
  Task ParticleCRT(Ref<Object> effect);
  Task TouchingRoutine();
  Task EnterButtonController();
};

}  // namespace korrimo
