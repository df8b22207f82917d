#pragma once
#include "ui/screen/followers.h"

// Lets the pictures behind the play fill every screen.
class IngameBackground : public ScreenFollower {
 public:
  enum ScreenType : int { Background, GameOver };

  std::vector<Ref<Object>> background;
  ScreenType screentype = Background;

  void Resize();
  void OnScreenSize(Vec2) override { Resize(); }

  void whenCreated() override;
  FIELDS(IngameBackground, ScreenFollower, background, screentype)
};
