/*
 * Applies a button's type, layout, price and state to whichever of its parts exist. The type
 * setters store their value and skip a repeated one unless forceUpdate is set, which also gets a
 * value drawn that a layout has already written. Setters for the look of icon and caption go
 * through Icon() and Label(), so a part outside the current layout type stays untouched. A tinted
 * state change colours the target and its followers, then lets CheckInteractable() switch the
 * disabled look.
 */
#include "ui/widgets/expand_button.h"

#include "ui/placement.h"
#include "ui/ui_extension.h"

namespace {

constexpr float faded = 0.3f;
const Color disabledLabel = Color32{119, 119, 119, 255};

void SetShown(Ref<Component> part, bool isShown) {
  if (part) part->object()->setActive(isShown);
}
void HideIfActive(Ref<Component> part) {
  if (part && part->active()) part->object()->setActive(false);
}
void SetAlpha(Ref<Graphic> part, float alpha) {
  if (part) UIExtension::SetAlpha(part, alpha);
}

}  // namespace

void ExpandButton::SetButtonType(ButtonType type, bool forceUpdate) {
  if (type == ButtonType::None || (type == buttonType && !forceUpdate)) return;
  buttonType = type;
  // The enum's value is the index of the sprite, so basicsSprites has to follow the order of
  // ButtonType: Blue is 0, Sky is 5.
  if (basics && basicsSprites) basics->sprite = basicsSprites->GetSprite(int(type));
  if (selectEffect) selectEffect->setActive(type == ButtonType::Cyan);
}

void ExpandButton::SetBasicsVisible(bool isVisible) { SetShown(basics, isVisible); }

void ExpandButton::SetBasicsSprite(Shared<Sprite> sprite) {
  if (!basics) return;
  basics->sprite = std::move(sprite);
  basics->setNativeSize();
}

void ExpandButton::SetLayoutType(LayoutType type, bool forceUpdate) {
  // layoutType keeps its value here, so bringing the same layout back afterwards takes
  // forceUpdate.
  if (type == LayoutType::None) {
    HideIfActive(icon);
    HideIfActive(label);
    return;
  }
  if (type == layoutType && !forceUpdate) return;
  // Stored first, because IsIcon() and IsText() below read it.
  layoutType = type;
  IsIcon() ? SetShown(icon, true) : HideIfActive(icon);
  IsText() ? SetShown(label, true) : HideIfActive(label);
}

void ExpandButton::SetIconVisible(bool isVisible) { SetShown(Icon(), isVisible); }

void ExpandButton::SetIconColor(Color color) {
  if (Icon()) icon->color = color;
}

void ExpandButton::SetIconSprite(Shared<Sprite> sprite) {
  if (!Icon()) return;
  icon->sprite = std::move(sprite);
  UIExtension::MakePixelPerfect(icon);
  ResetPosition();
}

void ExpandButton::SetTextColor(Color color) {
  if (Label()) label->color = color;
}

void ExpandButton::SetText(const std::string& text) {
  if (!Label() || label->text == text) return;
  label->text = text;
  ResetPosition();
}

void ExpandButton::ResetPosition() {
  if (!isAlignment || layoutType != LayoutType::Both || !icon || !label) return;
  // The fitter runs first because the widths below have to be those of the current text.
  if (auto fitter = label->object()->get<ContentFitter>()) fitter->fit();
  Ref<Object> left = icon->object(), right = label->object();
  if (alignmentType == AlignmentType::LabelAndIcon) std::swap(left, right);
  auto width = [](Ref<Object> part) { return part->rect().width * part->localScale().x; };
  // With widths 40 and 100 and a padding of 10 the whole is 150. The left centre goes to (40 -
  // 150) / 2 = -55 and the right one to (150 - 100) / 2 = 25, which leaves the gap from -35 to
  // -25. This needs the centred pivots set below.
  double whole = width(left) + padding + width(right);
  for (auto& part : {left, right}) UIExtension::SetPivotAndAnchors(part, {0.5, 0.5});
  EngineExtension::SetAnchoredPositionX(left, (width(left) - whole) / 2);
  EngineExtension::SetAnchoredPositionX(right, (whole - width(right)) / 2);
}

void ExpandButton::SetPriceType(PriceType type, bool forceUpdate) {
  // priceType stays as it was, so UsePriceTag() can still be true while the tag is hidden.
  if (buttonType == ButtonType::None || type == PriceType::None) return HideIfActive(priceBase);
  if (type == priceType && !forceUpdate) return;
  priceType = type;
  SetShown(priceBase, true);
  if (priceBase) priceBase->color = priceBaseColor;
  if (!priceIcon || !priceIconSprites) return;
  priceIcon->sprite = priceIconSprites->GetSprite(int(type));
  priceIcon->setNativeSize();
}

void ExpandButton::SetPrice(const std::string& price) {
  if (UsePriceTag() && priceLabel) priceLabel->text = price;
}

void ExpandButton::showState(State state, bool instant) {
  if (!object()->activeInHierarchy()) return;
  if (transition != Tint) return Super::showState(state, instant);
  const Color& color = colors[size_t(state)];
  float m = colorMultiplier;
  StartColorTween({color.r * m, color.g * m, color.b * m, color.a * m}, instant);
  CheckInteractable();
}

void ExpandButton::StartColorTween(Color targetColor, bool instant) {
  if (!target) return;
  double seconds = instant ? 0 : fadeDuration;
  target->fadeTo(targetColor, seconds);
  if (pressedType == PressedType::Cover) return;
  for (auto& follower : followers)
    if (follower) follower->fadeTo(targetColor, seconds);
}

void ExpandButton::CheckInteractable() {
  // The exchange stores the new state while the old one is compared, so the rest runs once per
  // change.
  if (std::exchange(isEnabled_, interactable()) == interactable()) return;
  if (disabledType == DisabledType::Normal) {
    SetAlpha(basics, isEnabled_ ? 1 : faded);
    for (auto& follower : followers) SetAlpha(follower, isEnabled_ ? 1 : faded);
    return;
  }
  SetShown(basics, isEnabled_);
  SetShown(disabled, !isEnabled_);
  Color color = isEnabled_ ? labelNormalColor : disabledLabel;
  SetTextColor(color);
  // An icon without a caption keeps its colour when the button is disabled.
  if (layoutType == LayoutType::Both) SetIconColor(color);
  if (!UsePriceTag()) return;
  SetAlpha(priceBase, isEnabled_ ? 1 : faded);
  SetAlpha(priceIcon, isEnabled_ ? 1 : faded);
  SetShown(priceLabel, isEnabled_);
}

COMPONENT(ExpandButton)
