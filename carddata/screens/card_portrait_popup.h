#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"
#include "engine/video.h"
#include "ui/screen/rotation_lock.h"

// "Custom/Popup_Card_PortraitView": a card that fills a phone held upright. Its large photo, or the film and the
// picture before it, take the place of what the card shows.
class CardPortraitPopup : public Popup {
 public:
  struct Params : PopupParams {
    CardLargeViewParams cardLargeParam;
    Quat rotation;                       // for how the phone is held
    bool videoOn = false;                // there is a film
    Shared<DownloadPath> secondImgPath;  // the picture before the film, or the large photo
    Shared<DownloadPath> secondFramePath, secondThemePath, secondArtistPath;  // around the photo
    bool isTierR = false;                                                     // the photo gleams
    std::string videoPath;                                                    // a file on the device
    bool videoSoundOn = false;
    std::function<void(Ref<CardPortraitPopup>, std::function<void()> play)> onClickPlayVideo;
  };

  Ref<CardLargeView> cardLarge;
  Ref<Object> btnPlay;
  Ref<RawImage> secondPhoto, video;  // the latter shows what the player plays
  Ref<VideoPlayer> mediaPlayer;
  Ref<Object> zoomGroup, zoomEffect;
  Ref<RawImage> zoomPhoto, zoomFrame, zoomTheme, zoomArtist;

  bool IsVideoPlaying() const { return isVideoPlaying_; }

  void OnAwake() override;
  void OnBuild() override;
  void OnClose() override;
  void OnClickPlayVideo();
  FIELDS(CardPortraitPopup, Popup, cardLarge, btnPlay, secondPhoto, video, mediaPlayer, zoomGroup, zoomEffect,
         zoomPhoto, zoomFrame, zoomTheme, zoomArtist, OnClickPlayVideo)

 private:
  bool secondPhotoOn_ = false, isVideoPlaying_ = false;
  std::optional<RotationLock> rotation_;  // while it is open

  void ShowPlain();
  void ShowZoom(const Params&);
  void PlayVideo();
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
};
