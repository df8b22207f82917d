#include "ar/korrimo/video_call_controller.h"

#include "ar/korrimo/ar_prefab_control.h"
#include "ar/korrimo/sound_manager.h"
#include "ar/korrimo/vibrate.h"
#include "ar/screens/ar_scene.h"
#include "content/bundles.h"
#include "content/extra_resources.h"
#include "foundation/format.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(VideoCallController)

namespace {

constexpr int32_t conversations = 3;  // that may have gone before

Shared<Texture> Picture(std::string_view pattern, int32_t number) {
  return AssetLoader::LoadTexture("KORRIMO/" + Text::Format(pattern, number));
}

std::string FilmOf(int32_t member) {
  auto& codes = ExtraResourceCodes::KORRIMO_AR_VIDEOCALL;
  auto path =
      member >= 0 && member < std::ssize(codes) ? ExtraResourceControl::FindPath(codes[size_t(member)]) : nullptr;
  return path ? path->FilePath() : "";
}

std::string Today() {  // of the device
  constexpr const char* days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
  constexpr const char* korean[] = {"일요일", "월요일", "화요일", "수요일", "목요일", "금요일", "토요일"};
  time_t now = Time::unixMs() / 1000;
  tm local;
  localtime_r(&now, &local);
  auto& names = App::language() == "ko" ? korean : days;
  return Text::Format("{0:D4}년 {1:D2}월 {2:D2}일 {3}", local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,
                      names[local.tm_wday]);
}

}  // namespace

void VideoCallController::whenCreated() {
  Super::whenCreated();
  touch_Effect->setEnabled(false);
}

std::string VideoCallController::Context(size_t i) const {
  auto table = VXARControl::Instance();
  auto texts = table ? table->GetContext(_code_) : nullptr;
  return texts && i < texts->size() ? (*texts)[i] : "";
}

// --- It rings

void VideoCallController::whenEnabled() {
  Super::whenEnabled();
  CallVideoCall();
}

void VideoCallController::CallVideoCall() {
  auto contents = ARPrefabControl::Instance();
  auto table = VXARControl::Instance();
  auto row = table && contents ? table->GetDataForImage(contents->CardName()) : nullptr;
  _code_ = row ? row->Code : 0;
  _memberCode_ = contents ? contents->CurrentMemberCode() : 0;

  ARScene::TurnOffCloseButton();
  state_ = State::Intro;
  isCall_ = false;
  IntroUI->setActive(true);
  MessegeUI->setActive(false);
  enterButtons->setActive(false);
  cameraViewImage->object()->setActive(true);
  VideoCallImage->setEnabled(false);
  membetNameText->object()->setActive(true);
  if (auto film = FilmOf(_memberCode_); !film.empty()) videoView->videoPlayer->open(film, false);
  if (contents) contents->SetCurrentMainGO(object());

  membetNameText->text = Context(0);
  profileNameText->text = Context(1);
  cameraViewImage->texture = Picture("Calls/{0}", _memberCode_ + 1);
  profileImg->texture = Picture("Faces/{0}", _memberCode_ + 1);
  for (size_t i = 2; i < messageCanvas->children().size(); ++i) messageCanvas->children()[i]->setActive(false);
  startTask(Vibrator());
  SoundManager::Instance()->PlaySound(Ringtone, 1, true);
}

Task VideoCallController::Vibrator() {
  while (!isCall_) {
    Vibrate();
    co_await seconds(2);
  }
}

void VideoCallController::Reset() {
  membetNameText->object()->setActive(false);
  IntroUI->setActive(false);
  SoundManager::Instance()->StopSound(Ringtone);
}

// --- The call

void VideoCallController::OnAccept() {
  isCall_ = true;
  state_ = State::Playing;
  Reset();
  enterButtons->setActive(true);
  touch_Effect->setEnabled(true);
  ShowVideo();
  videoView->videoPlayer->muted = false;
  videoView->videoPlayer->play();
}

void VideoCallController::ShowVideo() {
  cameraViewImage->object()->setActive(false);
  VideoCallImage->setEnabled(true);
}

void VideoCallController::SwichMikeButton() {
  mikeButton->sprite = mikeSwitchImage[mikeButton->sprite == mikeSwitchImage[0] ? 1 : 0];
}
void VideoCallController::SwichSpeakerButton() {
  bool isOn = speakerButton->sprite == speakerSwitchImage[0];
  speakerButton->sprite = speakerSwitchImage[isOn ? 1 : 0];
  videoView->videoPlayer->muted = isOn;
}
void VideoCallController::EnterButtonReset() {
  mikeButton->sprite = mikeSwitchImage[0];
  speakerButton->sprite = speakerSwitchImage[0];
}

void VideoCallController::OnVideoEnd() {
  touch_Effect->setEnabled(false);
  state_ = State::Finish;
  OnDenied();
}

void VideoCallController::OnDenied() {
  isCall_ = true;
  touch_Effect->setEnabled(false);
  Reset();
  EnterButtonReset();
  enterButtons->setActive(false);
  videoView->Stop();
  if (state_ == State::Finish) return object()->setActive(false);
  startTask(OpenMessegeRoutine());
}

// --- The messages

void VideoCallController::FillMessages() {
  int32_t conversation = SystemExtension::RandomRange(0, conversations);
  auto& rows = messageCanvas->children();
  for (size_t i = 0; i < rows.size(); ++i) {
    auto& parts = rows[i]->children();
    parts[0]->get<Label>()->text = Context(1);
    parts[1]->get<RawImage>()->texture = profileImg->texture;
    auto message = parts[2]->get<RawImage>();
    if (i < 2) message->texture = Picture(i == 0 ? "Chats/before_{0}_1" : "Chats/before_{0}_2", conversation + 1);
    if (i == 2) {
      dateText->text = Today();
      bool wasAccepted = state_ == State::Playing;
      int32_t chats = wasAccepted ? CallChatSprties : RejectChatSprites;  // the last of them is never drawn
      message->texture =
          Picture(wasAccepted ? "Chats/call_{0}" : "Chats/reject_{0}", SystemExtension::RandomRange(0, chats - 1) + 1);
    }
    if (i == 3) message->texture = Picture("Emoticons/{0}", _memberCode_ + 1);
  }
}

Task VideoCallController::OpenMessegeRoutine() {
  FillMessages();
  MessegeUI->setActive(true);
  co_await seconds(1.5);
  for (size_t i = 2; i < messageCanvas->children().size(); ++i) {
    SoundManager::Instance()->PlaySound(MessegeSound, 1);
    Vibrate();
    messageCanvas->children()[i]->setActive(true);
    co_await seconds(1.75);
  }
  co_await seconds(3);
  MessegeUI->setActive(false);
  object()->setActive(false);
}

void VideoCallController::MessegeExitButton() {
  SoundManager::Instance()->StopSound();
  MessegeUI->setActive(false);
  object()->setActive(false);
}

void VideoCallController::whenDisabled() {
  ARScene::TurnOnCloseButton();
  if (auto contents = ARPrefabControl::Instance()) contents->SetCurrentMainGO(nullptr);
  Super::whenDisabled();
}

}  // namespace korrimo
