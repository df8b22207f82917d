#pragma once
#include "ui/screen/followers.h"

// Keeps the fever's light below the top bar, which stands higher on tall screens.
class FeverImagePosition : public ScreenFollower {
 public:
  Ref<Object> anchor, parent;  // the top bar; what the light stands in

  void Check();
  void OnScreenSize(Vec2) override { Check(); }

  void whenEnabled() override;
  void whenFirstFrame() override;  // when the top bar has found its place
  FIELDS(FeverImagePosition, ScreenFollower, anchor, parent)
};
