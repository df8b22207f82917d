#include "ar/screens/ar_video_views.h"

COMPONENT(AR3DVideoView)
COMPONENT(AR2DVideoView)

// --- On a picture

void AR3DVideoView::Play(const std::string& filePath, OnVideoPlayComplete callback) {
  videoPlayCompleteCallback_ = std::move(callback);
  isPlay_ = true;
  Delegate<void(Ref<VideoPlayer>, VideoPlayer::What)> handler(this, &AR3DVideoView::OnVideoEvent);
  videoPlayer->told.remove(handler);
  videoPlayer->told.add(handler);
  videoPlayer->loop = true;
  if (std::exchange(filePath_, filePath) == filePath) return videoPlayer->play();  // opened anew, it would flash
  videoPlayer->open(filePath, true);
}

void AR3DVideoView::Pause() {
  isPlay_ = false;
  videoPlayer->pause();
}

void AR3DVideoView::OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What what) {
  if (what == VideoPlayer::Error) filePath_.clear();
  if (what != VideoPlayer::Looped) return;
  isPlay_ = false;
  videoPlayer->told.remove({this, &AR3DVideoView::OnVideoEvent});
  if (auto callback = std::exchange(videoPlayCompleteCallback_, nullptr)) callback(this);
}

void AR3DVideoView::whenDestroyed() {
  isPlay_ = false;
  videoPlayCompleteCallback_ = nullptr;
  Super::whenDestroyed();
}

// --- Over the screen

void AR2DVideoView::whenCreated() {
  Super::whenCreated();
  if (!mediaPlayer) mediaPlayer = object()->get<VideoPlayer>();
  if (!picture) picture = object()->get<RawImage>();
  mediaPlayer->told.add({this, &AR2DVideoView::OnPlayerEvent});
  auto canvas = object()->getInParents<Canvas>();
  Rect screen = canvas ? canvas->object()->rect() : Rect();
  object()->setSizeDelta({screen.height, screen.width});
  double turn = Screen::orientation() == Orientation::LandscapeRight ? -90 : 90;
  object()->setLocalRotation(Quat::degrees({0, 0, turn}));
}

void AR2DVideoView::Play(const std::string& filePath, OnVideoPlayComplete callback) {
  videoPlayCompleteCallback_ = std::move(callback);
  mediaPlayer->open(filePath, false);
}

void AR2DVideoView::OnPlayerEvent(Ref<VideoPlayer>, VideoPlayer::What what) {
  if (what == VideoPlayer::FirstFrameReady) {
    isPlay_ = true;
    mediaPlayer->rewind();
    mediaPlayer->play();
  }
  if (what != VideoPlayer::FinishedPlaying) return;
  if (auto callback = videoPlayCompleteCallback_) callback(this);
  Stop();
}

void AR2DVideoView::Stop() {
  isPlay_ = false;
  videoPlayCompleteCallback_ = nullptr;
  if (!mediaPlayer) return;
  mediaPlayer->told.remove({this, &AR2DVideoView::OnPlayerEvent});
  mediaPlayer->stop();
}

void AR2DVideoView::eachFrameLate() {
  Super::eachFrameLate();
  picture->texture = mediaPlayer->texture;
  picture->setEnabled(picture->texture != nullptr);
}

void AR2DVideoView::whenDestroyed() {
  Stop();
  Super::whenDestroyed();
}
