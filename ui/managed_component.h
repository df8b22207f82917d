#pragma once
#include "ui/engine_extension.h"

// Base of nearly every component of the game. Active and Inactive switch its object on and off: hooks run, layouts are
// made anew. Show and Hide only move it into and out of sight; it keeps its tasks and clips meanwhile. Classes may
// override them: what lies in a pool is shown and hidden by switching it on and off.
class ManagedComponent : public Component {
 public:
  virtual void Active();
  virtual void Inactive();
  virtual void Show();
  virtual void Hide();
  bool IsActivate() const;  // its object's own flag, whatever stands above it
  bool IsShown() const;

  Ref<Object> CachedTransform() const { return object(); }
  Ref<Object> GetRectTransform() const { return object(); }

  FIELDS(ManagedComponent, Component)
};
