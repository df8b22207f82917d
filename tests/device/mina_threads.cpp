#include "device/audio/mini_audio.h"
#include "tests/device/sounds.h"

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
