#include "music/screens/music_content_view_popup.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "device/audio/sound_fx.h"

COMPONENT(MusicInfoContentViewPopup)

namespace {
const Layouts::For<MusicInfoContentViewPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo_ContentView"};
}

void MusicInfoContentViewPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  bool isVideo = !params->videoPath.empty();
  photo->object()->setActive(false);
  video->object()->setActive(isVideo);
  isTurned_ = isVideoPlaying_ = false;
  ShowButtons();
  btnPlay->setActive(isVideo);
  if (isVideo) {
    mediaPlayer->told.add({this, &MusicInfoContentViewPopup::OnVideoEvent});
    mediaPlayer->open(params->videoPath, false);
  } else if (params->photoPath) {
    auto show = [self = Ref(this)](bool isOk, auto texture) {
      if (!isOk || !self || !texture) return;
      self->size_ = {double(texture->width), double(texture->height)};
      self->photo->object()->setActive(true);
      self->isTurned_ = texture->height > texture->width;
      self->Fit();
    };
    WWWManaged::SetCdnTexture(photo, params->photoPath, nullptr, show, false);
  }
}

// As large as the screen allows.
void MusicInfoContentViewPopup::Fit() {
  if (size_.x <= 0 || size_.y <= 0) return;
  auto screen = object()->rect();
  double width = isTurned_ ? screen.height : screen.width, height = isTurned_ ? screen.width : screen.height;
  double scale = std::min(width / size_.x, height / size_.y);
  turned->setSizeDelta({float(size_.x * scale), float(size_.y * scale)});
  turned->setLocalRotation(Quat::degrees({0, 0, isTurned_ ? 90. : 0.}));
}

void MusicInfoContentViewPopup::OnClickRotateScreen() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  isTurned_ = !isTurned_;
  Fit();
}

// --- A video

void MusicInfoContentViewPopup::OnVideoEvent(Ref<VideoPlayer> player, VideoPlayer::What what) {
  if (what == VideoPlayer::FirstFrameReady) {
    video->texture = player->texture;
    size_ = player->frameSize();
    Fit();
  }
  if (what == VideoPlayer::FinishedPlaying) EndVideo();
}

void MusicInfoContentViewPopup::ShowButtons() {
  btnPlay->setActive(!isVideoPlaying_);
  btnPause->setActive(isVideoPlaying_);
  btnScreenRotate->setActive(isVideoPlaying_);
  pauseIcon->setActive(true);
  resumeIcon->setActive(false);
}

void MusicInfoContentViewPopup::OnClickPlayVideo() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  mediaPlayer->rewind();
  mediaPlayer->play();
  isVideoPlaying_ = true;
  ShowButtons();
  if (auto tell = GetParam<Params>()->onVideo) tell(true);
}
void MusicInfoContentViewPopup::OnClickPauseVideo() {
  bool isPaused = !resumeIcon->activeSelf();
  isPaused ? mediaPlayer->pause() : mediaPlayer->play();
  pauseIcon->setActive(!isPaused);
  resumeIcon->setActive(isPaused);
}

void MusicInfoContentViewPopup::EndVideo() {
  if (!std::exchange(isVideoPlaying_, false)) return;
  mediaPlayer->stop();
  isTurned_ = false;
  Fit();
  ShowButtons();
  if (auto tell = GetParam<Params>()->onVideo) tell(false);
}

// While a video plays, its cross ends that alone.
bool MusicInfoContentViewPopup::OnClickOverride(Ref<Object>) {
  bool isClosing = !isVideoPlaying_;
  EndVideo();
  return isClosing;
}

void MusicInfoContentViewPopup::OnClose() {
  mediaPlayer->told.remove({this, &MusicInfoContentViewPopup::OnVideoEvent});
  EndVideo();
  mediaPlayer->close();
}
