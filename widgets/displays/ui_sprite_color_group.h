#pragma once
#include "widgets/ui_widget.h"

// Gives all widgets below some objects a colour that a clip writes.
class UISpriteColorGroup : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets

  engine::Color Color;
  bool AlphaOnly = false;          // red, green and blue are left alone
  bool AlphaHideAnim = false;      // and alphas only fall
  std::vector<Ref<Object>> Bases;  // none: its own object
  std::vector<Ref<UIWidget>> Ignores;

  const engine::Color& Initial() const { return initial_; }  // as the scene has it
  void Refresh();                                            // looks for the widgets again
  void FireUpdate();                                         // colours them now
  void ForceUpdate(engine::Color);

  void Init();
  bool IsInited() const { return isInited_; }

  void whenFirstFrame() override;
  void eachFrameLate() override;
  FIELDS(UISpriteColorGroup, Component, Color, AlphaOnly, AlphaHideAnim, Bases, Ignores)

 private:
  bool isInited_ = false;
  engine::Color last_, initial_;
  std::vector<Ref<UIWidget>> widgets_;
};
