/*
 * Fills handles with an object's components and drives its clip, activity and button parts through
 * them. Assign does the look-ups, and Rebuild repeats them for the same object through the virtual
 * Assign, so a ButtonCache refreshes its parts as well. The clip functions keep a default clip
 * beside the animation's current one, and AnimationAutoHide reads its state to tell when to hide
 * the object. Missing button parts are skipped by the setters and give empty or false answers.
 */
#include "ui/ui_cache.h"

#include "foundation/format.h"

void UICache::Assign(Ref<Object> object) {
  gameObject = object;
  animation = EngineExtension::FindComponent<Animation>(object);
  graphic = EngineExtension::FindComponent<Graphic>(object);
  defaultClip_ = animation ? animation->clip : nullptr;
  defaultAnimStateGet_ = false;
}

void UICache::Rebuild(bool visible) {
  Rebuild();
  if (gameObject) gameObject->setActive(visible);
}

void UICache::Destroy(const UICache& handle, double delay) {
  if (handle) handle.gameObject->destroy(delay);
}

std::string UICache::ToString() const {
  constexpr std::string_view none = "null";
  auto name = gameObject ? std::string_view(gameObject->name) : none;
  // "null" stands for a missing part, while "None" means an animation that has no current clip.
  return Text::Format("{{GO:{0}, TRANS:{1}, G:{2}, RT:{3}, ANIM:{4}, A_S:{5}}}", name, name,
                      graphic ? graphic->typeOf().name : none, gameObject && gameObject->isLayout() ? name : none,
                      !animation        ? none
                      : animation->clip ? std::string_view(animation->clip->name)
                                        : "None",
                      defaultClip_ ? std::string_view(defaultClip_->name) : none);
}

// --- Its clip.

Animation::State* UICache::DefaultAnimState() {
  // With no default clip, the animation's current one is looked up once and the flag is set even
  // if that finds nothing; Assign allows another try.
  if (!defaultClip_ && !std::exchange(defaultAnimStateGet_, true) && animation) defaultClip_ = animation->clip;
  return defaultClip_ && animation ? animation->state(defaultClip_->name) : nullptr;
}

void UICache::ChangeAnim(std::string_view clipName) {
  auto state = animation ? animation->state(clipName) : nullptr;
  if (state) ChangeAnimByClip(state->clip);
}
void UICache::ChangeAnimByClip(const Shared<Clip>& clip) {
  // The caller ensures that there is an animation, as ChangeAnim does by finding the state first.
  // If the clip is already the current one, the default stays as it was too.
  if (clip && animation->clip != clip) animation->clip = defaultClip_ = clip;
}
void UICache::ChangeAnimByClipAndState(const Shared<Clip>& clip, const Animation::State* state) {
  if (!clip || animation->clip == clip) return;
  animation->clip = clip;
  // The default may differ from the clip just set: it follows the given state, and no state clears
  // it.
  defaultClip_ = state ? state->clip : nullptr;
}

void UICache::AnimationPlayAndShow(bool play, bool isRewind) {
  if (!gameObject) return;
  gameObject->setActive(play);
  if (play && animation && (isRewind || !animation->isPlaying())) EngineExtension::ForcePlay(animation, true);
}
// The type of the second argument picks the overload: false means no rewind, 0.0 a start at time
// zero. A plain int is ambiguous and doesn't compile.
void UICache::AnimationPlayAndShow(bool play, double time) {
  if (!gameObject) return;
  gameObject->setActive(play);
  if (play) EngineExtension::ForcePlay(animation, time);
}

bool UICache::AnimationAutoHide() {
  // A hidden object answers false, so repeated calls report the end once per showing.
  if (!gameObject || !gameObject->activeInHierarchy()) return false;
  auto state = DefaultAnimState();
  // A state that has reached its end counts even while the animation still says it is playing.
  // Without an animation neither test holds, and the object stays visible.
  bool isOver = (animation && !animation->isPlaying()) || (state && state->normalized() >= 1);
  if (isOver) gameObject->setActive(false);
  return isOver;
}

// --- ButtonCache.

void ButtonCache::Assign(Ref<Object> object) {
  using EngineExtension::FindComponent;
  UICache::Assign(object);
  // The prefix applies to the parts alone; the button itself is sought from the object.
  std::string at = EngineExtension::FindObject(object, "Base") ? "Base/" : "";
  button = FindComponent<Button>(object);
  box = FindComponent<Image>(object, at + "Box");
  disabled = FindComponent<Image>(object, at + "Disabled");
  label = FindComponent<Label>(object, at + "Text");
  priceBox = FindComponent<Image>(object, at + "Price");
  priceLabel = FindComponent<Label>(object, at + "Price/Text");
  sweep = FindComponent<Animation>(object, at + "Sweep");
  // Rebuild comes through here too, so a running shine has to be switched on again afterwards.
  SetIsSweep(false);
}

std::string ButtonCache::ToString() const {
  // The leading :: is needed because the member function Text hides the global name inside this
  // class.
  return ::Text::Format("{{BUTTON:{0}, TEXT:{1}, BASE:{2}}}",
                        !button                 ? "null"
                        : button->click.empty() ? "Empty"
                                                : "Event",
                        label ? std::string_view(label->text) : "null", UICache::ToString());
}

std::string ButtonCache::Text() const { return label ? label->text : ""; }
void ButtonCache::SetText(std::string_view text) {
  if (label) label->text = text;
}
std::string ButtonCache::Price() const { return priceLabel ? priceLabel->text : ""; }
void ButtonCache::SetPrice(std::string_view text) {
  if (priceLabel) priceLabel->text = text;
}

bool ButtonCache::Interactable() const { return button && button->interactable(); }
void ButtonCache::SetInteractable(bool can) {
  if (button) button->setInteractable(can);
  // Exactly one of the two looks is active after this when both exist. They switch even without a
  // button, though Interactable then still answers false.
  if (box) box->object()->setActive(can);
  if (disabled) disabled->object()->setActive(!can);
}

// Reads the object's own switch, so it can be true while a parent is hidden.
bool ButtonCache::IsSweep() const { return sweep && sweep->object()->activeSelf(); }
void ButtonCache::SetIsSweep(bool shines) {
  if (sweep) sweep->object()->setActive(shines);
}
