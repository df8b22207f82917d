#include "app/popups/popup.h"
#include "content/asset_control.h"
#include "music/install_music_assist.h"
#include "music/music_control.h"
#include "stage/missions.h"
#include "tests/support/signed_in_game.h"

namespace {

struct Downloads : SignedInGame {
  Shared<Song> song;
  std::string answers;

  Downloads() {
    Client::setAssetVersion(0);  // nothing is downloaded before the tables have come
    AssetControl::Open(true);
    runUntil([] { return AssetControl::State() == AssetControl::STATE::Done; });
    song = MusicControl::GetData(1);
    GameControl::PlayMode = {};
    GameControl::SetSelectedMusicCode(1);
  }
  ~Downloads() { AssetControl::Close(); }
  void open() {
    InstallMusicAssist::Open([this](bool isOk) { answers += isOk ? "yes " : "no "; });
  }
  bool reach(const std::string& popup) {
    bool isThere = runUntil([&] { return dump("PopupRoot").find(popup) != std::string::npos; }, 30);
    run(0.5);
    return isThere;
  }
  void answer(const std::string& popup, const char* button) {
    ASSERT_TRUE(reach(popup)) << popup;
    tap("PopupRoot/" + popup + "/" + button);
    run(0.3);
  }
};

}  // namespace

TEST(SongDownloads, askedForLoadedAndPlayed) {
  Downloads game;
  game.open();
  game.answer("Popup_Download_Confirm", "btnOk");
  ASSERT_TRUE(game.reach("btnOk")) << game.dump("PopupRoot");
  game.answer("Popup_Gauge", "btnOk");
  game.run(1.5);
  EXPECT_EQ(game.answers, "yes ");
  EXPECT_TRUE(game.song->IsInstalledAll());
  EXPECT_EQ(Popup::OpenCount(), 0);
  game.open();  // without a question
  EXPECT_EQ(game.answers, "yes yes ");
}

TEST(SongDownloads, fromTheLobbyToThePlay) {
  Downloads game;
  game.tap("SelectMusic");
  auto isAt = [](auto type) { return SceneControl::SceneId() == type && GameWithServer::IsSettled(); };
  ASSERT_TRUE(game.runUntil([&] { return isAt(SceneControl::SCENE_TYPE::SelectMusic); }));
  game.run(4);
  auto song = GameControl::SelectedMusic();
  ASSERT_TRUE(song);
  EXPECT_TRUE(GameControl::UnlockMission::IsMision(song, Difficult::EASY));
  game.tap("SelectMusicScene/btnStart");
  game.answer("Popup_Download_Confirm", "btnOk");
  ASSERT_TRUE(game.reach("btnOk"));
  game.answer("Popup_Gauge", "btnOk");
  ASSERT_TRUE(game.runUntil([&] { return isAt(SceneControl::SCENE_TYPE::IngameLoading); }));
  EXPECT_TRUE(song->IsInstalledAll());
  EXPECT_EQ(GameControl::SelectedMusic(), song);
}

TEST(SongDownloads, theirPlayerDeclines) {
  Downloads game;
  game.open();
  game.answer("Popup_Download_Confirm", "btnCancel");
  EXPECT_EQ(game.answers, "no ");
  EXPECT_FALSE(game.song->IsInstalledAll());
}

TEST(SongDownloads, cutOffTwiceThenWhole) {
  Downloads game;
  game.server.fault("/content/song/1.ogg", "cut 1000", 2);
  game.open();
  for (int tries = 0; tries < 2; tries++) {
    game.answer("Popup_Download_Confirm", "btnOk");
    game.answer("Popup_Gauge_Failed", "btnOk");
    game.run(1.5);
  }
  EXPECT_EQ(game.answers, "");
  game.answer("Popup_Download_Confirm", "btnOk");
  game.answer("Popup_Gauge", "btnOk");
  game.run(1.5);
  EXPECT_EQ(game.answers, "yes ");
  EXPECT_EQ(Popup::OpenCount(), 0);
  EXPECT_TRUE(game.song->IsInstalledAll());
  auto size = std::filesystem::file_size(game.song->SoundDownloadPath()->FilePath());
  EXPECT_EQ(size, std::filesystem::file_size(Paths::build() / "demo/song/1.ogg"));
}

TEST(SongDownloads, givenUpAfterAFailure) {
  Downloads game;
  game.server.fault("/content/song/1.ogg", "cut 1000", 9);
  game.open();
  game.answer("Popup_Download_Confirm", "btnOk");
  game.answer("Popup_Gauge_Failed", "btnCancel");
  EXPECT_EQ(game.answers, "no ");
  EXPECT_EQ(Popup::OpenCount(), 0);
}
