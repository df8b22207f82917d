#include "ui/animation_clips.h"
#include "ui/ui_cache.h"

namespace {

// A standard button that can be made useless and shine.
class StandardButtonSample : public Component {
 public:
  ButtonCache btnBuy;

  void OnBuy() { btnBuy.SetPrice(fmt::format("{}", ++bought_ * 100)); }
  void OnUsable(bool can) { btnBuy.SetInteractable(can); }
  void OnSweep(bool shines) { btnBuy.SetIsSweep(shines); }
  FIELDS(StandardButtonSample, Component, btnBuy, OnBuy, OnUsable, OnSweep)

 private:
  int bought_ = 0;
};
COMPONENT(StandardButtonSample)

// What is out of sight goes on: its clip has moved it when it comes back.
class HidingSample : public Component {
 public:
  Ref<ManagedComponent> badge;

  void OnShow(bool show) { show ? badge->Show() : badge->Hide(); }
  FIELDS(HidingSample, Component, badge, OnShow)
};
COMPONENT(HidingSample)

// Clips that are chosen by number, and what they tell.
class ClipsSample : public Component {
 public:
  Ref<AnimationClips> clips;
  Ref<Label> told;

  void whenCreated() override {
    Super::whenCreated();
    clips->EventListener.add({this, &ClipsSample::OnClip});
  }
  void OnPlay(int index) {
    clips->SetClip(index);
    EngineExtension::ForcePlay(clips->Ani(), true);
  }
  FIELDS(ClipsSample, Component, clips, told, OnPlay)

 private:
  void OnClip(int number) { told->text = fmt::format("event {}", number); }
};
COMPONENT(ClipsSample)

}  // namespace
