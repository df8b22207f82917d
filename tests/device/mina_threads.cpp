#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "device/audio/bgm_player.h"
#include "engine/core.h"
#include "tests/device/sounds.h"

using namespace std::literals;

// The song of a play is opened by a thread of its own, whatever the game does meanwhile.
TEST(MinaThreads, opensBesideEverything) {
  Headless game;
  game.step();
  auto& sounds = Sounds::all();
  std::atomic<int> logged = 0;
  auto note = [&](const std::string&) { logged++; };
  MiniAudioCS::StartUp({}, note, note);
  std::atomic<bool> isDone = false;
  std::jthread worker([&] {
    for (int i = 0; i < 30; i++) {
      auto song = MiniAudioCS::OpenOneshot(sounds.path, false);
      if (song && i % 3) song->Close();
      MiniAudioCS::OpenOneshot("nothing", false);
    }
    isDone = true;
  });
  for (int i = 0; !isDone; i++) {
    auto stream = MiniAudioCS::OpenOneshot(sounds.path, true);
    if (stream) stream->Play(1, 0.5f, 0, true);
    game.step();
    MiniAudioCS::Update(1.f / 60);
    if (i % 5 == 4) {
      MiniAudioCS::TerminateMina();
      EXPECT_EQ(MiniAudioCS::InitMina(), MINA_OK);
    }
  }
  worker.join();
  game.step();  // lines of the worker come to the main thread
  EXPECT_GE(logged, 30);
  EXPECT_TRUE(MiniAudioCS::OpenOneshot(sounds.path, false));
  MiniAudioCS::CleanUp();
}

// The sound card is taken away while music plays, and comes back. Here it is a file for which there is no more room.
// Gives the number of the first thing that went wrong.
static int LoseOutput() {
  Folder home;
  auto config = home.path / "alsoft.conf";
  std::ofstream(config) << "[general]\ndrivers=wave\n[wave]\nfile=" << (home.path / "card.wav").string() << "\n";
  setenv("ALSOFT_CONF", config.c_str(), 1);
  auto path = Sounds::all().path;
  signal(SIGXFSZ, SIG_IGN);
  auto leaveRoom = [](rlim_t bytes) {
    rlimit room{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &room);
  };
  Core::begin({.home = home.path});
  MiniAudioCS::StartUp({}, {}, {});
  auto song = MiniAudioCS::OpenOneshot(path, false), stream = MiniAudioCS::OpenOneshot(path, true);
  int32_t plays[] = {song->Play(1, 0.5f, 0.25f, true), stream->Play(1, 0.5f, 0.25f, true)};
  auto waitUntil = [&](auto isTrue) {
    for (int32_t play : plays)
      while (!isTrue(play)) std::this_thread::sleep_for(5ms);
  };
  auto isLost = [](int32_t play) { return MiniAudioCS::GetState(play) == MINA_STATE_STOPPED; };

  waitUntil([](int32_t play) { return MiniAudioCS::GetSecTime(play) > 0.4f; });
  leaveRoom(1);
  waitUntil(isLost);
  for (int32_t play : plays)
    if (MiniAudioCS::GetSecTime(play) <= 0.25f) return 1;
  MiniAudioCS::SetSecTime(plays[1], 1);
  if (!isLost(plays[1]) || MiniAudioCS::GetSecTime(plays[1]) != 1) return 2;

  leaveRoom(RLIM_INFINITY);
  float before = MiniAudioCS::GetSecTime(plays[0]);
  if (mina_restore() != MINA_OK || !isLost(plays[0]) || MiniAudioCS::GetSecTime(plays[0]) != before) return 3;
  for (int32_t play : plays)
    if (!MiniAudioCS::Resume(play)) return 4;
  waitUntil([&](int32_t play) { return MiniAudioCS::GetSecTime(play) != (play == plays[0] ? before : 1); });

  BgmPlayer::Create("");
  BgmPlayer::PlaySingle(path);
  BgmPlayer::PauseAll();  // the game is away
  leaveRoom(1);
  waitUntil(isLost);
  leaveRoom(RLIM_INFINITY);
  BgmPlayer::ResumeAll(false);
  if (!BgmPlayer::IsPlaying(path)) return 6;
  BgmPlayer::Destroy();
  for (int32_t play : plays) MiniAudioCS::Resume(play);

  leaveRoom(1);
  waitUntil(isLost);
  std::vector<Shared<MiniAudioCS>> others;  // take the places of those two
  for (int i = 0; i < 32; i++)
    if (!others.emplace_back(MiniAudioCS::OpenOneshot(path, true))) return 5;
  return 0;
}

TEST(MinaThreads, outputIsLostAndComesBack) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a process of its own: the library reads its settings once
  EXPECT_EXIT(std::exit(LoseOutput()), testing::ExitedWithCode(0), "");
}

// Without a display nothing else would fill the streams: the engine's own thread does.
static int PlayWithoutUpdates() {
  Folder home;
  setenv("ALSOFT_DRIVERS", "null", 1);
  auto path = Sounds::all().path;
  Core::begin({.home = home.path});
  MiniAudioCS::StartUp({}, {}, {});
  if (mina_update_async_start_waiting() != MINA_OK || !mina_is_updating_async()) return 1;
  auto stream = MiniAudioCS::OpenOneshot(path, true);
  int32_t play = stream->Play(1, 0.5f, 0, false);
  for (float last = 0; last < 1.5f;) {  // a second is ready from the beginning
    float now = MiniAudioCS::GetSecTime(play);
    if (now < last) return MiniAudioCS::GetState(play) < 0 ? 0 : 2;  // it has ended while we slept
    last = now;
    std::this_thread::sleep_for(1ms);
  }
  while (MiniAudioCS::GetState(play) >= 0) std::this_thread::sleep_for(1ms);
  MiniAudioCS::CleanUp();
  return mina_is_updating_async() ? 3 : 0;
}

TEST(MinaThreads, updatesByItself) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(std::exit(PlayWithoutUpdates()), testing::ExitedWithCode(0), "");
}
