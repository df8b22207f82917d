/*
 * Turns a value into a width and cuts the filling, the tail's place and the decoration to it. Init
 * must have found the frames before anything is drawn. Animate steps through them, and each new
 * frame is cut again to the present value.
 */
#include "widgets/displays/ui_frame_animation_gauge.h"

#include "foundation/log.h"

COMPONENT(UIFrameAnimationGauge)

namespace {

void Cut(UIDynamicSprite& sprite, double width) {
  // Takes over a new sprite's rectangle first; done later, that would undo the cut. Rectangle and
  // scale then get the same width, so the picture is cut and not squeezed.
  sprite.UpdateUVs(false);
  sprite.OffsetRect.width = width;
  Vec3 size = sprite.object()->localScale();
  sprite.object()->setLocalScale({width, size.y, size.z});
}

}  // namespace

void UIFrameAnimationGauge::whenCreated() {
  Super::whenCreated();
  Init();
}

void UIFrameAnimationGauge::Init() {
  frames_.clear();
  if (!Sprite || FrameNames.empty()) return;
  for (auto& frameName : FrameNames) {
    Name name = FramePrefex + frameName;
    auto sprite = Sprite->Atlas() ? Sprite->Atlas()->GetSprite(name) : nullptr;
    // A missing frame is logged but keeps its place, so the indices still match FrameNames.
    if (!sprite) DebugX::LogError("error:" + name.Text());
    frames_.push_back({name, sprite});
  }
  if (IsAutoWidth && frames_.front().sprite) WidthFull = float(frames_.front().sprite->outer.width);
  Tail.Assign(Tail.gameObject);
  UpdateGauge();
}

void UIFrameAnimationGauge::SetValue(double value) {
  value_ = std::isnan(value) ? 0 : clamp01(value);
  UpdateGauge();
}

void UIFrameAnimationGauge::UpdateGauge() {
  if (frames_.empty() || !Sprite) return;
  Cut(*Sprite, Width());
  if (Tail) {
    Vec3 start = Sprite->object()->localPosition(), place = Tail.gameObject->localPosition();
    bool isShown = value_ > 0 && value_ < 1;
    if (isShown) Tail.gameObject->setLocalPosition({start.x + Width(), place.y, place.z});
    Tail.Show(isShown);
  }
  if (Decoration) {
    if (value_ > 0) Cut(*Decoration, DecorationPaddingStart + Width() + (value_ == 1 ? DecorationPaddingLast : 0));
    auto strip = Decoration->object();
    if (strip->activeSelf() != (value_ > 0)) strip->setActive(value_ > 0);
  }
}

// --- The film.

void UIFrameAnimationGauge::Play(int32_t startIdx) {
  currentIndex_ = startIdx;
  isPlaying_ = true;
  sinceStep_ = 0;
}

void UIFrameAnimationGauge::Stop() {
  isPlaying_ = false;
  sinceStep_ = 0;
}

void UIFrameAnimationGauge::Animate() {
  if (!isPlaying_ || frames_.size() < 2) return;
  sinceStep_ += Time::delta();
  if (sinceStep_ < FrameSec) return;
  // The rest of the time is dropped: a call moves the film by one frame at most, however long the
  // delay was.
  sinceStep_ = 0;
  int32_t next = currentIndex_ + 1;
  SetFrame(next < int32_t(frames_.size()) ? next : 0, false);
}

void UIFrameAnimationGauge::SetFrame(int32_t idx, bool force) {
  if (frames_.empty() || !Sprite || (idx == currentIndex_ && !force)) return;
  currentIndex_ = idx;
  auto& frame = frames_.at(size_t(idx));
  if (IsNameChange)
    Sprite->SetSpriteName(frame.name);
  else if (frame.sprite)
    Sprite->SetSprite(frame.sprite);
  // Brings back the new frame's full rectangle, which UpdateGauge then cuts to the value.
  Sprite->ResetUV();
  UpdateGauge();
}
