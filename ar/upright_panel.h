#pragma once
#include "engine/engine.h"

// Lies on a canvas turned by 90 degrees, for a phone that is held upright while its screen stays as it is. Of the
// design screen's shape; with `covers` as large as it takes to leave no strip beside it.
class UprightPanel : public Component {
 public:
  bool covers = false;

  void whenEnabled() override;
  void eachFrame() override;
  FIELDS(UprightPanel, Component, covers)

 private:
  void Fit();
};
