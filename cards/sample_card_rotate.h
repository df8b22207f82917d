#pragma once
#include "ui/view.h"

// A card that the player spins with a finger, also to see its back. While it shows, only one finger counts.
class SampleCardRotate : public View {
 public:
  enum class Direction : int32_t { NONE, LEFT, RIGHT };

  Ref<Object> rotateTarget;
  Ref<RawImage> mainImage;  // shows the side that is seen
  Shared<Texture> frontTexture, backTexture;
  Vec2 frontScale, backScale;  // sizes of the two sides
  std::vector<Ref<Image>> frontImages;
  Ref<Object> frontObject;  // seen with the front, as these images are

  float speed = 0.05f;           // degrees a second, times the square of the pixels that the finger moved
  bool ignoreMovePower = false;  // it is always as fast
  bool isEscalating = false;     // it goes on by itself, and slows down
  float escalatingPercent = 4;   // seconds of that
  Ease escalatingCurve = Ease::Linear;

  bool IsFront() const { return isFront_; }
  bool IsPauseRotate() const { return isPauseRotate_; }
  void SetIsPauseRotate(bool isPaused) { isPauseRotate_ = isPaused; }
  void SetMainImage(Shared<Texture> front) { frontTexture = std::move(front); }  // seen when the front is shown next

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  void eachFrame() override;
  FIELDS(SampleCardRotate, View, rotateTarget, mainImage, frontTexture, backTexture, frontScale, backScale, frontImages,
         frontObject, speed, ignoreMovePower, isEscalating, escalatingPercent, escalatingCurve)

 private:
  bool isPauseRotate_ = false, isFront_ = true;
  bool isMultiTouch_ = true;  // before this card showed
  Shared<Texture> flippedBackTexture_;
  double movedPower_ = 0, startPower_ = 0, stackTime_ = 0;
  Direction direction_ = Direction::NONE, beforeDirection_ = Direction::NONE;

  void ReadTouch();
  void ShowSide(bool isFront);
  void Turn();
  void TurnBy(Direction, double degrees);
};
