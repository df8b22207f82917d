/*
 * Turns a card by the player's swipes and swaps its picture and size when the other side comes
 * round. Each frame reads the touch, picks the side from the current angle and then turns, so a
 * turn shows its new side one frame later. ReadTouch leaves a direction and a power for Turn,
 * which uses up the direction.
 */
#include "cards/sample_card_rotate.h"

#include "ui/ui_extension.h"

COMPONENT(SampleCardRotate)

namespace {

// Whoever looks at a picture from behind sees it mirrored: the back is drawn the other way round.
Shared<Texture> Mirrored(const Shared<Texture>& texture) {
  if (!texture) return nullptr;
  auto pixels = texture->pixels();
  auto width = size_t(texture->width);
  // Reverses each row by itself, so left and right change places while the rows keep their order.
  for (size_t row = 0; row + width <= pixels.size(); row += width)
    std::reverse(pixels.begin() + ptrdiff_t(row), pixels.begin() + ptrdiff_t(row + width));
  auto mirrored = Texture::create(texture->width, texture->height);
  mirrored->setPixels(pixels);
  return mirrored;
}

}  // namespace

void SampleCardRotate::whenCreated() {
  Super::whenCreated();
  isMultiTouch_ = Input::multiTouch;
  flippedBackTexture_ = Mirrored(backTexture);
  ShowSide(true);
}
void SampleCardRotate::whenEnabled() {
  Super::whenEnabled();
  Input::multiTouch = false;
}
void SampleCardRotate::whenDisabled() {
  Input::multiTouch = isMultiTouch_;
  Super::whenDisabled();
}

void SampleCardRotate::eachFrame() {
  if (isPauseRotate_ || !rotateTarget) return;
  ReadTouch();
  // Adding 360 brings small negative angles into range: -30 becomes 330, which is the front.
  double yaw = std::fmod(rotateTarget->localRotation().degrees().y + 360, 360);
  if (bool isFront = yaw <= 90 || yaw >= 270; isFront != isFront_) ShowSide(isFront);
  Turn();
}

void SampleCardRotate::ReadTouch() {
  if (Input::touches().empty()) return;
  auto& touch = Input::touches().front();
  if (touch.phase == TouchPhase::Began) {
    movedPower_ = startPower_ = stackTime_ = 0;
    beforeDirection_ = Direction::NONE;
  } else if (touch.phase == TouchPhase::Moved) {
    double moved = touch.delta.x;
    // The square loses the sign, which `direction_` keeps; a move of 3 gives 9, one of -6 gives
    // 36.
    movedPower_ = moved * moved;
    direction_ = moved > 0 ? Direction::RIGHT : moved < 0 ? Direction::LEFT : Direction::NONE;
  }
}

void SampleCardRotate::ShowSide(bool isFront) {
  isFront_ = isFront;
  if (mainImage) {
    mainImage->texture = isFront ? frontTexture : flippedBackTexture_;
    UIExtension::SetSize(mainImage, isFront ? frontScale : backScale);
  }
  for (auto& image : frontImages) image->setEnabled(isFront);
  if (frontObject) frontObject->setActive(isFront);
}

void SampleCardRotate::Turn() {
  double step = double(speed) * Time::delta();
  if (direction_ != Direction::NONE) {
    if (beforeDirection_ == Direction::NONE) beforeDirection_ = direction_;
    TurnBy(direction_, ignoreMovePower ? step : step * movedPower_);
  } else if (isEscalating && movedPower_ > 0) {
    TurnBy(beforeDirection_, step * movedPower_);
    // Taken once per touch, as the first loss: a power of 100 at 0.02 seconds a frame gives 2. The
    // curve then shrinks the loss as `stackTime_` grows, and a loss of 0 ends the spin.
    if (startPower_ == 0) startPower_ = movedPower_ * Time::delta();
    double loss = lerp(startPower_, 0, ease(escalatingCurve, clamp01(stackTime_ / double(escalatingPercent))));
    movedPower_ = loss > 0 ? movedPower_ - loss : 0;
    stackTime_ += Time::delta();
  } else {
    movedPower_ = 0;
  }
  // Without this, a resting finger would go on turning the card, and the spin that slows down
  // could not begin.
  direction_ = Direction::NONE;
}

void SampleCardRotate::TurnBy(Direction direction, double degrees) {
  if (direction == Direction::RIGHT) degrees = -degrees;
  rotateTarget->setLocalRotation(rotateTarget->localRotation() * Quat::degrees({0, degrees, 0}));
}
