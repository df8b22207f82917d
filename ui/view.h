#pragma once
#include "ui/managed_component.h"
#include "ui/view_tree.h"

// Base of every part of a screen that is more than a widget: scenes, popups, bars, cells. It knows the views that
// belong to it, in lists by tag, and tells its owner what happens through events.
class View : public ManagedComponent, public ViewTree<View>, public ViewEvents<const Value&> {
 public:
  virtual void Refresh();                                   // shows anew what has changed
  virtual void OnEventAnimation(const std::string& param);  // from a clip; the base ignores it

  FIELDS(View, ManagedComponent)
};

// Makes the inactive views below it create themselves, so that code can use them before they are first shown.
class ForceAwakeView : public Component {
 public:
  virtual void OnAwake() {}

  void whenCreated() override;
  FIELDS(ForceAwakeView, Component)
};
