#pragma once
#include "widgets/ui_panel.h"

// The top of a tree of widgets. It scales the tree, so that the screen is 2 units high in the world and as many widget
// units as `ActiveHeight` says.
class UIRoot : public Component {
 public:
  bool automatic = true;  // the active height is the screen's, in pixels, within the limits; else the manual one
  int32_t manualHeight = 800, minimumHeight = 320, maximumHeight = 1080;

  int32_t ActiveHeight() const;
  double PixelSizeAdjustment() const;  // widget units a pixel

  static const std::vector<Ref<UIRoot>>& List();     // every one alive
  static const std::vector<Ref<UIPanel>>& Panels();  // every enabled one, in the order in which they were enabled
  static void AddPanel(UIPanel&);
  static void RemovePanel(UIPanel&);
  static void Broadcast(std::string_view name);  // to every object below every root
  static void Broadcast(std::string_view name, const Value& param);

  void whenCreated() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(UIRoot, Component, automatic, manualHeight, minimumHeight, maximumHeight)

 private:
  void Scale(double inWorld);
};
