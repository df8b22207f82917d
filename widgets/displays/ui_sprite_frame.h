#pragma once
#include "widgets/ui_sprite.h"

// Shows the sprites of an atlas as the frames of a film. A clip writes which one.
class UISpriteFrame : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets

  float Current = 0;          // the frame; its fraction doesn't count. What isn't there changes nothing
  std::string FramePrefix;    // the frames are the sprites whose names begin so, in the order of their names
  bool IsAutoResize = false;  // each one is shown in its own size

  void RebuildSpriteList();  // after the atlas or the prefix was changed
  void Init();
  bool IsInited() const { return isInited_; }

  void whenFirstFrame() override;
  void eachFrameLate() override;
  FIELDS(UISpriteFrame, Component, Current, FramePrefix, IsAutoResize)

 private:
  bool isInited_ = false;
  int32_t last_ = -1;
  Ref<UISprite> sprite_;
  std::vector<Name> frames_;
  void ShowFrame();
};
