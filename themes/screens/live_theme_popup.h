#pragma once
#include "app/popups/popup.h"
#include "themes/canvas/live_theme_canvas_control.h"
#include "themes/live_theme_card_view.h"

// "Custom/Popup_LiveTheme": around the picture of the canvas stands whose card it is, what can be played, and the other
// members' cards.
class LiveThemePopup : public Popup {
 public:
  enum class EVENT : int32_t { Sound, Video, RotateReset, Card, PortraitMode, LandscapeMode };
  struct Params : PopupParams {
    // --- Of the theme.
    Shared<DownloadPath> emblemPath;
    std::string groupName, liveThemeName, otherMemberText;
    bool isLeader = false;
    std::vector<std::optional<LiveThemeCardSmallViewParams>> liveThemeCardParams;  // by artist; none: nobody
    std::optional<int16_t> liveThemeAuraIndex;
    Color32 liveThemeAuraColor;
    // --- Of the card.
    Shared<DownloadPath> backgroundPath;
    int32_t index = 0;  // of its artist
    std::string artistName;
    LiveThemeCardLargeViewParams cardParam;
    LiveThemeItemState soundState{}, videoState{};
    std::string videoFileUrl;  // that can be played; empty: none
    bool isVideoSound = false;
  };
  std::function<void()> whenVideoStarts;

  bool IsVideoPlaying() const { return isVideoPlaying_; }
  void VideoPlay();
  void VideoStop();
  void RefreshButton();   // by what the card has
  void DisableButtons();  // while something plays
  void OnVideoEvent(Ref<VideoPlayer>,
                    VideoPlayer::What);  // of a player that a layout puts here; the canvas has its own

  void OnAwake() override;
  void OnBuild() override;
  void OnRefresh() override;  // another card
  void OnClose() override;
  void OnBack() override;
  void eachFrame() override;

  void OnSound() { DoEvent(EVENT::Sound); }
  void OnVideo() { DoEvent(EVENT::Video); }
  void OnCard(Ref<Object> card) { DoEvent(EVENT::Card, card); }  // named with its artist's index
  void OnRotateReset();
  void OnPortraitLiveThemeiew();
  void OnLandscapeLiveThemeiew();

  Ref<RawImage> canvasPicture, background;
  std::vector<Ref<RawImage>> emblem;
  std::vector<Ref<Label>> groupName, liveThemeName, artistName;
  std::vector<Ref<Object>> leader;
  std::vector<ButtonCache> soundButton, videoButton;
  Ref<Label> otherMember;
  Ref<Object> liveThemeCardSelectEffect, backgroundImage, portraitThemeUI, landscape;
  std::vector<Ref<LiveThemeCardSmallView>> themeCards;  // each in a place of its own
  Ref<Animation> backgroundAnim;
  FIELDS(LiveThemePopup, Popup, canvasPicture, background, emblem, groupName, liveThemeName, artistName, leader,
         soundButton, videoButton, otherMember, liveThemeCardSelectEffect, backgroundImage, portraitThemeUI, landscape,
         themeCards, backgroundAnim, OnSound, OnVideo, OnCard, OnRotateReset, OnPortraitLiveThemeiew,
         OnLandscapeLiveThemeiew)

 private:
  bool isVideoPlaying_ = false;

  void TellVideoStarted();
  void TellVideoEnded();
  Task WaitPlay();
  void ShowCard();
  void ShowUpright(bool);
  void FollowDevice();
};
