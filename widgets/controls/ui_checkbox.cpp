/*
 * Keeps a checked state and, at each change, updates the mark and the dependent objects, sends the
 * flag and plays the clip. Clicks go through SetIsChecked, which guards the group, to Set, which
 * does the work. Before the first frame Set only stores and shows the state; whenFirstFrame then
 * sends the first message.
 */
#include "widgets/controls/ui_checkbox.h"

#include "widgets/controls/tween_color.h"

COMPONENT(UICheckbox)

void UICheckbox::whenCreated() {
  Super::whenCreated();
  if (checkSprite) checkSprite->SetAlpha(startsChecked ? 1 : 0);
  if (option && !radioButtonRoot) radioButtonRoot = object()->parent();
}

void UICheckbox::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!eventReceiver) eventReceiver = object();
  isStarted_ = true;
  isChecked_ = !startsChecked;  // so that everybody is told how it starts
  Set(startsChecked);
}

void UICheckbox::OnClick() {
  if (enabled()) ToggleByUser();
}

void UICheckbox::ToggleByUser() {
  isUserAction_ = true;
  SetIsChecked(!IsChecked());
  isUserAction_ = false;
}

void UICheckbox::SetIsChecked(bool value) {
  // Unchecking a group's box is refused unless none is allowed; UncheckOthers calls Set directly
  // to get past this.
  if (value || optionCanBeNone || !radioButtonRoot || !isStarted_) Set(value);
}

void UICheckbox::Set(bool value) {
  if (!isStarted_) {
    isChecked_ = startsChecked = value;
    return ShowState(true);
  }
  if (isChecked_ == value) return;
  // The others go first, so their unchecked messages arrive before this box's checked one.
  if (value) UncheckOthers();
  isChecked_ = value;
  ShowState(false);

  // Checked by the player gives 1, by code 3; unchecked by code gives 2. The user mark is cleared
  // here, so a handler that sets this box again counts as code.
  auto flag = FLAG((value ? Checked : Unchecked) | (std::exchange(isUserAction_, false) ? 0 : Auto));
  onStateChange(flag);
  if (eventReceiver && !functionName.empty()) {
    // Put back afterwards, because the handler may set another box, which sends its own message.
    auto before = std::exchange(current, this);
    eventReceiver->send(functionName, int64_t(flag));
    current = before;
  }
  PlayAnimation();
}

void UICheckbox::UncheckOthers() {
  if (!radioButtonRoot) return;
  for (auto& other : radioButtonRoot->allInChildren<UICheckbox>(true))
    if (other && other != this && other->radioButtonRoot == radioButtonRoot) other->Set(false);
}

void UICheckbox::ShowState(bool immediate) {
  if (checkSprite) {
    auto mark = checkSprite->object();
    bool fades = time > 0;
    Color color = checkSprite->color;
    color.a = isChecked_ || !fades ? 1 : 0;
    TweenColor::Begin(mark, immediate ? 0 : time, color);
    if (!fades)
      mark->setActive(isChecked_);
    else if (auto collider = mark->get<BoxCollider>())
      collider->setEnabled(isChecked_);
  }

  auto show = [](auto& objects, bool isShown) {
    for (auto& object : objects)
      if (object) object->setActive(isShown);
  };
  auto enable = [](auto& components, bool isEnabled) {
    for (auto& component : components)
      if (component) component->setEnabled(isEnabled);
  };
  show(checkVisibles, isChecked_);
  show(uncheckVisibles, !isChecked_);
  enable(checkEnables, isChecked_);
  enable(uncheckEnables, !isChecked_);
}

void UICheckbox::PlayAnimation() {
  auto state = checkAnimation && checkAnimation->clip ? checkAnimation->state(checkAnimation->clip->name) : nullptr;
  if (!state) return;
  bool isPlaying = checkAnimation->isPlaying();  // then it turns where it is
  state->speed = isChecked_ ? 1 : -1;
  // Backward starts at the clip's end; at 0 there would be nothing left to play.
  if (!isPlaying) state->time = isChecked_ ? 0 : state->clip->length;
  checkAnimation->play();
}
