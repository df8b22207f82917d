#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "foundation/log.h"
#include "tests/device/sounds.h"
#include "tests/support/allocations.h"
#include "tests/support/log_lines.h"

namespace {

// The engine and the players, on a folder with three tracks and no others.
struct Music {
  Headless game;
  LogLines log;
  Folder folder;

  Music() {
    game.step();
    auto warn = [](const std::string& line) { DebugX::LogWarning(line); };
    MiniAudioCS::StartUp({}, warn, warn);
    for (auto name : {"a", "b", "c"}) std::filesystem::create_symlink(Sounds::all().path, folder.path / name);
    BgmPlayer::Create(folder.path);
    SoundFx::Create(folder.path);
  }
  ~Music() {
    BgmPlayer::IsBgmSound = BgmPlayer::IsEffectSound = true;
    BgmPlayer::IsBluetoothSync = false;
    SoundFx::Destroy();
    BgmPlayer::Destroy();
    MiniAudioCS::CleanUp();
  }
  void step(double seconds = 0.1) {
    for (; seconds > 1e-9; seconds -= 0.1) {
      game.step(std::min(seconds, 0.1));
      MiniAudioCS::Update(0.1f);
      BgmPlayer::Update();
    }
  }
  // Names of the tracks with their volumes and states.
  std::string tracks() {
    std::string text;
    for (auto name : {"a", "b", "c"})
      if (auto audio = BgmPlayer::GetAt(BgmPlayer::FindIndex(name)))
        text += fmt::format("{} {:.1f} {} ", name, MiniAudioCS::GetVolume(audio->Handle),
                            MiniAudioCS::GetState(audio->Handle));
    return text;
  }
};

}  // namespace

TEST(BgmPlayer, aScreenHasItsMusicAlone) {
  Music music;
  auto a = BgmPlayer::PlaySingle("a");
  BgmPlayer::Play("b", true, 0.5f, true, true, false);
  EXPECT_EQ(music.tracks(), "a 0.7 101 b 0.5 101 ");
  music.step(0.3);
  EXPECT_EQ(BgmPlayer::PlaySingle("a", true, 0.2f), a);
  EXPECT_EQ(music.tracks(), "a 0.7 101 ");  // it goes on as it was
  EXPECT_NEAR(MiniAudioCS::GetSecTime(a->Handle), 0.3, 0.001);

  BgmPlayer::IsBgmSound = false;
  EXPECT_FALSE(BgmPlayer::PlaySingle("c"));
  EXPECT_EQ(music.tracks(), "a 0.7 101 ");
  EXPECT_FALSE(BgmPlayer::PlaySaveBgm(0.7f));
  BgmPlayer::IsBgmSound = true;
  EXPECT_TRUE(BgmPlayer::PlaySaveBgm(0.3f));
  EXPECT_EQ(music.tracks(), "a 0.7 101 c 0.3 101 ");
  EXPECT_EQ(BgmPlayer::LastPlayData->LastPlayBgmName, "c");
  EXPECT_EQ(BgmPlayer::LastTempPlayData->LastPlayBgmName, "a");
  EXPECT_FALSE(BgmPlayer::Stop("b"));
  EXPECT_TRUE(BgmPlayer::Stop("c"));
  EXPECT_EQ(music.tracks(), "a 0.7 101 ");
  EXPECT_EQ(music.log.lines, std::vector<std::string>());
}

TEST(BgmPlayer, previewGoesOnWithoutTheMusic) {
  Music music;
  BgmPlayer::PlaySingle("a");
  auto path = (music.folder.path / "b").string();
  auto preview = BgmPlayer::Play(path, true, 1, true, false, true);
  BgmPlayer::StopAllBgm();
  EXPECT_EQ(BgmPlayer::Count(), 1);
  EXPECT_EQ(BgmPlayer::GetAt(0), preview);
  EXPECT_EQ(BgmPlayer::GetAt(1), nullptr);
  EXPECT_EQ(MiniAudioCS::GetState(preview->Handle), MINA_STATE_PLAYING);
  BgmPlayer::ClearPreviewPath();
  BgmPlayer::StopAllBgm();
  EXPECT_EQ(BgmPlayer::Count(), 0);
}

TEST(BgmPlayer, whatEndsIsForgotten) {
  Music music;
  for (bool isStream : {true, false}) {
    EXPECT_TRUE(BgmPlayer::Preload("a", isStream, true));
    BgmPlayer::Play("b", false, 1, isStream, true, false);
    music.step(1.9);
    EXPECT_EQ(BgmPlayer::Count(), 2);
    music.step(0.2);
    EXPECT_EQ(BgmPlayer::FindIndex("a"), 0);  // still waits for its first note
    EXPECT_EQ(BgmPlayer::Count(), 1);
    Audio::rendered();
    BgmPlayer::Play("a", false, 1, isStream, true, false);
    music.step(0.1);
    EXPECT_EQ(Sounds::all().heard(), "0");
    BgmPlayer::GetAt(0)->Close();  // by somebody else
    music.step();
    EXPECT_EQ(BgmPlayer::Count(), 0);
  }
  EXPECT_FALSE(BgmPlayer::Play("nothing", true, 1, true, true, false));
  EXPECT_EQ(BgmPlayer::Count(), 0);
}

TEST(BgmPlayer, toTheBackgroundAndBack) {
  Music music;
  auto a = BgmPlayer::PlaySingle("a");
  music.step(0.5);
  BgmPlayer::PauseAll();
  music.step(0.5);
  EXPECT_EQ(music.tracks(), "a 0.7 102 ");
  EXPECT_TRUE(BgmPlayer::IsPlaying("a"));
  BgmPlayer::ResumeAll(false);
  EXPECT_NEAR(MiniAudioCS::GetSecTime(a->Handle), 0.5, 0.001);
  EXPECT_EQ(music.tracks(), "a 0.7 101 ");

  BgmPlayer::StopAll();
  MiniAudioCS::TerminateMina();
  EXPECT_FALSE(MiniAudioCS::IsActivate());
  EXPECT_EQ(a->Play(1, 0.5f, 0, false), -1);  // a screen that doesn't know yet
  music.step();
  EXPECT_EQ(MiniAudioCS::InitMina(), MINA_OK);
  EXPECT_TRUE(BgmPlayer::PlaySaveBgm(0.7f));
  Audio::rendered();
  music.step(0.1);
  EXPECT_EQ(music.tracks(), "a 0.7 101 ");
  EXPECT_NE(Sounds::all().heard(), "silence");
}

TEST(BgmPlayer, folders) {
  Music music;
  EXPECT_THROW(BgmPlayer::Create("x"), InvalidOperation);
  BgmPlayer::Destroy();
  auto windows = music.folder.path.string();
  std::ranges::replace(windows, '/', '\\');
  BgmPlayer::Create(windows);
  EXPECT_TRUE(BgmPlayer::PlaySingle("a"));
  BgmPlayer::Destroy();
  BgmPlayer::Create("");
  EXPECT_TRUE(BgmPlayer::PlaySingle(music.folder.path / "a"));
}

TEST(SoundFx, switches) {
  Music music;
  auto playing = [&] {
    int32_t count = MiniAudioCS::GetPlayCount();
    SoundFx::StopAll();
    EXPECT_EQ(MiniAudioCS::GetPlayCount(), 0);
    return count;
  };
  SoundFx::Play("a");
  SoundFx::Play("a", 0.5f);
  SoundFx::playBluetoothSync("a", 1);
  EXPECT_GE(SoundFx::PlayGetPlayId("a"), 0);
  EXPECT_EQ(playing(), 3);

  BgmPlayer::IsEffectSound = false;
  BgmPlayer::IsBluetoothSync = true;
  SoundFx::Play("a");
  SoundFx::Play("a", 0.5f);
  EXPECT_EQ(SoundFx::PlayGetPlayId("a"), -1);
  EXPECT_EQ(playing(), 0);
  SoundFx::Play("a", 0.5f, 0);
  SoundFx::playBluetoothSync("a", 1);
  SoundFx::PlayVoice(music.folder.path / "a");
  EXPECT_EQ(playing(), 3);
  EXPECT_EQ(SoundFx::PlayVoice("nothing"), -1);
  EXPECT_EQ(playing(), 0);
  EXPECT_GE(SoundFx::Optimize("a", false)->Play(1, 0.5f, 0, false), 0);
}

TEST(SoundFx, goesWhenItHasEnded) {
  Music music;
  int32_t play = SoundFx::PlayGetPlayId("a");
  music.step(1.9);
  EXPECT_EQ(MiniAudioCS::GetState(play), MINA_STATE_PLAYING);
  music.step(0.2);
  EXPECT_EQ(MiniAudioCS::GetPlayCount(), 0);
  EXPECT_EQ(MiniAudioCS::StopOneshotPlayings(), 0);
}

TEST(SoundFx, quietFramesAllocateNothing) {
  Music music;
  for (auto name : {"a", "b", "c"}) BgmPlayer::Play(name, true, 1, true, true, false);
  while (SoundFx::PlayGetPlayId("a") >= 0) {
  }
  EXPECT_EQ(MiniAudioCS::QueryIdleCount(), 0);
  auto update = [] {
    MiniAudioCS::Update(1.f / 60);
    BgmPlayer::Update();
  };
  update();  // fills the streams
  int64_t before = allocations();
  for (int i = 0; i < 1000; i++) update();
  EXPECT_EQ(allocations(), before);
}

TEST(DeviceTour, isHeard) { Tour::run("device"); }
