#include "ar/korrimo/video_view.h"

#include "ar/korrimo/video_call_controller.h"
#include "ar/korrimo/video_play_controller.h"

namespace korrimo {

COMPONENT(VideoView)

void VideoView::whenCreated() {
  Super::whenCreated();
  videoPlayer->told.add({this, &VideoView::OnVideoEvent});
}

void VideoView::eachFrameLate() {
  Super::eachFrameLate();
  picture->texture = videoPlayer->texture;
  picture->color.a = picture->texture ? 1 : 0;  // the call says whether it is enabled
}

bool VideoView::Play(int32_t code, const std::string& filePath, OnVideoPlayComplete callback, bool) {
  code_ = code;
  videoPlayCompleteCallback_ = std::move(callback);
  startTask(PlayRoutine(filePath));
  return true;
}

Task VideoView::PlayRoutine(std::string filePath) {
  auto card = object()->getInParents<VideoPlayController>();
  auto call = object()->getInParents<VideoCallController>();
  isPlay_ = true;
  videoPlayer->open(filePath, false);
  if (card) card->BackOn(true);
  co_await until([this] { return videoPlayer->texture != nullptr; });
  videoPlayer->play();
  if (card) co_return card->BackOn(false);
  if (!call) co_return;
  co_await seconds(0.1);
  call->ShowVideo();
  call->touch_Effect->setEnabled(true);
}

void VideoView::Stop() {
  isPlay_ = false;
  videoPlayer->stop();
}

void VideoView::OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What what) {
  if (what != VideoPlayer::FinishedPlaying) return;
  isPlay_ = false;
  if (auto callback = std::exchange(videoPlayCompleteCallback_, nullptr)) callback(this);
  CheckOver();
}

void VideoView::CheckOver() {
  if (auto call = object()->getInParents<VideoCallController>()) call->OnVideoEnd();
}

}  // namespace korrimo
