#pragma once
#include "ui/screen/followers.h"
#include "widgets/ui_texture.h"

// Lets the pictures behind the play fill every screen.
class IngameBackground : public ScreenFollower {
 public:
  enum ScreenType : int { Background, GameOver };

  std::vector<Ref<Object>> background;
  ScreenType screentype = Background;

  void Resize();
  static void Fit(UITexture&);  // behind a song: the screen shows what it can of the picture, in its own shape
  void OnScreenSize(Vec2) override { Resize(); }

  void whenCreated() override;
  FIELDS(IngameBackground, ScreenFollower, background, screentype)
};
