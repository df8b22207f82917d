#pragma once
#include "ui/managed_component.h"

// Picks one of a player's clips by its number, and hands on the events of the clips.
class AnimationClips : public ManagedComponent {
 public:
  Ref<Animation> animation;
  Event<int> EventListener;  // the events' number

  Ref<Animation> Ani() const { return animation; }
  const std::vector<Shared<Clip>>& AniClips() const;  // in the player's order
  std::vector<Animation::State>& AniStates() const;   // in the same order

  int SelectedIndex() const { return selectedIndex_; }
  void SetSelectedIndex(int index) { SetClip(index); }
  void SetClip(int index);  // plays nothing: see EngineExtension::ForcePlay. An index without a clip is kept, too
  static bool IsValid(Ref<AnimationClips> clips) { return clips && clips->animation; }
  void RemoveAllEvents() { EventListener.clear(); }

  void OnEvent(int index);  // called by the clips
  FIELDS(AnimationClips, ManagedComponent, animation, OnEvent)

 private:
  int selectedIndex_ = -1;
};

struct AnimationEventListener {
  virtual ~AnimationEventListener() = default;
  virtual void OnAnimationEvent() = 0;
};

// Hands the event of a clip on to a component elsewhere.
class AnimationEvent : public Component {
 public:
  Ref<AnimationEventListener> listener;

  void OnTrigger();
  FIELDS(AnimationEvent, Component, listener, OnTrigger)
};
