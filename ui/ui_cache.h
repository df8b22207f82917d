#pragma once
#include "ui/engine_extension.h"

// A handle on one object of a screen and on what lies on it, so that code drives it without looking it up each time.
// As a field of a component it is filled by the layout. It doesn't keep the object; once that is gone, the handle is
// false and does nothing.
class UICache {
 public:
  Ref<Object> gameObject;
  Ref<Animation> animation;
  Ref<Graphic> graphic;

  UICache() = default;
  explicit UICache(Element object) { UICache::Assign(object); }
  virtual ~UICache() = default;
  virtual void Assign(Ref<Object>);       // none: clears the handle
  void Rebuild() { Assign(gameObject); }  // after the object's children were replaced
  void Rebuild(bool visible);

  static bool IsValid(const UICache& handle) { return bool(handle); }
  explicit operator bool() const { return bool(gameObject); }
  static void Destroy(const UICache&, double delay = 0);
  virtual std::string ToString() const;

  // --- Its clip. The default state is that of the clip which was the current one when the handle was filled or changed
  // it; null when there is none.
  Animation::State* DefaultAnimState();
  void ChangeAnim(std::string_view clipName);
  void ChangeAnimByClip(const Shared<Clip>&);
  void ChangeAnimByClipAndState(const Shared<Clip>&, const Animation::State*);
  // Shows the object and plays its current clip, or hides it. Without rewind a running clip runs on.
  void AnimationPlayAndShow(bool play, bool isRewind);
  void AnimationPlayAndShow(bool play, double time);  // from there
  bool AnimationAutoHide();                           // true when the clip is over, and the object hidden for that

  Ref<Object> Assigned() const { return gameObject; }

 private:
  Shared<Clip> defaultClip_;
  bool defaultAnimStateGet_ = false;  // it has been looked for since Assign
};

// The game's standard button. All of its parts but the button may be missing; they are looked for in a child "Base"
// when there is one.
class ButtonCache : public UICache {
 public:
  using Wants = Button;
  Ref<Button> button;
  Ref<Image> box, disabled;  // its looks when it can be pressed and when not
  Ref<Label> label;
  Ref<Image> priceBox;
  Ref<Label> priceLabel;
  Ref<Animation> sweep;  // a shine that runs over it

  ButtonCache() = default;
  explicit ButtonCache(Element object) { ButtonCache::Assign(object); }
  void Assign(Ref<Object>) override;
  std::string ToString() const override;

  std::string Text() const;
  void SetText(std::string_view);
  std::string Price() const;
  void SetPrice(std::string_view);
  bool Interactable() const;
  void SetInteractable(bool);
  bool IsSweep() const;
  void SetIsSweep(bool);
};
