#pragma once
#include "ui/managed_component.h"

// A film that lies on a picture, as wide as it is.
class AR3DVideoView : public ManagedComponent {
 public:
  using OnVideoPlayComplete = std::function<void(Ref<AR3DVideoView>)>;

  Ref<VideoPlayer> videoPlayer;

  // The end is told once; the film goes on from its start.
  void Play(const std::string& filePath, OnVideoPlayComplete);
  void Pause();
  bool IsPlay() const { return isPlay_; }

  void whenDestroyed() override;
  FIELDS(AR3DVideoView, ManagedComponent, videoPlayer)

 private:
  bool isPlay_ = false;
  std::string filePath_;  // that is open
  OnVideoPlayComplete videoPlayCompleteCallback_;
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
};

// A film over the whole screen, turned for a phone that is held upright. It plays one film.
class AR2DVideoView : public ManagedComponent {
 public:
  using OnVideoPlayComplete = std::function<void(Ref<AR2DVideoView>)>;

  Ref<VideoPlayer> mediaPlayer;
  Ref<RawImage> picture;

  void Play(const std::string& filePath, OnVideoPlayComplete);
  void Stop();
  bool IsPlay() const { return isPlay_; }

  void whenCreated() override;
  void eachFrameLate() override;
  void whenDestroyed() override;
  FIELDS(AR2DVideoView, ManagedComponent, mediaPlayer, picture)

 private:
  bool isPlay_ = false;
  OnVideoPlayComplete videoPlayCompleteCallback_;
  void OnPlayerEvent(Ref<VideoPlayer>, VideoPlayer::What);
};
