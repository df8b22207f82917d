#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "engine/video.h"

// "Custom/Popup_MusicInfo_ContentView": a picture or a video on the whole screen. What is
// higher than wide stands turned; a video can be turned while it plays.
class MusicInfoContentViewPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> photoPath;  // one of the two
    std::string videoPath;
    std::function<void(bool isPlaying)> onVideo;  // the music makes way
  };

  Ref<RawImage> photo, video;  // the latter shows what the player plays
  Ref<VideoPlayer> mediaPlayer;
  Ref<Object> turned, btnPlay, btnPause, btnScreenRotate;
  Ref<Object> pauseIcon, resumeIcon;  // on btnPause: what it does

  void OnBuild() override;
  void OnClose() override;
  bool OnClickOverride(Ref<Object>) override;

  void OnClickPlayVideo(), OnClickPauseVideo(), OnClickRotateScreen();
  FIELDS(MusicInfoContentViewPopup, Popup, photo, video, mediaPlayer, turned, btnPlay, btnPause, btnScreenRotate,
         pauseIcon, resumeIcon, OnClickPlayVideo, OnClickPauseVideo, OnClickRotateScreen)

 private:
  Vec2 size_;                                       // of the picture or a frame
  bool isTurned_ = false, isVideoPlaying_ = false;  // the latter also while it is paused

  void Fit();
  void ShowButtons();
  void EndVideo();
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
};
