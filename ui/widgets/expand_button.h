#pragma once
#include "ui/sprites.h"

// The button in the app's own style: a face in one of several colours, an icon and a caption side by side, a price tag,
// and graphics that change their colour along with it. All parts may be missing.
class ExpandButton : public Button {
 public:
  enum class ButtonType : int { Blue, Gray, Pink, Purple, Cyan, Sky, None };
  enum class LayoutType : int { None, Icon, Text, Both };  // what of icon and label is used
  enum class AlignmentType : int { IconAndLabel, LabelAndIcon };
  enum class PriceType : int { Headphone, RhythmPoint, Diamond, Ruby, None };
  enum class DisabledType : int { Normal, Cover };  // when disabled it fades, or shows `disabled` instead of its face
  enum class PressedType : int { Normal, Cover };   // the tint of a press is for the followers, too, or not

  Ref<Image> basics;  // the face
  Ref<SpritesComponent> basicsSprites;
  Ref<Image> icon;
  Ref<engine::Label> label;
  Color labelNormalColor;    // of the icon, too
  bool isAlignment = false;  // icon and label stand side by side, centred together
  float padding = 0;         // between them
  Ref<Image> disabled;
  Color priceBaseColor;
  Ref<Image> priceBase, priceIcon;
  Ref<SpritesComponent> priceIconSprites;
  Ref<engine::Label> priceLabel;
  Ref<Object> selectEffect;  // of the Cyan style
  std::vector<Ref<Graphic>> followers;

  Ref<Object> CachedRectTransform() const { return object(); }

  // --- Its face.
  void SetButtonType(ButtonType, bool forceUpdate);  // None changes nothing
  bool BasicsVisible() const { return basics && basics->active(); }
  void SetBasicsVisible(bool);
  void ActiveButtonImage() { SetBasicsVisible(true); }
  void InActiveButtonImage() { SetBasicsVisible(false); }
  void SetBasicsSprite(Shared<Sprite>);

  // --- Icon and caption: nothing happens to what the layout type doesn't use.
  void SetLayoutType(LayoutType, bool forceUpdate);  // None only hides both
  bool IsIcon() const { return layoutType == LayoutType::Icon || layoutType == LayoutType::Both; }
  bool IsText() const { return layoutType == LayoutType::Text || layoutType == LayoutType::Both; }
  Ref<Image> Icon() const { return IsIcon() ? icon : nullptr; }
  Ref<engine::Label> Label() const { return IsText() ? label : nullptr; }
  bool IconVisible() const { return Icon() && icon->object()->activeSelf(); }
  void SetIconVisible(bool);
  Color IconColor() const { return Icon() ? icon->color : Color(); }
  void SetIconColor(Color);
  Shared<Sprite> IconSprite() const { return Icon() ? icon->sprite : nullptr; }
  void SetIconSprite(Shared<Sprite>);
  Color TextColor() const { return Label() ? label->color : Color(); }
  void SetTextColor(Color);
  std::string Text() const { return Label() ? label->text : ""; }
  void SetText(const std::string&);
  void ResetPosition();  // places icon and label

  // --- The price.
  void SetPriceType(PriceType, bool forceUpdate);  // None only hides the tag
  bool UsePriceTag() const { return priceType != PriceType::None; }
  std::string Price() const { return UsePriceTag() && priceLabel ? priceLabel->text : ""; }
  void SetPrice(const std::string&);
  Ref<engine::Label> PriceLabel() const { return IsText() ? priceLabel : nullptr; }

  // --- Its looks when pressed and disabled.
  void SetDisabledType(DisabledType type) { disabledType = type; }
  void SetPressedType(PressedType type) { pressedType = type; }
  void StartColorTween(Color targetColor, bool instant);
  void CheckInteractable();  // shows whether it can be pressed, when that has changed

  void showState(State, bool instant) override;

  // Written by layouts; code goes through the functions above.
  ButtonType buttonType = ButtonType::Blue;
  LayoutType layoutType = LayoutType::None;
  AlignmentType alignmentType = AlignmentType::IconAndLabel;
  PriceType priceType = PriceType::None;
  DisabledType disabledType = DisabledType::Normal;
  PressedType pressedType = PressedType::Normal;
  FIELDS(ExpandButton, Button, buttonType, basics, basicsSprites, layoutType, icon, label, labelNormalColor,
         isAlignment, alignmentType, padding, pressedType, disabledType, disabled, priceType, priceBaseColor, priceBase,
         priceIcon, priceIconSprites, priceLabel, selectEffect, followers)

 private:
  bool isEnabled_ = false;  // the look that was shown last. One that was never enabled keeps the look of its layout
};
