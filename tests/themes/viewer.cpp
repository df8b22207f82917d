#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "tests/support/downloading_game.h"
#include "themes/install_live_theme_assist.h"
#include "themes/live_theme_assist.h"
#include "themes/screens/live_theme_popup.h"

namespace {

constexpr int16_t moving = 1, still = 2;  // themes with a video behind their cards, and without one

struct Viewer : DownloadingGame {
  int closed = 0;

  void install() {
    InstallLiveThemeAssist::Open(listener);
    answer("Popup_Notice_2Btn", "btnOk");
    reach("btnOk");
    answer("Popup_Gauge", "btnOk");
    run(1.5);
  }
  void open(int16_t theme, int32_t artist = 0) {
    LiveThemeAssist::Open(LiveThemeControl::FindToLiveThemeItem(theme)->GetLiveThemeCard(artist), [this] { ++closed; });
    runUntil([] { return LiveThemeAssist::IsViewingLiveTheme() && !LoadingIndicator::IsActive(); });
    run(2);
  }
  static Ref<LiveThemePopup> popup() { return Popup::Focused().as<LiveThemePopup>(); }
  static Ref<LiveThemeCanvasControl> canvas() { return LiveThemeCanvasControl::Instance(); }
  void tapOn(const std::string& button, double seconds = 0.3) {
    tap("Popup_LiveTheme/" + button);
    run(seconds);
  }
  static float volume() { return BgmPlayer::GetAt(0) ? MiniAudioCS::GetVolume(BgmPlayer::GetAt(0)->Handle) : -1; }
  static int copies() {  // that players can read
    int count = 0;
    for (auto& folder : {AssetControl::PATH_FOLDER_LIVETHEME_VIDEO, AssetControl::PATH_FOLDER_LIVETHEME_SOUND})
      for (auto& file : std::filesystem::directory_iterator(folder.Text()))
        count += file.path().extension() == ".mp4" || file.path().extension() == ".rs";
    return count;
  }
};

}  // namespace

TEST(LiveThemeViewer, fetchesWhatIsMissingOnce) {
  Viewer game;
  InstallLiveThemeAssist::Open(game.listener);
  game.answer("Popup_Notice_2Btn", "btnCancel");
  EXPECT_EQ(std::exchange(game.answers, ""), "no ");
  game.install();
  InstallLiveThemeAssist::Open(game.listener);
  EXPECT_EQ(game.answers, "yes yes ");
}

TEST(LiveThemeViewer, soundAndVideoTakeTurns) {
  Viewer game;
  game.install();
  game.open(still);
  ASSERT_TRUE(game.popup());
  EXPECT_EQ(game.copies(), 2);
  float before = game.volume();

  game.tapOn("landscape/soundButton");
  EXPECT_LT(game.volume(), before);
  game.tapOn("landscape/videoButton");
  EXPECT_FALSE(game.popup()->IsVideoPlaying()) << "the sound isn't over yet";
  ASSERT_TRUE(game.runUntil([&] { return game.popup()->soundButton[0].Interactable(); }, 20));
  game.run(1);
  EXPECT_FLOAT_EQ(game.volume(), before);

  game.tapOn("landscape/videoButton");
  EXPECT_TRUE(game.popup()->IsVideoPlaying());
  EXPECT_LT(game.volume(), before);
  ASSERT_TRUE(game.runUntil([&] { return !game.popup()->IsVideoPlaying(); }, 20));
  game.run(1);
  EXPECT_FLOAT_EQ(game.volume(), before);

  game.tapOn("landscape/soundButton");
  game.tapOn("cardArea/place1/1", 3);  // another card ends it
  EXPECT_FLOAT_EQ(game.volume(), before);
  EXPECT_EQ(game.popup()->GetParam<LiveThemePopup::Params>()->index, 1);
  game.tapOn("cardArea/place4/4", 1);  // the player hasn't got it
  EXPECT_EQ(game.popup()->GetParam<LiveThemePopup::Params>()->index, 1);

  game.tapOn("btnX", 1);
  EXPECT_EQ(game.closed, 1);
  EXPECT_EQ(game.copies(), 0);
  EXPECT_FALSE(LiveThemeAssist::IsViewingLiveTheme());
  EXPECT_FALSE(game.canvas()->liveThemeCanvas->Layout->activeSelf());
}

TEST(LiveThemeViewer, closedWhileItPlays) {
  Viewer game;
  game.install();
  game.open(still);
  float before = game.volume();
  game.tapOn("landscape/soundButton");
  game.tapOn("btnX", 1);
  EXPECT_FLOAT_EQ(game.volume(), before);
  game.open(still);
  game.tapOn("landscape/soundButton");
  LiveThemeAssist::StopPlayingSound();
  game.run(1);
  EXPECT_TRUE(game.popup()->soundButton[0].Interactable());
}

TEST(LiveThemeViewer, aVideoBehindTheArtistRunsForEver) {
  Viewer game;
  auto card = LiveThemeControl::FindToLiveThemeItem(moving)->GetLiveThemeCard(0);
  LiveThemeControl::AddLiveThemeVideo(card->LiveThemeCard->LiveThemeGifID());
  game.install();
  std::filesystem::path film = card->LiveThemeCard->LiveTheme->VideoDownloadPath->FilePath();  // comes at the start
  std::filesystem::create_directories(film.parent_path());
  std::filesystem::copy_file(Paths::build() / "demo/live/theme_1.mp4", film);
  game.open(moving);
  ASSERT_GE(game.canvas()->CurrentMediaIndex(), 0);
  auto& player = *game.canvas()->mediaPlayer[size_t(game.canvas()->CurrentMediaIndex())];
  EXPECT_TRUE(player.isPlaying() && player.loop && player.muted);
  EXPECT_FALSE(game.popup()->videoButton[0].Interactable()) << "the card's own video has no place";
}

TEST(LiveThemeViewer, playersTakeTurns) {
  Viewer game;
  game.install();
  std::string indices;
  for (int i = 0; i < 3; ++i) {
    game.open(still);
    indices += fmt::format("{} ", game.canvas()->CurrentMediaIndex());
    game.tapOn("btnX", 1);
  }
  EXPECT_EQ(indices, "0 1 0 ");
}

TEST(LiveThemeViewer, uprightAndBack) {
  Viewer game;
  game.install();
  game.open(still);
  game.tapOn("btnPortrait");
  EXPECT_FALSE(Screen::rotations().landscapeLeft || Screen::rotations().landscapeRight);
  game.back();
  game.run(0.3);
  ASSERT_TRUE(game.popup()) << "the back key only leads back to the usual view";
  EXPECT_TRUE(Screen::rotations().landscapeLeft);
  game.back();
  game.run(1);
  EXPECT_EQ(game.closed, 1);
}

TEST(LiveThemeViewer, aFingerSpinsTheCard) {
  Viewer game;
  game.install();
  game.open(still);
  auto& torque = *game.canvas()->Torque;
  double toTheRight = 0;
  for (double way : {80.0, -80.0}) {
    game.drag({500, 350}, {500 + way, 350}, 0.2);
    double speed = torque.Speed();
    EXPECT_NE(speed, 0);
    if (way > 0) toTheRight = speed;
    if (way < 0) EXPECT_LT(speed * toTheRight, 0);
    game.run(3);
    EXPECT_EQ(torque.Speed(), 0);
  }
}
