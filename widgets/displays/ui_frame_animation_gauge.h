#pragma once
#include "widgets/displays/ui_dynamic_sprite.h"
#include "widgets/widget_ui_cache.h"

// A gauge from left to right. Its filling is a film of sprites, of which it shows the left part, pixel for pixel.
class UIFrameAnimationGauge : public Component {
 public:
  Ref<UIDynamicSprite> Sprite;          // the filling
  std::string FramePrefex;              // comes before each of the names
  std::vector<std::string> FrameNames;  // the film
  float FrameSec = 1.0f / 60;           // a frame's time
  bool IsNameChange = false;            // frames are changed by their names, not by their sprites
  bool IsAutoWidth = true;              // as wide as the first frame when it is full
  float WidthFull = 100;                // else so wide, in the atlas's measure

  WidgetUICache Tail;               // stands at the end of the filling, but not when it is empty or full
  Ref<UIDynamicSprite> Decoration;  // a strip along the filling, longer by these; the latter only when it is full
  float DecorationPaddingStart = 0, DecorationPaddingLast = 0;

  double Value() const { return value_; }  // 0..1
  void SetValue(double);                   // no number: 0
  double Width() const { return value_ * WidthFull; }
  void SetWidth(double width) { SetValue(width / WidthFull); }
  void UpdateGauge();  // after its sprites were changed

  void Play(int32_t startIdx);  // the next frame is the one behind it
  void Stop();
  void Animate();  // its owner calls it in every frame
  bool IsPlaying() const { return isPlaying_; }
  int32_t CurrentIndex() const { return currentIndex_; }
  void SetFrame(int32_t idx, bool force);

  void Init();  // looks for the frames; done when it is created
  void whenCreated() override;
  FIELDS(UIFrameAnimationGauge, Component, Sprite, FramePrefex, FrameNames, FrameSec, IsNameChange, IsAutoWidth,
         WidthFull, Tail, Decoration, DecorationPaddingStart, DecorationPaddingLast, value_)

 private:
  struct Frame {
    Name name;
    AtlasSprite sprite;
  };
  std::vector<Frame> frames_;
  double value_ = 1;
  bool isPlaying_ = false;
  int32_t currentIndex_ = 0;
  double sinceStep_ = 0;  // seconds
};
