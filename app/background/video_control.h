#pragma once
#include "app/scenes/scene_type.h"
#include "engine/video.h"
#include "foundation/signal.h"

// The movie behind the screens. It has two players: the next movie opens in the one out of sight and comes into sight
// with its first picture. Lies on the object "Game".
class VideoControl : public Component {
 public:
  enum MOVIE_TYPE : int32_t {
    Empty,
    Main,
    Easy,  // music selection, by difficulty
    Normal,
    Hard,
    StarLeagueLobby,
    StarLeagueMusic,
    MusicBattle,
    ArenaLeagueLobby = 10,
    Title,
    End
  };
  enum class POPUP_TYPE : int32_t { MusicBattle };
  struct OpenData {
    std::string uri;       // where the movie's file lies: a path or "file://..."
    std::string fileName;  // the same below the folder of the player's data
  };

  static Ref<VideoControl> Instance();  // null without "Game"

  // --- Which movie. One whose file is missing or broken gives way to the default movie that came with the game.
  static MOVIE_TYPE GetMovieType(SCENE_TYPE);
  static MOVIE_TYPE GetMovieType(POPUP_TYPE);
  void Open(int32_t key, bool isPrepare = false);  // isPrepare changes nothing
  void Open(SCENE_TYPE);
  int32_t Focused() const { return focused_; }  // its key; -1: none
  bool IsOpened() const;

  // --- Nothing happens while no movie is open.
  void Show() { Play(); }
  void Play();  // not in the low graphic quality
  void Hide() { Pause(); }
  void Pause();
  void Stop(int32_t index);
  void Resume(int32_t index);
  void Close();

  void ShowDisplay();  // the picture, whether it moves or not
  void HideDisplay();
  void SetForceVideo(bool val) { isForcedSetVideo_ = val; }  // the next Open follows a change of the graphic quality
  Ref<VideoPlayer> GetCurrentMediaPlayer() const { return mediaPlayer.at(currentMediaIndex_); }

  // --- The title's movie: the one that the server's manifest names, else the shipped one.
  void SetTitleVideoFromDefault();
  void SetTitleVideoFromManifest(const Shared<CancellableSignal>&);
  bool IsSetDone() const { return isSetDone_; }                // it has been chosen
  bool IsUseManifestURL() const { return isUseManifestURL_; }  // it is the manifest's
  void CheckManifestTitleVideo();                              // deletes the downloaded one

  // --- The table of movies.
  void StartVideoPlayer();  // fills it, when the game starts
  void AddUri(int32_t key, const std::string& uri, const std::string& fileName);
  bool ReplaceUri(int32_t key, const std::string& uri);  // false: there is no such key
  std::optional<std::string> FindUri(int32_t key) const;
  void SetDefaultURI();  // the default movie is the lobby's from now on
  void SetDefaultUri(const std::string& uri) { uriDefault_ = uri; }

  std::vector<Ref<VideoPlayer>> mediaPlayer;  // two, below the display
  Ref<RawImage> display;

  void whenCreated() override;
  FIELDS(VideoControl, Component, mediaPlayer, display)

 private:
  std::map<int32_t, OpenData> uriDict_;  // by key
  std::string uriDefault_;
  std::optional<OpenData> currentOpenData_;
  std::string loadedFile_;  // that a player was given last
  int32_t focused_ = -1;
  size_t currentMediaIndex_ = 0;  // the player on display
  bool isForcedSetVideo_ = false;
  bool isInit_ = false;  // its players have followed the graphic quality since Close
  bool isSetDone_ = false, isUseManifestURL_ = false;

  void SetVideoURI();
  std::string FileOf(const OpenData&) const;
  void Load(Ref<VideoPlayer>, const std::string& file);
  void PlayDefaultTitle();
  void PlayTitle(const std::string& file, bool isNewFile);
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
  void Display(Ref<VideoPlayer>);
  void AdjustPauseState();
  Task OnSetManifestVideo(Shared<CancellableSignal>);
};
