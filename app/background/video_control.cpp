/*
 * Opens movies by key and swaps two players, so that the old picture stays until the new movie has
 * its first frame. StartVideoPlayer has to come first, as it fills the table and subscribes to the
 * players' events. Open loads into the spare player; the event for the first frame then leads to
 * Display, which swaps the player, the texture and what is visible, while an error loads the
 * default file instead. The title's movie from the manifest takes a path of its own, which
 * downloads if need be and gives its file straight to the current player.
 */
#include "app/background/video_control.h"

#include "app/ports/settings.h"
#include "app/ports/stage.h"
#include "content/loading/www_file.h"
#include "content/local_paths.h"
#include "foundation/storage.h"
#include "foundation/uri.h"
#include "net/network_control.h"
#include "ui/engine_extension.h"

COMPONENT(VideoControl)

namespace {

// Cuts off the file scheme, because storage and players are given plain paths. Other addresses
// pass unchanged.
std::string PathOf(const std::string& uri) {
  return MakeFileUrl::IsFileUri(uri) ? uri.substr(MakeFileUrl::FILE_URI_START) : uri;
}

}  // namespace

Ref<VideoControl> VideoControl::Instance() {
  static Ref<VideoControl> instance;
  // A failed search isn't remembered: the next call tries again.
  if (!instance)
    instance = EngineExtension::FindComponent<VideoControl>(Object::findRoot("Game"),
                                                            "BackgroundSystemCanvas/Layout/VideoPlayer");
  return instance;
}

void VideoControl::whenCreated() {
  Super::whenCreated();
  display->setEnabled(false);  // until there is a picture
}

// --- Which movie.

VideoControl::MOVIE_TYPE VideoControl::GetMovieType(SCENE_TYPE scene) {
  switch (scene) {
    case SCENE_TYPE::Entry:
    case SCENE_TYPE::SelectMusic: {
      auto difficult = Ports::GameControl_SelectedDifficult();
      return difficult == 1 ? Normal : difficult == 2 ? Hard : Easy;
    }
    case SCENE_TYPE::Title:
      return Title;
    case SCENE_TYPE::Lobby:
      return Main;
    case SCENE_TYPE::SelectMusicStar:
      return StarLeagueMusic;
    case SCENE_TYPE::MusicBattleLoading:
    case SCENE_TYPE::MusicBattleResult:
      return MusicBattle;
    default:
      // Other scenes go by the tutorial: step -1 gives the title's movie, any other step, such as
      // 0, the main one.
      return Ports::TutorialControl_Step() == -1 ? Title : Main;
  }
}

VideoControl::MOVIE_TYPE VideoControl::GetMovieType(POPUP_TYPE popup) {
  return popup == POPUP_TYPE::MusicBattle ? MusicBattle : Main;
}

// A key that already has the focus only goes on playing. An unknown key, or one whose address
// equals that of the open movie, changes neither focus nor file.
void VideoControl::Open(int32_t key, bool) {
  if (mediaPlayer.size() < 2) return;
  if (isForcedSetVideo_ || !isInit_) {
    AdjustPauseState();
    isInit_ = true;
  }
  if (key == focused_) {
    Play();
    AdjustPauseState();
    return;
  }
  auto found = uriDict_.find(key);
  if (found == uriDict_.end() || (currentOpenData_ && currentOpenData_->uri == found->second.uri)) return;
  isForcedSetVideo_ = false;
  // The focus has to be set before Load, since OnVideoEvent drops events while it is -1.
  focused_ = key;
  currentOpenData_ = found->second;
  ShowDisplay();  // the title's picture may have taken its place
  // Until the first picture is there, nothing has to stay on display.
  auto next = display->texture ? 1 - currentMediaIndex_ : currentMediaIndex_;
  // With player 0 on display the movie goes to player 1; while the display has no texture yet, it
  // goes to player 0 itself.
  Load(mediaPlayer[next], FileOf(*currentOpenData_));
}

void VideoControl::Open(SCENE_TYPE scene) { Open(GetMovieType(scene)); }

void VideoControl::Load(Ref<VideoPlayer> player, const std::string& file) {
  // Stored before the player opens the file, so that OnVideoEvent compares with the right name
  // even if an error comes at once.
  loadedFile_ = file;
  player->open(file, true);
}

std::string VideoControl::FileOf(const OpenData& movie) const {
  auto found = PathOf(movie.uri);
  // The file at the address decides whether the movie exists at all: without it the default is
  // used, even if the named copy is there. With it, the named copy is preferred.
  if (!IO::Storage::Exists(found)) return PathOf(uriDefault_);
  auto named = Paths::persistent() / movie.fileName;  // absent when several addresses share one download
  return IO::Storage::Exists(named) ? named.string() : found;
}

// A movie that was still loading at Close stays out of sight.
void VideoControl::OnVideoEvent(Ref<VideoPlayer> player, VideoPlayer::What what) {
  if (!IsOpened()) return;
  if (what == VideoPlayer::FirstFrameReady) Display(player);
  auto shipped = PathOf(uriDefault_);
  // A default movie that fails is not loaded again, or its error would start the same load without
  // end.
  if (what == VideoPlayer::Error && loadedFile_ != shipped) Load(player, shipped);
}

void VideoControl::Display(Ref<VideoPlayer> player) {
  if (player != GetCurrentMediaPlayer()) {
    // The old player is paused before the index flips between 0 and 1, because
    // GetCurrentMediaPlayer goes by that index.
    GetCurrentMediaPlayer()->pause();
    currentMediaIndex_ = 1 - currentMediaIndex_;
  }
  display->texture = player->texture;
  display->setEnabled(true);
  for (auto& each : mediaPlayer)
    (each == player ? EngineExtension::ShowTransform : EngineExtension::HideTransform)(each);
  AdjustPauseState();
}

// In the low graphic quality every movie rests on its first picture; else all run. Those out of sight cost nothing: the
// engine holds them.
void VideoControl::AdjustPauseState() {
  bool rests = Ports::Setting_IsLowQuality();
  for (auto& player : mediaPlayer) {
    // Only a player in the wrong state is touched. If movies rest, a playing one is rewound and
    // not started again; if they run, a still one is rewound and played. One that runs rightly
    // isn't rewound, so it doesn't jump.
    if (player->isPlaying() != rests) continue;
    player->rewind();
    if (!rests) player->play();
  }
}

// --- The movie on display.

bool VideoControl::IsOpened() const { return mediaPlayer.size() == 2 && focused_ != -1; }

void VideoControl::Play() {
  if (!IsOpened()) return;
  display->object()->setActive(true);
  auto player = GetCurrentMediaPlayer();
  if (!player->isPlaying() && !Ports::Setting_IsLowQuality()) player->play();
}

void VideoControl::Pause() {
  if (IsOpened()) GetCurrentMediaPlayer()->pause();
}

void VideoControl::Stop(int32_t index) {
  // While a movie is open, an index other than 0 or 1 makes at() throw std::out_of_range;
  // otherwise the index isn't looked at.
  if (IsOpened()) mediaPlayer.at(index)->stop();
}

void VideoControl::Resume(int32_t index) {
  if (IsOpened()) mediaPlayer.at(index)->play();
}

void VideoControl::Close() {
  if (!IsOpened()) return;
  GetCurrentMediaPlayer()->stop();
  // Clearing all three lets the next Open load even the same movie again and check the graphic
  // quality. The texture and the player index stay, so that movie opens in the other player.
  isInit_ = false;
  focused_ = -1;
  currentOpenData_.reset();
}

void VideoControl::ShowDisplay() { display->object()->setActive(true); }
void VideoControl::HideDisplay() { display->object()->setActive(false); }

// --- The title's movie.

// A game that runs from an expansion file plays copies of what came with it.
static std::string ShippedMovie(const LocalPath& shipped, const std::string& name) {
  return AssetControl::IsAndroidOBBPath() ? LocalPath(LocalPath::Persistent) + ("/soidhskd/" + name) : shipped.Text();
}

void VideoControl::SetTitleVideoFromDefault() {
  // The default has to be set before Open, as FileOf falls back on it when no title movie has been
  // downloaded.
  SetDefaultUri(ShippedMovie(AssetPathControl::VIDEO_BUILTIN_TITLE, "title_24.webm"));
  Open(Title, true);
}

void VideoControl::SetTitleVideoFromManifest(const Shared<CancellableSignal>& signal) {
  // Both flags go down before anything is chosen. PlayTitle raises the first one again; a
  // cancelled signal leaves it down.
  isSetDone_ = isUseManifestURL_ = false;
  if (NetworkControl::TitleBackgroundVideoUrl().empty())
    PlayDefaultTitle();
  else
    startTask(OnSetManifestVideo(signal));
}

Task VideoControl::OnSetManifestVideo(Shared<CancellableSignal> signal) {
  auto url = NetworkControl::TitleBackgroundVideoUrl();
  DownloadPath movie(WWWFile::TYPE::Video, url, AssetControl::MakeVideoFilePath(Title), UriQuery::ExtractQueryText(url),
                     true);
  auto isThere = [&] { return IO::Storage::Exists(movie.FilePath()); };
  if (!movie.Version() && !isThere()) {  // what has no version is never stored, so it would come for nothing
    PlayDefaultTitle();
    co_return;
  }
  auto loaded = co_await answered<Shared<WWWFile::Result>>([&](auto done) {
    WWWFile::LoadFrom_File_or_Location(movie.Type(), movie.FilePath(), movie.Version(), movie.Locations(),
                                       WWWFile::OPTION_SAVE_ONLY, WWWFile::ORDER::Default, done);
  });
  if (CancellableSignal::IsCanceled(signal)) co_return;
  // A successful load isn't enough: the player is given a path, so the file must really be in
  // storage.
  if (!loaded->Value()->IsSucceed || !isThere()) {
    PlayDefaultTitle();
    co_return;
  }
  isUseManifestURL_ = true;
  // The location that stands for a file already on the device. Any other means fresh content under
  // the same path, which has to be loaded even if that path is playing.
  constexpr int32_t device = -1;
  PlayTitle(movie.FilePath(), loaded->Value()->SucceedLocation != device);
}

void VideoControl::PlayDefaultTitle() {
  // The downloaded file goes first, so that a later Open of the title finds nothing at its address
  // and takes the default, too.
  CheckManifestTitleVideo();
  PlayTitle(PathOf(uriDefault_), false);
}

// It usually runs already since the start, and then goes on: players would see it jump back.
void VideoControl::PlayTitle(const std::string& file, bool isNewFile) {
  // Loads into the player on display, not the spare one. Its events count only while some movie
  // has the focus, so Open has to come before. The done flag says that the file is chosen, not
  // that its first frame is visible.
  if (isNewFile || file != loadedFile_) Load(GetCurrentMediaPlayer(), file);
  isSetDone_ = true;
}

void VideoControl::CheckManifestTitleVideo() { WWWFile::RemoveFile(AssetControl::MakeVideoFilePath(Title)); }

// --- The table of movies.

void VideoControl::StartVideoPlayer() {
  SetVideoURI();
  for (auto& player : mediaPlayer) player->told.add({this, &VideoControl::OnVideoEvent});
}

void VideoControl::SetVideoURI() {
  // Key 3, for example, gives "asiudgasg/soidhskd/3.a.webm".
  auto fileName = [](int32_t key) { return fmt::format("asiudgasg/soidhskd/{}.a.webm", key); };
  // Keys run from 1 to 10, with 8 and 9, which have no name in MOVIE_TYPE. VIDEO_PATHS is indexed
  // by the key itself and so needs at least 11 entries. Title, 11, is added apart, with the path
  // of its download.
  for (int32_t key = Main; key <= ArenaLeagueLobby; ++key)
    AddUri(key, MakeFileUrl::Rebuild(AssetPathControl::VIDEO_PATHS[size_t(key)].Text(), false), fileName(key));
  AddUri(Title, AssetControl::MakeVideoFilePath(Title), fileName(Title));
}

void VideoControl::AddUri(int32_t key, const std::string& uri, const std::string& fileName) {
  // A known key is overwritten, both address and file name.
  uriDict_[key] = {uri, fileName};
}

bool VideoControl::ReplaceUri(int32_t key, const std::string& uri) {
  auto found = uriDict_.find(key);
  if (found == uriDict_.end()) return false;
  // The file name stays. currentOpenData_ is a copy, so a movie that is open already doesn't
  // change until it is opened anew.
  found->second.uri = uri;
  return true;
}

std::optional<std::string> VideoControl::FindUri(int32_t key) const {
  auto found = uriDict_.find(key);
  return found == uriDict_.end() ? std::nullopt : std::optional(found->second.uri);
}

void VideoControl::SetDefaultURI() { SetDefaultUri(ShippedMovie(AssetPathControl::VIDEO_BUILTIN, "main_24.webm")); }
