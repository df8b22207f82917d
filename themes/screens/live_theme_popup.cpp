#include "themes/screens/live_theme_popup.h"

#include "app/overlays/wait.h"
#include "content/managed.h"
#include "device/audio/bgm_player.h"
#include "themes/canvas/gyro.h"

COMPONENT(LiveThemePopup)

namespace {

const Layouts::For<LiveThemePopup> popup{"Prefabs/Popup/Custom/Popup_LiveTheme"};

// Seconds after another card was chosen.
constexpr double auraComes = 0.35, cardComes = 0.5, canBeTurned = 1.2;

void Write(const std::vector<Ref<Label>>& labels, const std::string& text) {
  for (auto& label : labels) label->text = text;
}

void SetButtons(std::vector<ButtonCache>& buttons, LiveThemeItemState state) {
  for (auto& button : buttons) {
    button.gameObject->setActive(state != LiveThemeItemState::NONE);
    button.SetInteractable(state == LiveThemeItemState::ON);
  }
}

Ref<LiveThemeCanvasControl> Canvas3D() { return LiveThemeCanvasControl::Instance(); }

}  // namespace

void LiveThemePopup::OnAwake() {
  Super::OnAwake();
  canvasPicture->material = Material::create("Unlit/Camera Picture");
}

void LiveThemePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Canvas3D()->InitMedia();
  otherMember->text = params->otherMemberText;
  for (size_t i = 0; i < themeCards.size(); ++i) {
    bool isShown = i < params->liveThemeCardParams.size() && params->liveThemeCardParams[i];
    themeCards[i]->object()->parent()->setActive(isShown);
    if (isShown) themeCards[i]->Refresh(*params->liveThemeCardParams[i]);
  }
  for (auto& mark : leader) mark->setActive(false);
  portraitThemeUI->setActive(false);
  for (auto& image : emblem) WWWManaged::SetCdnTexture(image, params->emblemPath, nullptr, {}, false);
  Write(liveThemeName, params->liveThemeName);
  Write(groupName, params->groupName);
}

void LiveThemePopup::OnRefresh() {
  Super::OnRefresh();
  auto params = GetParam<Params>();
  if (!params) return;
  EngineExtension::ForcePlay(backgroundAnim, true);
  RefreshButton();
  Canvas3D()->HideAura();

  auto after = [this](double seconds, std::function<void()> act) {
    Wait::Active(seconds, true, [self = Ref(this), act = std::move(act)] {
      if (self && self->IsOpened()) act();
    });
  };
  after(auraComes, [params] {
    if (params->liveThemeAuraIndex) Canvas3D()->RefreshAura(*params->liveThemeAuraIndex, params->liveThemeAuraColor);
  });
  after(cardComes, [this] { ShowCard(); });
  after(canBeTurned, [] { AddTorque::isAvailableRotate = true; });

  if (params->index < 0 || size_t(params->index) >= themeCards.size()) return;
  liveThemeCardSelectEffect->setParent(themeCards[size_t(params->index)]->object()->parent());
  liveThemeCardSelectEffect->setSiblingIndex(0);
  liveThemeCardSelectEffect->setLocalPosition({});
}

void LiveThemePopup::ShowCard() {
  auto params = GetParam<Params>();
  WWWManaged::SetCdnTexture(background, params->backgroundPath, nullptr, {}, false);
  Write(artistName, params->artistName);

  auto& card = params->cardParam;
  LiveThemeCanvas::Params shown;
  shown.photoPath = card.photoPath;
  shown.namePath = card.artistPath;
  shown.signaturePath = card.signaturePath;
  if (!card.backgroundViedeoPath.empty()) {
    shown.isVideoExsit = shown.isAutoPlay = true;
    shown.videoFileUrl = card.backgroundViedeoPath;
  } else if (!params->videoFileUrl.empty()) {
    shown.isVideoExsit = true;
    shown.videoFileUrl = params->videoFileUrl;
    shown.isVideoSound = params->isVideoSound;
  }
  Canvas3D()->ResetRotateCard();
  Canvas3D()->SetLiveThemeCanvas(shown, [self = Ref(this)](bool isLoaded) {
    if (!self || !self->IsOpened()) return;
    if (!isLoaded) return self->Close();
    for (auto& mark : self->leader) mark->setActive(self->GetParam<Params>()->isLeader);
  });
}

// --- Sound and video

// Behind an artist who is cut out runs the theme's video: the card's own has no place.
void LiveThemePopup::RefreshButton() {
  auto params = GetParam<Params>();
  if (!params) return;
  bool isBehind = !params->cardParam.backgroundViedeoPath.empty();
  SetButtons(soundButton, params->soundState);
  SetButtons(videoButton,
             params->videoState == LiveThemeItemState::ON && isBehind ? LiveThemeItemState::OFF : params->videoState);
}
void LiveThemePopup::DisableButtons() {
  for (auto* buttons : {&soundButton, &videoButton})
    for (auto& button : *buttons) button.SetInteractable(false);
}

void LiveThemePopup::VideoPlay() {
  Canvas3D()->PlayVideo([self = Ref(this)] {
    if (self) self->VideoStop();
  });
  TellVideoStarted();
}
void LiveThemePopup::VideoStop() {
  TellVideoEnded();
  Canvas3D()->CurrentVideoStop();
}

void LiveThemePopup::TellVideoStarted() {
  isVideoPlaying_ = true;
  DisableButtons();
  BgmPlayer::IsNotResumePlayBgm = GetParam<Params>()->isVideoSound;
  if (whenVideoStarts) whenVideoStarts();
}
void LiveThemePopup::TellVideoEnded() {
  BgmPlayer::IsNotResumePlayBgm = false;
  isVideoPlaying_ = false;
  RefreshButton();
}

void LiveThemePopup::OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What what) {
  if (what == VideoPlayer::FinishedPlaying) TellVideoEnded();
  if (what == VideoPlayer::FirstFrameReady) startTask(WaitPlay());
}
Task LiveThemePopup::WaitPlay() {
  co_await nextFrame();
  TellVideoStarted();
}

// --- Views

void LiveThemePopup::OnRotateReset() {
  Canvas3D()->ResetRotateCard();
  DoEvent(EVENT::RotateReset);
}
void LiveThemePopup::OnPortraitLiveThemeiew() {
  Canvas3D()->SetPortraitRotateCard(portraitThemeUI);
  ShowUpright(true);
  DoEvent(EVENT::PortraitMode);
}
void LiveThemePopup::OnLandscapeLiveThemeiew() {
  Canvas3D()->SetLandscapeCard();
  ShowUpright(false);
  DoEvent(EVENT::LandscapeMode);
}
void LiveThemePopup::ShowUpright(bool isUpright) {
  portraitThemeUI->setActive(isUpright);
  landscape->setActive(!isUpright);
}

void LiveThemePopup::OnBack() {
  if (portraitThemeUI->activeSelf()) return OnLandscapeLiveThemeiew();
  Super::OnBack();
}

void LiveThemePopup::OnClose() {
  Super::OnClose();
  isVideoPlaying_ = false;
  BgmPlayer::IsNotResumePlayBgm = false;
}

void LiveThemePopup::eachFrame() {
  Super::eachFrame();
  if (auto canvas = Canvas3D()) canvasPicture->texture = canvas->liveThemeCanvas->Picture();
  FollowDevice();
}

// The background drifts a little against the way in which the device is turned.
void LiveThemePopup::FollowDevice() {
  if (!Gyro::RotationRate) return;
  constexpr double unitsPerRadian = 57.29578 * 0.6, most = 0.025;  // of its size
  Vec3 place = backgroundImage->localPosition(), rate = *Gyro::RotationRate;
  Rect size = backgroundImage->rect();
  auto within = [](double at, double limit) { return std::clamp(at, -limit, limit); };
  backgroundImage->setLocalPosition({within(place.x - rate.y * Time::delta() * unitsPerRadian, most * size.width),
                                     within(place.y + rate.x * Time::delta() * unitsPerRadian, most * size.height),
                                     object()->localPosition().z});
}
