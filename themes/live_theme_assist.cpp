#include "themes/live_theme_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/ports/themes.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "content/loading/www_file.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "content/stored/housekeeping.h"
#include "device/audio/bgm_player.h"
#include "device/audio/music_fade.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"
#include "themes/install_live_theme_assist.h"
#include "themes/screens/live_theme_popup.h"

namespace {

struct Viewing {
  Shared<ThemeCardItem> card;
  std::function<void()> closed;
  Ref<LiveThemePopup> popup;  // null until all is there
  int32_t sound = -1;         // its play id; -1: none plays
};
Shared<Viewing> present;

std::optional<TaskHandle> music;  // lifts the music when a sound or video has ended

const bool isFilled = [] {
  Ports::LiveThemeAssist_IsViewingLiveTheme = &LiveThemeAssist::IsViewingLiveTheme;
  Ports::LiveThemeAssist_StopPlayingSound = &LiveThemeAssist::StopPlayingSound;
  return true;
}();

// --- Sounds and videos that can be played

Shared<LiveThemeGifDataControl::Data> VideoOf(const ThemeCardItem& card) {
  bool isOwned = card.videoState == LiveThemeItemState::ON;
  return isOwned ? LiveThemeGifDataControl::Find(card.LiveThemeCard->LiveThemeGifID()) : nullptr;
}
Shared<LiveThemeSoundDataControl::Data> SoundOf(const ThemeCardItem& card) {
  bool isOwned = card.soundState == LiveThemeItemState::ON;
  return isOwned ? LiveThemeSoundDataControl::Find(card.LiveThemeCard->LiveThemeSoundID()) : nullptr;
}

auto CopiesMade(const ThemeCardItem& card) {  // false: not all of them
  AssetControl::DownloadPaths files;
  if (auto video = VideoOf(card)) files.push_back(video->VideoDownloadPath);
  if (auto sound = SoundOf(card)) files.push_back(sound->SoundPreviewDownloadPath);
  return OnWorker([files] {
    return std::ranges::none_of(files, [](auto& file) { return AssetControl::PlayableCopyOf(*file).empty(); });
  });
}

void DeleteCopies() {
  AssetControl::DeleteFileVideo(AssetControl::PATH_FOLDER_LIVETHEME_VIDEO);
  AssetControl::DeleteFileSound(AssetControl::PATH_FOLDER_LIVETHEME_SOUND);
}

// --- What the popup shows

void SetCard(LiveThemePopup::Params& params, const ThemeCardItem& card) {
  auto& data = *card.LiveThemeCard;
  params.backgroundPath = data.ArtistBgImage();
  params.index = card.GetArtistIndex();
  params.artistName = data.ArtistData ? data.ArtistData->Name() : "";
  params.cardParam = ViewControl::GetLargeLiveThemeViewData(card.Facts());
  params.soundState = card.soundState;
  params.videoState = card.videoState;
  auto video = VideoOf(card);
  params.videoFileUrl = video ? AssetControl::PlayableCopyOf(*video->VideoDownloadPath) : "";
  params.isVideoSound = video && video->IsVideoSound();
}

Shared<LiveThemePopup::Params> ParamsFor(const ThemeCardItem& card, const LiveThemeItem& theme) {
  auto params = std::make_shared<LiveThemePopup::Params>();
  params->emblemPath = theme.Group->EmblemImagePath();
  params->groupName = theme.Group->Name();
  params->liveThemeName = theme.LiveTheme->LocaleName();
  params->otherMemberText = LocaleControl::GetString(181417013);
  params->isLeader = LiveThemeControl::IsLiveThemeLeaderCode(theme.LiveTheme->Code());
  params->liveThemeCardParams = theme.SmallViewData();
  if (theme.LiveTheme->IsLiveThemeAura()) params->liveThemeAuraIndex = theme.LiveTheme->LiveThemeAuraPreset();
  params->liveThemeAuraColor = theme.LiveTheme->LiveThemeAuraColor();
  SetCard(*params, card);
  return params;
}

Task Preload(Shared<ThemeCardItem> card) {
  AssetControl::DownloadPaths pictures{card->LiveThemeCard->ArtistBgImage()};
  card->PreloadLarge(pictures);
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
}

// --- The music steps back

bool IsHeard(int32_t sound) {
  int32_t state = MiniAudioCS::GetState(sound);
  return state == MINA_STATE_PLAYING || state == MINA_STATE_STREAMING_BUFFER_EMPTY ||
         state == MINA_STATE_STREAMING_PREPARE;
}

void Watch(Task task) {
  CoroutineTaskManager::RemoveTask(std::exchange(music, {}));
  music = CoroutineTaskManager::AddTask(std::move(task));
}

// It comes back slowly, or at once when the viewer has gone.
Task LiftMusic(std::weak_ptr<Viewing> viewing) {
  co_await RaiseMusic([viewing] { return viewing.expired() || SystemControl::IsPaused(); });
}

void EndSound(Viewing& viewing) {
  int32_t sound = std::exchange(viewing.sound, -1);
  if (sound == -1) return;
  if (IsHeard(sound)) MiniAudioCS::Stop(sound);
  if (viewing.popup) viewing.popup->RefreshButton();
}

Task WatchSound(std::weak_ptr<Viewing> viewing, int32_t sound) {
  while (!viewing.expired() && IsHeard(sound)) co_await nextFrame();
  if (auto open = viewing.lock()) EndSound(*open);
  co_await LiftMusic(viewing);
}

Task WatchVideo(std::weak_ptr<Viewing> viewing, Ref<LiveThemePopup> popup) {
  while (popup && popup->IsVideoPlaying()) co_await nextFrame();
  if (!SystemControl::IsPaused()) BgmPlayer::ResumeAll(false);  // another app may have silenced it meanwhile
  co_await LiftMusic(viewing);
}
void StopWatching() {
  CoroutineTaskManager::RemoveTask(std::exchange(music, {}));
  BgmPlayer::SetVolume(BgmPlayer::BgmSound_volume);
}

void OnSound() {
  PlaySelectSound();
  if (!present || !present->popup || present->popup->IsVideoPlaying() || present->sound != -1) return;
  auto data = SoundOf(*present->card);
  if (!data) return;
  present->popup->DisableButtons();
  BgmPlayer::SetVolume(BgmPlayer::BgmSound_begin_volume);
  present->sound = SoundFx::PlayVoice(AssetControl::PlayableCopyOf(*data->SoundPreviewDownloadPath));
  if (present->sound == -1) present->popup->RefreshButton();
  Watch(WatchSound(present, present->sound));
}

void OnVideo() {
  PlaySelectSound();
  if (present && present->popup && present->sound == -1) present->popup->VideoPlay();
}

void OnVideoStart() {
  if (!present || !present->popup) return;
  if (!present->popup->GetParam<LiveThemePopup::Params>()->isVideoSound) return StopWatching();
  BgmPlayer::SetVolume(BgmPlayer::BgmSound_begin_volume);
  Watch(WatchVideo(present, present->popup));
}

// --- Another card of the theme

void LockScreen(bool isLocked) { BroadcastTunnel<int32_t, bool>::Notify(ScreenLockKeys::SceneLayout, isLocked); }

// The card that was shown stays, out of sight while the player reads this.
Task TellUnplayable(std::weak_ptr<Viewing> viewing) {
  LiveThemeCanvasControl::Instance()->liveThemeCanvas->Show(false);
  co_await answered<>([](auto done) { ViewControl::OpenLiveThemeLivePhotoLoadFailPopup(done); });
  if (!viewing.expired()) LiveThemeCanvasControl::Instance()->ShowLiveThemeCanvas();
}

Task ChangeCard(std::weak_ptr<Viewing> viewing, Shared<ThemeCardItem> card) {
  LockScreen(true);
  LoadingIndicator::ActiveWithSmooth();
  bool isPlayable = co_await CopiesMade(*card);
  auto open = viewing.lock();
  if (!open || !isPlayable) {
    LoadingIndicator::Complete();
    LockScreen(false);
    if (!open) co_return;
    open.reset();
    co_return co_await TellUnplayable(viewing);
  }
  open->card = card;
  if (open->sound != -1) {
    EndSound(*open);
    StopWatching();
  }
  if (open->popup->IsVideoPlaying()) open->popup->VideoStop();
  SetCard(*open->popup->GetParam<LiveThemePopup::Params>(), *card);
  open.reset();
  co_await Preload(card);
  LockScreen(false);
  open = viewing.lock();
  if (!open || !open->popup || !open->popup->IsOpened()) co_return;
  AddTorque::isAvailableRotate = false;
  LiveThemeCanvasControl::Instance()->RotateAnimationPlay();
  open->popup->Refresh();
}

void OnCard(const Ref<Object>& touched) {
  PlaySelectSound();
  auto member = touched ? StringExtension::TryParse<int32_t>(touched->name) : std::nullopt;
  auto theme = present ? LiveThemeControl::FindToLiveThemeItem(present->card->LiveThemeCard->LiveThemeID()) : nullptr;
  auto card = theme && member ? theme->GetLiveThemeCard(*member) : nullptr;
  if (card && card->isHave && card != present->card) CoroutineTaskManager::AddTask(ChangeCard(present, card));
}

// --- From its opening to its end

void Finish() {
  LiveThemeCanvasControl::IsOpenPopup = false;
  if (auto canvas = LiveThemeCanvasControl::Instance()) canvas->HideLiveThemeCanvas();
  auto viewing = std::exchange(present, nullptr);
  if (!viewing) return;
  EndSound(*viewing);
  WWWFile::RemoveUnusedRamCacheAll();
  DeleteCopies();
  viewing->closed();
}

void OnLoaded(const Ref<Popup>& loaded) {
  using EVENT = LiveThemePopup::EVENT;
  auto popup = loaded.as<LiveThemePopup>();
  present->popup = popup;
  LiveThemeCanvasControl::IsOpenPopup = true;
  if (!BgmPlayer::IsPlaying(AssetControl::BGM_LIVETHEME)) BgmPlayer::PlaySingle(AssetControl::BGM_LIVETHEME);
  popup->whenVideoStarts = &OnVideoStart;
  auto bind = [&](EVENT event, std::function<void(const Value&)> react) {
    popup->RemoveEvent(event);  // it may have been used before
    popup->BindEvent(event, [react](int32_t, const Value& value) { react(value); });
  };
  bind(EVENT::Sound, [](auto&) { OnSound(); });
  bind(EVENT::Video, [](auto&) { OnVideo(); });
  bind(EVENT::Card, [](auto& card) { OnCard(convert<Ref<Object>>(card)); });
  for (auto event : {EVENT::RotateReset, EVENT::PortraitMode, EVENT::LandscapeMode})
    bind(event, [](auto&) { PlaySelectSound(); });
}

Task Show(std::weak_ptr<Viewing> viewing, Shared<ThemeCardItem> card) {
  bool isInstalled = co_await answered<bool>([](auto done) { InstallLiveThemeAssist::Open(done); });
  if (viewing.expired()) co_return;  // somebody has opened another one
  if (!isInstalled) co_return Finish();
  LoadingIndicator::Active();
  bool isPlayable = co_await CopiesMade(*card);
  if (!isPlayable) {
    LoadingIndicator::Complete();
    if (viewing.expired()) co_return;
    co_await answered<>([](auto done) { ViewControl::OpenLiveThemeLivePhotoLoadFailPopup(done); });
    co_return Finish();
  }
  co_await Preload(card);
  if (viewing.expired()) co_return;
  auto theme = LiveThemeControl::FindToLiveThemeItem(card->LiveThemeCard->LiveThemeID());
  if (!theme) co_return Finish();
  ViewControl::OpenPopup("Custom/Popup_LiveTheme", ParamsFor(*card, *theme), ViewControl::Telling(&Finish), &OnLoaded);
}

}  // namespace

void LiveThemeAssist::Open(Shared<ThemeCardItem> card, std::function<void()> closed) {
  if (!card || !card->isHave) return closed();
  if (present && present->popup) present->popup->Abort();
  present = std::make_shared<Viewing>(Viewing{card, std::move(closed), nullptr});
  CoroutineTaskManager::AddTask(Show(present, card));
}

bool LiveThemeAssist::IsViewingLiveTheme() { return present && present->popup; }
void LiveThemeAssist::StopPlayingSound() {
  if (present) EndSound(*present);
}
