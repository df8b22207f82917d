#pragma once
#include "widgets/ui_widget.h"

// Gives a widget, and others that follow it, a colour that a clip writes. When somebody else colours the widget, that
// colour is taken over.
class UISpriteColor : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets

  engine::Color Color;
  float ForceAlpha = 1;      // its alpha is multiplied by this
  bool IsAlphaOnly = false;  // red, green and blue are left alone
  Ref<UIWidget> Widget;      // unset: the one beside it
  std::vector<Ref<UIWidget>> AdditionalWidgets;

  float Alpha() const { return Color.a; }
  void SetAlpha(float alpha) { Color.a = alpha; }
  engine::Color FinalColor() const;
  const engine::Color& Initial() const { return initial_; }  // as the scene has it

  // Shows it now, as it is: without `ForceAlpha`.
  void ForceUpdate(engine::Color);
  void ForceUpdate(float r, float g, float b, float a) { ForceUpdate(engine::Color(r, g, b, a)); }
  void ForceUpdateAlpha(float);
  void ApplyAdditionalWidgets();

  void Init();
  bool IsInited() const { return isInited_; }

  void whenFirstFrame() override;
  void eachFrameLate() override;
  FIELDS(UISpriteColor, Component, Color, ForceAlpha, IsAlphaOnly, Widget, AdditionalWidgets)

 private:
  bool isInited_ = false;
  engine::Color last_, initial_;
  bool FindWidget();
  void FollowAlpha();
  void FollowColor();
};
