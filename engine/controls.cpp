/*
 * Turns pointer events into the states of buttons, toggles, accordions and sliders, and shows
 * those states. Events enter at pointer(), which Toggle and Slider extend and pass on to Button;
 * there, updateState() derives one visual state from the flags for pressed, left and selected.
 * Toggles and their group refer to each other, and join() switches the others off when one comes
 * on. A new value is stored before its listeners are told, so a handler reads the new one.
 */
#include "engine/controls.h"

#include "engine/animation.h"
#include "engine/canvas.h"
#include "engine/kinds.h"

namespace engine {

// --- Button

bool Button::interactable() const { return interactable_; }

void Button::setInteractable(bool value) {
  if (std::exchange(interactable_, value) == value) return;
  // A control that can no longer be used gives up the selection too; making it interactable again
  // doesn't bring that back.
  if (!value && selected_) Pointers::select({});
  updateState();
}

void Button::whenCreated() {
  Super::whenCreated();
  if (!target) target = object()->get<Graphic>();
}

void Button::whenEnabled() {
  Super::whenEnabled();
  enabledAt_ = Time::frame();
  updateState();
  // updateState shows nothing if the state is the same as before the button was hidden, but
  // whenDisabled has reset the look, so it is shown here regardless.
  showState(state_, true);
}

void Button::whenDisabled() {
  Super::whenDisabled();
  if (selected_) Pointers::select({});
  pressed_ = selected_ = false;
  // The qualified call resets only what Button itself shows and skips overrides. state_ stays as
  // it was; whenEnabled works it out anew.
  if (transition != Tint)
    Button::showState(Normal, true);
  else if (target)
    target->fadeTo({}, 0);
  if (lettering) lettering->fadeTo({}, 0);
}

// The first that applies wins: disabled, pressed, selected, normal. A press whose finger has slid
// off shows as Highlighted. The state is stored even while the button is inactive, and whenEnabled
// shows it later.
void Button::updateState() {
  State now = !interactable_ ? Disabled : pressed_ ? (left_ ? Highlighted : Pressed) : selected_ ? Selected : Normal;
  if (std::exchange(state_, now) == now || !active()) return;
  showState(now, enabledAt_ == Time::frame());  // nothing fades that nobody has seen otherwise
}

void Button::showState(State state, bool instant) {
  static constexpr std::string_view clips[] = {"Normal", "Highlighted", "Pressed", "Selected", "Disabled"};
  if (transition == Tint && target) {
    const Color& c = colors[size_t(state)];
    // The multiplier scales alpha too: with 2, the default Disabled alpha of 0.5 becomes 1.
    float m = colorMultiplier;
    target->fadeTo({c.r * m, c.g * m, c.b * m, c.a * m}, instant ? 0 : fadeDuration);
  } else if (transition == SpriteSwap) {
    showSprite(sprites[size_t(state)]);
  } else if (transition == Clip) {
    auto player = object()->get<Animation>();
    if (player && player->state(clips[state])) player->play(clips[state]);
  }
  constexpr Color32 quiet{0xA9, 0xB6, 0xE6, 255};
  if (lettering) lettering->fadeTo(state == Disabled ? Color(quiet) : Color(), instant ? 0 : fadeDuration);
}

// Remembers the image's own sprite, so that a state without one can bring it back. If the image
// has A, showing B finds a sprite that isn't shownSprite_ and notes A as the usual one; an empty
// sprite after that finds B, leaves the note alone and puts A back.
void Button::showSprite(Shared<Sprite> sprite) {
  auto image = target.as<Image>();
  if (!image) return;
  if (image->sprite != shownSprite_) usualSprite_ = image->sprite;  // the screen has given it another one since
  image->sprite = shownSprite_ = sprite ? sprite : usualSprite_;
}

bool Button::pointer(const PointerEvent& event) {
  switch (event.kind) {
    case PointerEvent::Down:
      pressed_ = true;
      left_ = false;
      // This only asks for the selection; selected_ follows with the Select event.
      if (interactable_) Pointers::select(object());
      break;
    case PointerEvent::Up:
      pressed_ = false;
      break;
    case PointerEvent::Leave:
    case PointerEvent::Return:
      left_ = event.kind == PointerEvent::Leave;
      break;
    case PointerEvent::Select:
    case PointerEvent::Deselect:
      selected_ = event.kind == PointerEvent::Select;
      break;
    case PointerEvent::Click:
      // A disabled button still answers true to a click, but tells no listener.
      if (interactable_) click();
      return true;
    default:
      return false;  // a drag belongs to the list around it
  }
  updateState();
  return true;
}

COMPONENT(Button)

// --- Toggle

bool Toggle::isOn() const { return on_; }

void Toggle::set(bool on, bool tell) {
  if (on == on_) return;
  if (group_ && group_->active() && active()) {
    auto isOther = [this](auto& t) { return t && t->isOn() && t != this; };
    // Switching off is refused if it would leave an active group without the choice it must have.
    if (!on && !group_->mayBeNone && std::ranges::none_of(group_->toggles(), isOther)) return;
  }
  // Stored before join: the set(false) of the other toggle looks for one that is on, and would
  // refuse if it didn't find this one.
  on_ = on;
  if (on && active()) join(tell);
  if (on_ != on) return;  // a listener of another toggle has decided otherwise
  showOn(false);
  turned(on);
  if (tell) changed(on);
}

Ref<ToggleGroup> Toggle::group() const { return group_; }

void Toggle::setGroup(Ref<ToggleGroup> group) {
  if (group_) group_->remove(this);
  group_ = group;
  // An inactive toggle joins later, in whenEnabled.
  if (active()) join(true);
}

// It is known to its group; if it is on, the others go off.
void Toggle::join(bool tell) {
  if (!group_) return;
  group_->add(this);
  auto& all = group_->toggles();
  // Listeners run inside set and may change the group, so on_ and the size are read anew at each
  // step, and `other` is a copy that outlives a reallocation of the list.
  for (size_t i = 0; on_ && i < all.size(); ++i)
    if (Ref<Toggle> other = all[i]; other && other != this) other->set(false, tell);
}

void Toggle::whenEnabled() {
  Super::whenEnabled();
  join(true);
  showOn(true);
}

void Toggle::whenDisabled() {
  Super::whenDisabled();
  // A hidden toggle no longer counts for its group, but it keeps on_ and brings it along when it
  // joins again.
  if (group_) group_->remove(this);
}

bool Toggle::pointer(const PointerEvent& event) {
  // The value changes before Button::pointer calls click, so a click listener reads the new
  // isOn().
  if (event.kind == PointerEvent::Click && interactable()) set(!on_);
  return Super::pointer(event);
}

void Toggle::showOn(bool instant) {
  if (mark) mark->fadeAlphaTo(on_ ? 1 : 0, instant ? 0 : 0.1);
}

COMPONENT(Toggle)

void ToggleGroup::add(Ref<Toggle> toggle) {
  // Refs to destroyed toggles have become null; without this they would pile up.
  std::erase(toggles_, nullptr);
  if (toggle && std::ranges::find(toggles_, toggle) == toggles_.end()) toggles_.push_back(toggle);
}

void ToggleGroup::remove(Ref<Toggle> toggle) { std::erase(toggles_, toggle); }

const std::vector<Ref<Toggle>>& ToggleGroup::toggles() const { return toggles_; }

Ref<Toggle> ToggleGroup::selected() const {
  auto on = std::ranges::find_if(toggles_, [](auto& t) { return t && t->isOn(); });
  return on == toggles_.end() ? nullptr : *on;
}

void ToggleGroup::eachFrameLate() {
  Super::eachFrameLate();
  // A hidden toggle that was added and is on counts as the choice, but only an active one is
  // picked below.
  if (mayBeNone || selected()) return;
  auto first = std::ranges::find_if(toggles_, [](auto& t) { return t && t->active(); });
  if (first != toggles_.end()) (*first)->set(true);
}

COMPONENT(ToggleGroup)

// --- Accordion

namespace {

void setHeightOf(Object& object, double height) {
  Vec2 size = object.sizeDelta();
  // The size delta is relative to the anchors, so only the difference is added: at a height of 300
  // and a delta of -20, asking for 340 makes the delta 20.
  size.y += height - object.rect().height;
  object.setSizeDelta(size);
}

// From its upper edge to the lowest edge of a child, and what its group leaves free below that.
double heightOfContent(Object& object) {
  // The children need their final places before they are measured.
  rebuildLayout(&object);
  double lowest = 0, top = object.rect().yMax();
  for (auto& child : object.children())
    if (child->activeSelf()) {
      // In the object's own coordinates: with the top at 50, a child at -30 that reaches down by
      // 20 has its edge at -50 and needs a height of 100.
      double edge = child->localPosition().y + child->rect().yMin() * child->localScale().y;
      lowest = std::max(lowest, top - edge);
    }
  auto group = object.get<LayoutGroup>();
  return lowest + (group ? group->padding.y : 0);
}

}  // namespace

void Accordion::setHeight(double height) {
  // A slide that went on would overwrite this height at its next step.
  stop(slide_);
  setHeightOf(*object(), height < 0 ? closedHeight : height);
}

void Accordion::showOn(bool instant) {
  Super::showOn(instant);
  // Starting from the present height lets a slide that is reversed halfway turn round without a
  // jump.
  double from = object()->rect().height, to = isOn() ? heightOfContent(*object()) : closedHeight;
  if (instant || !animates || !active()) return setHeight(to);
  stop(slide_);
  slide_ =
      startTask(tween(0.3, Ease::OutQuad, [this, from, to](double t) { setHeightOf(*object(), lerp(from, to, t)); }));
}

COMPONENT(Accordion)

// --- Slider

namespace {

double along(Vec2 v, bool upright) { return upright ? v.y : v.x; }

// Spans this share of its parent, on one axis.
void span(Object& object, bool upright, double from, double to) {
  Vec2 low = object.anchorMin(), high = object.anchorMax();
  (upright ? low.y : low.x) = from;
  (upright ? high.y : high.x) = to;
  object.setAnchorMin(low);
  object.setAnchorMax(high);
}

}  // namespace

float Slider::value() const { return value_; }

void Slider::set(float value, bool tell) {
  // The range may run backwards, but std::clamp needs its bounds in order. NaN would pass through
  // the clamp, so it becomes least.
  value = std::isnan(value) ? least : std::clamp(value, std::min(least, most), std::max(least, most));
  if (whole) value = std::round(value);
  if (std::exchange(value_, value) == value) return;
  showValue();
  if (tell) changed(value);
}

void Slider::whenEnabled() {
  Super::whenEnabled();
  showValue();
}

bool Slider::isUpright() const { return object()->rect().height > object()->rect().width; }

void Slider::showValue() {
  // The handle's near edge moves only over the room that the handle leaves: with a handleShare of
  // 0.2 and a share of 0.5 it spans 0.4 to 0.6.
  double share = most == least ? 0 : (value_ - least) / (most - least), room = 1 - handleShare();
  if (auto image = fill ? fill->get<Image>() : nullptr; image && image->kind == Image::Filled)
    image->fillAmount = float(share);
  else if (fill)
    span(*fill, isUpright(), 0, share);
  if (handle) span(*handle, isUpright(), share * room, share * room + handleShare());
}

void Slider::follow(Vec2 screen, bool grips) {
  Ref<Object> track = handle ? handle->parent() : fill ? fill->parent() : object();
  Rect room = track->rect();
  bool upright = isUpright();
  double length = along({room.width, room.height}, upright), free = 1 - handleShare();
  // Both are divisors below.
  if (length <= 0 || free <= 0) return;
  double place = (along(placeIn(*track, screen), upright) - along({room.x, room.y}, upright)) / length;
  // A handle that is touched off its middle doesn't jump under the finger.
  if (grips) {
    bool onHandle = handle && handle->rect().contains(placeIn(*handle, screen));
    double middle = free * (value_ - least) / (most - least) + handleShare() / 2;
    // With a handleShare of 0.2 and the value halfway, middle is 0.5; a touch at 0.55 gives a grip
    // of 0.05, which is taken off again below, so the value stays. A touch beside the handle has
    // no grip and brings the handle's middle to the finger. For an empty range the quotient above
    // is not used.
    grip_ = onHandle && most != least ? place - middle : 0;
  }
  set(float(lerp(least, most, (place - grip_ - handleShare() / 2) / free)));
}

bool Slider::pointer(const PointerEvent& event) {
  // Button goes first, for the press and the selection. It refuses drags; they are claimed below
  // only while the slider is interactable.
  bool taken = Super::pointer(event);
  if (!interactable()) return taken;
  switch (event.kind) {
    case PointerEvent::Down:
    case PointerEvent::BeginDrag:
    case PointerEvent::Drag:
      // Only the press measures the grip; the drags after it reuse it.
      follow(event.position, event.kind == PointerEvent::Down);
      return true;
    case PointerEvent::EndDrag:
      return true;
    default:
      return taken;
  }
}

COMPONENT(Slider)

}  // namespace engine
