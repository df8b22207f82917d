#pragma once
#include "ar/korrimo/video_view.h"

// A member of the group calls. It rings while its object is active; who accepts sees the member, and who hangs up gets
// a few messages.
namespace korrimo {

class VideoCallController : public ManagedComponent {
 public:
  enum class State : int32_t { Intro, Playing, Finish };
  static constexpr const char *Ringtone = "Ringtone", *MessegeSound = "Message";

  Ref<Object> IntroUI, MessegeUI, enterButtons, messageCanvas;
  Ref<RawImage> profileImg, cameraViewImage, VideoCallImage;
  Ref<Label> membetNameText, profileNameText, dateText;
  Ref<Image> mikeButton, speakerButton;
  std::array<Shared<Sprite>, 2> mikeSwitchImage, speakerSwitchImage;  // as usual, and switched
  Ref<VideoView> videoView;
  Ref<Touch_Effect> touch_Effect;
  int32_t RejectChatSprites = 4, CallChatSprties = 4;  // how many there are to draw from

  State CallState() const { return state_; }
  void OnAccept(), OnDenied();
  void SwichMikeButton(), SwichSpeakerButton();
  void MessegeExitButton();
  void OnVideoEnd();
  void ShowVideo();  // in place of the picture that rang

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(VideoCallController, ManagedComponent, IntroUI, MessegeUI, enterButtons, messageCanvas, profileImg,
         cameraViewImage, VideoCallImage, membetNameText, profileNameText, dateText, mikeButton, speakerButton,
         mikeSwitchImage, speakerSwitchImage, videoView, touch_Effect, RejectChatSprites, CallChatSprties, OnAccept,
         OnDenied, SwichMikeButton, SwichSpeakerButton, MessegeExitButton)

 private:
  State state_ = State::Intro;
  bool isCall_ = false;  // accepted or declined
  int32_t _code_ = 0, _memberCode_ = 0;

  std::string Context(size_t) const;
  void CallVideoCall();
  void Reset();
  void EnterButtonReset();
  void FillMessages();
  Task Vibrator();
  Task OpenMessegeRoutine();
};

}  // namespace korrimo
