// What stands behind the screens: movies and the title's picture.
#include "app/background/background_image.h"
#include "app/background/background_video.h"
#include "app/background/video_control.h"
#include "app/ports/settings.h"
#include "app/ports/stage.h"
#include "app/scenes/scene_control.h"
#include "app/startup.h"
#include "app/system_control.h"
#include "engine/layout_files.h"
#include "foundation/storage.h"
#include "net/network_control.h"
#include "server/standin.h"
#include "tests/app/recorded_ports.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"
#include "tools/demo/video.h"

namespace {

using enum SCENE_TYPE;

// The width of a movie tells which one is on display.
void film(const std::filesystem::path& path, int width) {
  std::filesystem::create_directories(path.parent_path());
  // Five pictures at 10 a second make half a second in a single colour, so nothing but the width
  // tells two movies apart.
  writeVideo(path, {.width = width, .height = 16, .rate = 10, .pictures = 5, .paint = [](int, auto pixels) {
                      std::ranges::fill(pixels, Color32{90, 120, 200, 255});
                    }});
}
// Gives 0 while the display is disabled or has no picture, which no movie written here can be
// mistaken for. It doesn't look at whether the display's object is active; tests that care check
// that separately.
int widthOnDisplay() {
  auto video = VideoControl::Instance();
  return video->display->enabled() && video->display->texture ? video->display->texture->width : 0;
}

}  // namespace

// Each case starts a new game against the same server, with its own changes to the manifest and
// perhaps a fault. It then checks which movie plays, whether the manifest's picture is there, and
// which of the two the title scene shows.
TEST(Background, ofTheTitle) {
  Folder served;
  standin::Server server{{.content = served.path}};
  constexpr int manifestFilm = 96, shippedFilm = 64;
  film(served.path / "title/movie.webm", manifestFilm);
  auto png = Texture::create(4, 4)->png();
  for (int i = 0; i < 3; ++i)
    IO::Storage::WriteAllBytes(served.path / fmt::format("title/{}.png", i), std::span<const std::byte>(png), {}, true);

  struct Case {
    const char* what;
    Json manifest;  // in place of what stands there
    const char* fault;
    int film;
    bool isPicture;  // one of the manifest's
  } cases[] = {
      {"both",          Json::Object{},                                                                            "",           manifestFilm, true },
      {"no movie",      Json::Object{{"TitleBackgroundVideoUrl", ""}},                                             "",           shippedFilm,  true },
      {"no version",
       Json::Object{{"TitleBackgroundVideoUrl", std::string(standin::homeAddress) + "/content/title/movie.webm"}}, "",
       shippedFilm,                                                                                                                            true },
      {"no picture",    Json::Object{{"TitleBackgroundUrl", ""}},                                                  "",           manifestFilm, false},
      {"none is there", Json::Object{},                                                                            "http 404",   shippedFilm,  false},
      {"late answers",  Json::Object{},                                                                            "delay 3000", manifestFilm, true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    // Set before the game starts, so that its first request already gets this case's manifest.
    server.run([&](standin::World& world) { world.settings.manifest = c.manifest; });
    // The server outlives the cases, so the fault of the last one has to go before the next is
    // set.
    server.mend();
    // Covers the whole folder, so the movie and the pictures fail or come late together.
    if (*c.fault) server.fault("/content/title", c.fault, 0);
    // A new folder for each case: a movie kept from an earlier one would otherwise be found again.
    // It is declared before the game, and so is removed after it.
    Folder home;
    Headless game({.home = home.path});
    mapAddress(standin::homeAddress, server.address());
    film(home.path / "shipped.webm", shippedFilm);

    Scenes::loadNow("Game");
    ASSERT_TRUE(game.runUntil(&SystemControl::IsOpened));
    auto video = VideoControl::Instance();
    auto picture = BackgroundImage::Instance();
    video->SetDefaultUri((home.path / "shipped.webm").string());
    // Both have to be settled before the checks below, or IsValid might be read while the picture
    // is still on its way.
    ASSERT_TRUE(game.runUntil([&] { return video->IsSetDone() && picture->IsSetDone(); }));
    ASSERT_TRUE(game.runUntil([&] { return widthOnDisplay() == c.film; }));
    EXPECT_EQ(video->IsUseManifestURL(), c.film == manifestFilm);
    EXPECT_EQ(picture->IsValid(), c.isPicture);

    SceneControl::OpenScene(Title);  // the picture steps in for a movie that the manifest hasn't named
    ASSERT_TRUE(game.runUntil([] { return SceneControl::SceneInstance() && !SceneControl::IsSceneChanging(); }));
    // In "no movie" the shipped film runs and a picture exists, so the picture is shown. In "both"
    // the manifest's film wins, and in "none is there" no picture exists, so the movie is shown in
    // these two.
    bool isPictureShown = c.isPicture && c.film == shippedFilm;
    EXPECT_EQ(picture->backgroundRawImage->object()->activeSelf(), isPictureShown);
    EXPECT_EQ(video->display->object()->activeSelf(), !isPictureShown);
  }
}

TEST(Background, doesNotFlashAtTheStart) {
  Headless game;
  Scenes::loadNow("Game");
  // Steps until the first scene object exists and demands of each frame before it that nothing is
  // drawn.
  for (; !SceneControl::SceneObject(); game.step()) EXPECT_TRUE(game.draws().empty());
  // What has no picture yet would be drawn white.
  for (auto& picture : Object::findRoot("Game")->allInChildren<RawImage>())
    EXPECT_TRUE(picture->texture || !picture->enabled() || !picture->object()->activeInHierarchy());
}

TEST(Background, theStageStandsWhereNothingElseIsShown) {
  Headless game;
  Scenes::loadNow("Game");
  findFirst<Startup>()->setEnabled(false);  // no film of the game's own
  auto stage = EngineExtension::FindObject(Object::findRoot("Game"), "BackgroundSystemCanvas/Layout/stage");
  // Steps once before it looks, so that a change made just before has had a frame to take effect.
  auto isShown = [&] {
    game.step();
    return stage->activeInHierarchy();
  };
  auto film = VideoControl::Instance();
  auto picture = BackgroundImage::Instance();
  EXPECT_TRUE(isShown());

  // Both get a texture now, but only the movie's display is enabled. So the movie and the picture
  // are each seen to hide the stage alone, and the stage to return after each.
  film->display->texture = picture->backgroundRawImage->texture = Texture::create(4, 4);
  film->display->setEnabled(true);
  EXPECT_FALSE(isShown());
  film->HideDisplay();
  EXPECT_TRUE(isShown());
  picture->ShowBackgroundImage();
  EXPECT_FALSE(isShown());
  picture->HideBackgroundImage();
  EXPECT_TRUE(isShown());
}

// Both passes share one home folder, so the second start finds the movie that the first one
// fetched.
TEST(Background, theTitleGoesOnAtTheNextStart) {
  Folder served, home;
  standin::Server server{{.content = served.path}};
  film(served.path / "title/movie.webm", 96);
  for (bool isFirst : {true, false}) {
    Headless game({.home = home.path});
    mapAddress(standin::homeAddress, server.address());
    Scenes::loadNow("Game");
    ASSERT_TRUE(game.runUntil(&SystemControl::IsOpened));
    auto video = VideoControl::Instance();
    // Only the second pass waits here: the kept movie has to be on display before the title's
    // content is reported as set.
    ASSERT_TRUE(isFirst || game.runUntil([] { return widthOnDisplay() == 96; }));
    ASSERT_TRUE(game.runUntil([&] { return video->IsSetDone(); }));
    // In the second pass a texture shows that the player went on with the movie it had. Opening it
    // again would have left the player without a picture at this moment, as in the first pass.
    EXPECT_EQ(bool(video->GetCurrentMediaPlayer()->texture), !isFirst);  // opened anew, it has no picture yet
  }
}

// The title's content is held back and the game moves to the lobby meanwhile. Neither the movie
// nor the picture may report that it is set, even after the further run.
TEST(Background, nobodyWaitsAnyMore) {
  standin::Server server;
  server.fault("/content/title", "delay 3000", 0);
  Headless game;
  mapAddress(standin::homeAddress, server.address());
  Scenes::loadNow("Game");
  ASSERT_TRUE(game.runUntil(&NetworkControl::IsDone));
  game.run(0.5);
  SceneControl::OpenScene(Lobby);
  game.run(5);
  EXPECT_FALSE(VideoControl::Instance()->IsSetDone() || BackgroundImage::Instance()->IsSetDone());
}

namespace {

// The players alone, with a movie for each of some keys.
struct Movies : testing::Test {
  // The order matters: the game is built from this path and must be gone before the folder is
  // removed.
  Folder home;
  Headless game{{.home = home.path}};
  RecordedPorts ports;
  Ref<VideoControl> video;

  Movies() {
    // Builds just the branch of the scene that the players need, in place of loading the whole
    // scene.
    auto layout = Object::create("Layout", Object::create("BackgroundSystemCanvas", Object::create("Game")), true);
    makeTree("fragments", "background_video", "VideoPlayer", layout);
    video = VideoControl::Instance();
    video->StartVideoPlayer();
    // The width follows from the key: Main has key 1 and gets 102, Easy has 2 and gets 104, Title
    // has 11 and gets 122. The tests below expect these widths.
    for (int key : {VideoControl::Main, VideoControl::Easy, VideoControl::Title})
      film(Paths::persistent() / fmt::format("asiudgasg/soidhskd/{}.a.webm", key), 100 + 2 * key);
    // Title is left out: its file lies in the folder, but no address is set for it here. takeTurns
    // still expects it to play.
    for (int key : {VideoControl::Main, VideoControl::Easy})  // as after a download
      video->ReplaceUri(key, (Paths::persistent() / fmt::format("asiudgasg/soidhskd/{}.a.webm", key)).string());
    film(home.path / "shipped.webm", 64);
    video->SetDefaultUri((home.path / "shipped.webm").string());
  }
  bool shows(int width) {
    return game.runUntil([=] { return widthOnDisplay() == width; });
  }
};

}  // namespace

TEST_F(Movies, takeTurns) {
  EXPECT_FALSE(video->IsOpened());
  video->Open(VideoControl::End);  // nobody knows it
  EXPECT_EQ(video->Focused(), -1);

  video->Open(VideoControl::Main);
  EXPECT_TRUE(shows(102));
  auto first = video->GetCurrentMediaPlayer();
  for (auto [key, width] : {
           std::pair(VideoControl::Easy, 104), {VideoControl::Title, 122},
             {VideoControl::Main,  102}
  }) {
    // Kept to show that the former picture stays on display while the next movie loads, so there
    // is no gap between them.
    int before = widthOnDisplay();
    video->Open(key);
    EXPECT_EQ(video->Focused(), key);
    EXPECT_EQ(widthOnDisplay(), before);  // until the new one has a picture
    EXPECT_TRUE(shows(width)) << key;
    // Two players alternate. Main began on the first, so Easy takes the other, Title the first
    // again, and Main then comes back on the other one.
    EXPECT_EQ(video->GetCurrentMediaPlayer() == first, key == VideoControl::Title) << key;
    EXPECT_TRUE(video->GetCurrentMediaPlayer()->isPlaying());
  }
  video->HideDisplay();
  video->Open(VideoControl::Hard);  // isn't on the device
  // A movie that is missing gives way to the shipped one, 64 wide, and opening it also brings back
  // the display that was hidden.
  EXPECT_TRUE(shows(64) && video->display->object()->activeSelf());
  auto broken = (home.path / "broken.webm").string();
  IO::Storage::WriteAllText(broken, "no movie", {}, true);
  video->AddUri(VideoControl::Easy, broken, "broken.webm");
  // Puts 102 on display first. The shipped movie was showing already, so without this step the 64
  // expected below would prove nothing about the broken file.
  video->Open(VideoControl::Main);
  ASSERT_TRUE(shows(102));
  video->Open(VideoControl::Easy);
  EXPECT_TRUE(shows(64));
  // For a key that nobody knows, replacing fails and adds nothing, so the lookup stays empty.
  EXPECT_FALSE(video->ReplaceUri(VideoControl::End, "x") || video->FindUri(VideoControl::End));
}

TEST_F(Movies, pauseAndClose) {
  video->Open(VideoControl::Main);
  ASSERT_TRUE(shows(102));
  auto player = video->GetCurrentMediaPlayer();
  // Hide stops the player, while HideDisplay takes the picture away. Opening the same movie has to
  // undo both on the same player.
  video->Hide();
  EXPECT_FALSE(player->isPlaying());
  video->HideDisplay();
  video->Open(VideoControl::Main);  // the same: goes on
  EXPECT_TRUE(player->isPlaying() && video->display->object()->activeSelf());

  // With low quality, opening the movie that is already there stops it, and another one still
  // loads and shows its picture but doesn't play.
  ports.answer(Ports::Setting_IsLowQuality, true);
  video->SetForceVideo(true);
  video->Open(VideoControl::Main);
  EXPECT_FALSE(player->isPlaying());
  video->Open(VideoControl::Easy);  // rests on its first picture
  ASSERT_TRUE(shows(104));
  EXPECT_FALSE(video->GetCurrentMediaPlayer()->isPlaying());

  video->Open(VideoControl::Main);
  // Comes while Main is still loading and Easy is on display. If the load weren't dropped, the
  // width would turn from 104 to 102 during the run.
  video->Close();
  game.run(1);
  EXPECT_EQ(widthOnDisplay(), 104);  // what was still loading doesn't appear any more
  EXPECT_FALSE(video->IsOpened());
}

// The answers of the ports stand in for the game's state, so the choice can be tested without
// opening a scene. Difficulty picks the movie in SelectMusic, 1 for Normal and 2 for Hard, but not
// in SelectMusicStar. CardBook depends on the tutorial: step -1 gives Title and step 3 gives Main.
TEST_F(Movies, ofTheScenes) {
  struct Case {
    SCENE_TYPE scene;
    int difficulty, tutorialStep;
    VideoControl::MOVIE_TYPE expected;
  } cases[] = {
      {Entry,              0, 0,  VideoControl::Easy           },
      {SelectMusic,        1, 0,  VideoControl::Normal         },
      {SelectMusic,        2, 0,  VideoControl::Hard           },
      {SCENE_TYPE::Title,  0, 5,  VideoControl::Title          },
      {Lobby,              0, -1, VideoControl::Main           },
      {SelectMusicStar,    2, 0,  VideoControl::StarLeagueMusic},
      {MusicBattleLoading, 0, 0,  VideoControl::MusicBattle    },
      {CardBook,           0, -1, VideoControl::Title          },
      {CardBook,           0, 3,  VideoControl::Main           },
  };
  for (auto& c : cases) {
    ports.answer(Ports::GameControl_SelectedDifficult, c.difficulty);
    ports.answer(Ports::TutorialControl_Step, c.tutorialStep);
    EXPECT_EQ(VideoControl::GetMovieType(c.scene), c.expected) << ToString(c.scene);
  }
}

TEST(BackgroundVideo, whereMoviesLie) {
  Headless game;
  BackgroundVideo::AddUri(1, "a");
  // Adding demands a new key and replacing an existing one: the second add throws, and replacing
  // key 2 returns false. The lookup below finds "c", which came from the replacement of key 1.
  EXPECT_THROW(BackgroundVideo::AddUri(1, "b"), std::invalid_argument);
  EXPECT_TRUE(BackgroundVideo::ReplaceUri(1, "c") && !BackgroundVideo::ReplaceUri(2, "c"));
  EXPECT_EQ(BackgroundVideo::FindUri(1), "c");
  EXPECT_TRUE(BackgroundVideo::RemoveUri(1) && !BackgroundVideo::RemoveUri(1) && !BackgroundVideo::FindUri(1));
  BackgroundVideo::SetDefaultUri("d");
  // The default goes too, not just the addresses kept by key.
  BackgroundVideo::ClearUris();
  EXPECT_EQ(BackgroundVideo::UriDefault, "");

  auto view = Object::create("Video")->add<BackgroundVideo>();
  // Focused is static and would outlive the view. Destroying the view has to set it back to -1 and
  // clear the instance, or the next view would begin with key 3 in focus.
  BackgroundVideo::Focused = 3;
  view->object()->destroyNow();
  EXPECT_TRUE(!BackgroundVideo::Instance() && BackgroundVideo::Focused == -1);
}
