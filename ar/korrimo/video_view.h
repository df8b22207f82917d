#pragma once
#include "ar/korrimo/touch_effect.h"

// The film of a call, and what follows its end.
namespace korrimo {

class VideoView : public ManagedComponent {
 public:
  using OnVideoPlayComplete = std::function<void(Ref<VideoView>)>;

  Ref<VideoPlayer> videoPlayer;
  Ref<RawImage> picture;

  bool IsPlay() const { return isPlay_; }
  int32_t Code() const { return code_; }
  bool Play(int32_t code, const std::string& filePath, OnVideoPlayComplete, bool autoPlay);
  void Stop();
  void Pause() { isPlay_ = false; }  // the film goes on

  void whenCreated() override;
  void eachFrameLate() override;
  FIELDS(VideoView, ManagedComponent, videoPlayer, picture)

 private:
  bool isPlay_ = false;
  int32_t code_ = 0;
  OnVideoPlayComplete videoPlayCompleteCallback_;
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
  void CheckOver();
  Task PlayRoutine(std::string filePath);
};

}  // namespace korrimo
