/*
 * Slides a knob between two sides and reports the side chosen. OnClick first asks
 * onPopupOpenEvent, if one is bound; then Switch starts TweenPosition as a task with two
 * callbacks. The first runs once switchTime is reached, the second at the end, where SetSwitch
 * shows the new side. The progress of a slide lives in members, so only one slide may run at a
 * time.
 */
#include "ui/widgets/button_toggle.h"

#include "foundation/task_manager.h"
#include "ui/ports.h"

namespace {

void SetX(Ref<Object> object, double x) {
  object->setLocalPosition({x, object->localPosition().y, object->localPosition().z});
}

// Who asked before the switch has locked the screen. This unlocks it, however the slide ends.
std::shared_ptr<void> Loading() {
  // A shared_ptr calls its deleter even for a null pointer, so letting go of the last copy unlocks
  // the screen.
  return {nullptr, [](void*) { UIPorts::CompleteLoadingIndicator(); }};
}

}  // namespace

void ButtonToggle::Setup(bool on, const std::string& onText, const std::string& offText) {
  if (!onText.empty()) onItem.textString = onText;
  if (!offText.empty()) offItem.textString = offText;
  SetX(follower, (on ? onItem : offItem).target->localPosition().x);
  SetSwitch(on);
}

void ButtonToggle::SetSwitch(bool on) {
  isOn = on;
  onItem.button->object()->setActive(on);
  offItem.button->object()->setActive(!on);
  background->color = (on ? onItem : offItem).backgroundColor;
}

void ButtonToggle::SetText(const std::string& onTextString, const std::string& offTextString) {
  if (auto label = onItem.text.as<Label>()) label->text = onTextString;
  if (auto label = offItem.text.as<Label>()) label->text = offTextString;
}

void ButtonToggle::SetText(Shared<Sprite> onTextSprite, Shared<Sprite> offTextSprite) {
  auto show = [](Ref<Graphic> text, Shared<Sprite> sprite) {
    auto image = text.as<Image>();
    if (!image) return;
    image->sprite = std::move(sprite);
    image->setNativeSize();
  };
  show(onItem.text, std::move(onTextSprite));
  show(offItem.text, std::move(offTextSprite));
}

void ButtonToggle::SetFollowerText(const std::string& onText, const std::string& offText) {
  if (followerOn) followerOn->text = onText;
  if (followerOff) followerOff->text = offText;
}

void ButtonToggle::SetButton(bool on) {
  onItem.button->setEnabled(on);
  offItem.button->setEnabled(on);
}

void ButtonToggle::OnClick(bool on) {
  if (!onPopupOpenEvent) return Switch(on);
  onPopupOpenEvent([self = Ref(this), on] {
    // Taken before self is checked, so the screen is unlocked even if the switch is gone when the
    // answer comes.
    auto loading = Loading();
    if (self) self->Switch(on, std::move(loading));
  });
}

void ButtonToggle::Switch(bool on, std::shared_ptr<void> loading) {
  isMoving_ = true;
  if (isCallOnChangeEventImmediately) onValueChanged(on);
  auto change = [this, on] {
    if (!isAfterChangeText) {
      // Crosses the captions: switching on moves the off side, whose label now reads the on text.
      SetText(offItem.textString, onItem.textString);
      SetText(offItem.textSprite, onItem.textSprite);
    }
    if (!isCallOnChangeEventImmediately) onValueChanged(on);
  };
  auto finish = [this, on, loading = std::move(loading)]() mutable {
    // Each label gets its own caption back just as SetSwitch changes which side is visible.
    SetText(onItem.textString, offItem.textString);
    SetText(onItem.textSprite, offItem.textSprite);
    SetSwitch(on);
    isMoving_ = false;
    // Lets go now instead of when the callback is destroyed.
    loading.reset();
  };
  CoroutineTaskManager::AddTask(TweenPosition(on ? offItem : onItem, on ? onItem : offItem, totalTime, change, finish));
}

Task ButtonToggle::TweenPosition(Item startItem, Item endItem, float time, Action switchCallback,
                                 Action resultCallback) {
  Ref<ButtonToggle> self = this;
  float startX = float(startItem.target->localPosition().x), endX = float(endItem.target->localPosition().x);
  SetX(follower, startX);
  startItem.button->setInteractable(false);
  isSwitch_ = false;
  tweenTime_ = 0;
  // A time of zero or less skips the loop, and the knob goes straight to its end.
  while (tweenTime_ < time) {
    // Fast at first, slow at last: from 0 to 100, half the time already gives 75.
    float x = easeOutQuad(startX, endX, tweenTime_ / time);
    SetX(follower, x);
    SetX(startItem.target, x);
    tweenTime_ += float(Time::unscaledDelta());
    if (!isSwitch_ && tweenTime_ >= switchTime) {
      isSwitch_ = true;
      switchCallback();
    }
    co_await endOfFrame();
    if (!self) co_return;
  }
  SetX(follower, endX);
  // The side that travelled goes back to its own place, because the next slide reads its start and
  // end from the targets.
  SetX(startItem.target, startX);
  startItem.button->setInteractable(true);
  // If switchTime wasn't reached within the slide, the change is still made, and before the final
  // callback.
  if (!isSwitch_) switchCallback();
  // The callback just above may have destroyed the switch.
  if (self) resultCallback();
}

COMPONENT(ButtonToggle)
