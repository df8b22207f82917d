#pragma once
#include "ui/view.h"

// A switch with two sides. A knob slides from one to the other and takes the caption of the side that it leaves along.
class ButtonToggle : public View {
 public:
  struct Item {  // one side
    Color backgroundColor;
    Ref<Button> button;  // only the current side's is shown
    Ref<Object> target;  // travels with the knob
    Ref<Graphic> text;   // a text or a picture
    Shared<Sprite> textSprite;
    std::string textString;
    GROUP_FIELDS(Item, backgroundColor, button, target, text, textSprite, textString)
  };
  using OnChangeEvent = Delegate<void(bool isOn)>;
  using OnPopupOpenEvent = Delegate<void(Action goOn)>;

  Ref<Image> background;
  Item onItem, offItem;
  Ref<Object> follower;                 // the knob
  Ref<Label> followerOn, followerOff;   // texts on it, if any
  float totalTime = 0, switchTime = 0;  // of a slide, and when in it the switch counts as made
  bool isOn = false;
  bool isCallOnChangeEventImmediately = false;  // when the slide begins instead of at switchTime
  bool isAfterChangeText = false;               // the travelling side keeps its caption
  OnChangeEvent onValueChanged;
  OnPopupOpenEvent onPopupOpenEvent;  // asks first: nothing moves until it calls back

  void Setup(bool isOn, const std::string& onText, const std::string& offText);  // an empty text leaves the old one
  void SetSwitch(bool isOn);                                                     // shows that side at once
  void SetText(const std::string& onTextString, const std::string& offTextString);
  void SetText(Shared<Sprite> onTextSprite, Shared<Sprite> offTextSprite);
  void SetFollowerText(const std::string& onText, const std::string& offText);
  void SetButton(bool isOn);  // whether it can be touched

  Color32 OnColor() const { return onItem.backgroundColor; }
  void SetOnColor(Color32 color) { onItem.backgroundColor = color; }
  Color32 BackgroundColor() const { return OnColor(); }
  void SetBackgroundColor(Color32 color) { SetOnColor(color); }
  bool IsOn() const { return isOn; }
  bool IsMoving() const { return isMoving_; }
  void SetIsMoving(bool isMoving) { isMoving_ = isMoving; }

  virtual void OnClick(bool isOn);  // the side to switch to; bound to the buttons

  // The slide alone, for CoroutineTaskManager. It calls nobody once the switch is destroyed.
  Task TweenPosition(Item startItem, Item endItem, float time, Action switchCallback, Action resultCallback);
  static float easeOutQuad(float start, float end, float val) { return start - (end - start) * val * (val - 2); }

  FIELDS(ButtonToggle, View, background, onItem, offItem, follower, followerOn, followerOff, totalTime, switchTime,
         isOn, isCallOnChangeEventImmediately, isAfterChangeText, OnClick)

 protected:
  void Switch(bool isOn, std::shared_ptr<void> loading = {});  // without asking; lets go of `loading` at its end

 private:
  bool isMoving_ = false;
  bool isSwitch_ = false;  // in the running slide
  float tweenTime_ = 0;
};
