#pragma once
#include "widgets/ui_panel.h"

// Switches groups of widgets off while they lie outside of a panel's clip area, so that they cost nothing. It stands
// beside the panel, which opens it.
class UIRectCulling : public Component {
 public:
  struct CullingInfo {
    Ref<Object> parent;                  // what is switched
    std::vector<Ref<UIWidget>> widgets;  // what is measured
    Rect rect;                           // encloses them, in the panel's space
    bool IsActivate() const { return parent && parent->activeSelf(); }
  };
  static constexpr int lateOrder = 50;  // the widgets have their places, and the panel has not drawn yet

  Ref<UIPanel> Panel;
  std::vector<CullingInfo> List;
  Vec2 Padding;                  // added to the area's size
  bool IsDynamicLayout = false;  // the widgets move: they are measured in every frame

  void Add(Ref<Object>, bool includeInactive);         // with the widgets on it and below it
  void AddParents(Ref<Object>, bool includeInactive);  // with those on it and above it
  void Clear() { List.clear(); }

  void eachFrameLate() override;
  FIELDS(UIRectCulling, Component, Panel, Padding, IsDynamicLayout)

 private:
  void Measure(CullingInfo&) const;
};
