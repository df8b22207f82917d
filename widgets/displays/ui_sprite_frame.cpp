/*
 * Collects the atlas sprites whose names begin with the prefix and shows the one that Current
 * points at. The sprite is touched only when the whole number changes.
 */
#include "widgets/displays/ui_sprite_frame.h"

COMPONENT(UISpriteFrame)

void UISpriteFrame::RebuildSpriteList() {
  if (!sprite_) sprite_ = object()->get<UISprite>();
  if (!sprite_) return;
  frames_.clear();
  if (auto& atlas = sprite_->Atlas())
    for (auto& sprite : atlas->spriteList)
      if (sprite.name.Text().starts_with(FramePrefix)) frames_.push_back(sprite.name);
  // By text, not by number: walk10 comes before walk2, while walk02 comes before walk10.
  std::sort(frames_.begin(), frames_.end(), [](Name a, Name b) { return a.Text() < b.Text(); });
  last_ = -1;
  ShowFrame();
}

void UISpriteFrame::Init() {
  isInited_ = true;
  RebuildSpriteList();
}

void UISpriteFrame::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!isInited_) Init();
}

void UISpriteFrame::eachFrameLate() {
  Super::eachFrameLate();
  ShowFrame();
}

void UISpriteFrame::ShowFrame() {
  auto frame = int32_t(Current);
  // `last_` takes the number even when no such frame exists, so coming back to a valid one shows
  // it again.
  if (!sprite_ || std::exchange(last_, frame) == frame || frame < 0 || frame >= int32_t(frames_.size())) return;
  sprite_->SetSpriteName(frames_[size_t(frame)]);
  if (IsAutoResize) sprite_->MakePixelPerfect();
}
