#pragma once
#include "engine/video.h"
#include "themes/canvas/live_theme_canvas.h"
#include "ui/screen/rotation_lock.h"

// The canvas on which a card of a live theme stands in three dimensions, over its video. It belongs to the game's first
// scene; the viewer shows its picture.
class LiveThemeCanvasControl : public Component {
 public:
  using Loaded = std::function<void(bool isLoaded)>;  // once for each card: it shows, or the player knows why not

  static Ref<LiveThemeCanvasControl> Instance();  // null before the first scene
  static inline bool IsOpenPopup = false;         // else nobody looks: what has loaded isn't shown

  void InitMedia();  // before the first card of a viewing
  void SetLiveThemeCanvas(const LiveThemeCanvas::Params&, Loaded);
  void ShowLiveThemeCanvas() { liveThemeCanvas->Show(true); }
  void HideLiveThemeCanvas();

  void PlayVideo(std::function<void()> finished);  // the card's own, from its start
  void CurrentVideoStop();
  int32_t CurrentMediaIndex() const { return currentMediaIndex_; }  // of the player that is shown; -1: none yet

  void SetPortraitRotateCard(Ref<Object> livethemeUI);  // for a phone held upright; the view turns with it
  void SetLandscapeCard();
  void ResetRotateCard();
  void RotateAnimationPlay();
  void RefreshAura(int16_t index, Color32);
  void HideAura();

  Ref<LiveThemeCanvas> liveThemeCanvas;
  std::vector<Ref<VideoPlayer>> mediaPlayer;  // two, in turn: the next video opens while the last one still shows
  Ref<AddTorque> Torque;
  Vec3 portraitCardScale{1, 1, 1}, portraitCardPosition, landscapeCardScale{1, 1, 1}, landscapeCardPosition;

  void whenCreated() override;
  FIELDS(LiveThemeCanvasControl, Component, liveThemeCanvas, mediaPlayer, Torque, portraitCardScale,
         portraitCardPosition, landscapeCardScale, landscapeCardPosition)

 private:
  AddTorque::CardDirection direction_ = AddTorque::CardDirection::LANDSCAPE;
  int32_t currentMediaIndex_ = -1;
  bool isAutoPlay_ = false;
  std::function<void()> finishCallback_;
  Loaded loadedCallback_;
  std::optional<RotationLock> rotation_;  // while the phone is held upright

  int32_t NextMediaIndex() const { return currentMediaIndex_ == 0 ? 1 : 0; }
  void OpenVideo(const LiveThemeCanvas::Params&);
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
  void ShowLoaded();
  void Fail();
  void Tell(bool isLoaded);
  void PlaceCard(AddTorque::CardDirection, Vec3 position, Vec3 scale, double fieldOfView);
};
