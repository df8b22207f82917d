#include "app/system_control.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/audio/voice_control.h"
#include "device/ports.h"
#include "foundation/task_manager.h"
#include "tests/device/sounds.h"
#include "tests/support/log_lines.h"

namespace {

struct Pack : IVoicePack {
  std::string path;
  bool hasVoices = true, isOwned = true;
  int32_t asked = 0;

  bool VoiceUse() const override { return hasVoices; }
  bool Purchased() const override { return isOwned; }
  std::vector<Shared<DownloadPath>> GetVoiceList(VoiceType type) const override {
    if (type == VoiceType::Game_Exit) return {};
    return {std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, "", path)};
  }
  int32_t GetCurrentPlayVoiceResourceCode(VoiceType) override { return asked++, 0; }
};

// Somebody with a pack listens to music.
struct Player {
  Headless game;
  LogLines log;
  Shared<Pack> pack = std::make_shared<Pack>();
  Shared<MiniAudioCS> music;

  Player() {
    Object::create("Game")->add<CoroutineTaskManager>();
    game.step();
    MiniAudioCS::StartUp({}, {}, {});
    BgmPlayer::Create("");
    pack->path = Sounds::all().path;
    Ports::UserControl_IsOpened = Ports::ArtistPackDataControl_IsOpened =
        Ports::ArtistPackDataControl_IsOnArtistPack = [] { return true; };
    Ports::UserControl_ArtistPackCode = [] { return 3; };
    Ports::ArtistPackDataControl_Find = [this](int32_t code) -> Shared<IVoicePack> {
      return code == 3 ? pack : nullptr;
    };
    VoiceControl::Open();
    music = BgmPlayer::Play(Sounds::all().path, true, 0.7f, true, false, false);
  }
  ~Player() {
    Ports::UserControl_IsOpened = Ports::ArtistPackDataControl_IsOpened = Ports::ArtistPackDataControl_IsOnArtistPack =
        nullptr;
    Ports::UserControl_ArtistPackCode = nullptr;
    Ports::ArtistPackDataControl_Find = nullptr;
    VoiceControl::Close();
    BgmPlayer::Destroy();
    MiniAudioCS::CleanUp();
  }
  void frames(int count) {
    for (int i = 0; i < count; i++) {
      game.step();
      MiniAudioCS::Update(1.f / 60);
    }
  }
  std::string volume() const { return fmt::format("{:.2f}", MiniAudioCS::GetVolume(music->Handle)); }
  std::string heard() {  // in the next tenth of a second, beside 1 for all of the music
    Audio::rendered();
    frames(6);
    return fmt::format("{:.1f}", std::ranges::max(Audio::rendered()) / (0.4 * 32768));
  }
};

}  // namespace

TEST(VoiceControl, whoHasALine) {
  Player player;
  auto& pack = *player.pack;
  struct {
    const char* what;
    std::function<void(bool)> change;
  } cases[] = {
      {"not owned",    [&](bool on) { pack.isOwned = !on; }                                               },
      {"no voices",    [&](bool on) { pack.hasVoices = !on; }                                             },
      {"muted",        [&](bool on) { preferences().setInt("ARTIST_VOICE", on); }                         },
      {"none chosen",  [&](bool on) { Ports::UserControl_ArtistPackCode = [=] { return on ? -1 : 3; }; }  },
      {"signed out",   [&](bool on) { Ports::UserControl_IsOpened = [=] { return !on; }; }                },
      {"switched off", [&](bool on) { Ports::ArtistPackDataControl_IsOnArtistPack = [=] { return !on; }; }},
      {"not loaded",   [&](bool on) { Ports::ArtistPackDataControl_IsOpened = [=] { return !on; }; }      },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    EXPECT_TRUE(VoiceControl::IsVoiceUse(VoiceType::Store_Open));
    c.change(true);
    EXPECT_FALSE(VoiceControl::IsVoiceUse(VoiceType::Store_Open));
    c.change(false);
  }
  EXPECT_FALSE(VoiceControl::IsVoiceUse(VoiceType::Game_Exit));
  preferences().setInt("ARTIST_VOICE", 1);
  VoiceControl::PlayVoice(VoiceType::Store_Open);
  EXPECT_FALSE(VoiceControl::isVoicePlaying);
}

TEST(VoiceControl, musicIsLowMeanwhile) {
  Player player;
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  EXPECT_TRUE(VoiceControl::isVoicePlaying);
  player.frames(60);
  EXPECT_EQ(player.volume(), "0.10");
  for (int i = 0; VoiceControl::isVoicePlaying && i < 70; i++) player.frames(1);  // it is two seconds long
  EXPECT_FALSE(VoiceControl::isVoicePlaying);
  std::string volumes;
  for (int i = 0; i < 11; i++) {
    volumes += player.volume() + " ";
    player.frames(1);
  }
  EXPECT_EQ(volumes, "0.17 0.23 0.30 0.37 0.43 0.50 0.57 0.63 0.70 0.70 0.70 ");
  EXPECT_TRUE(player.log.lines.empty());
}

TEST(VoiceControl, lowMusicIsHeardLow) {
  Player player;
  auto silence = Paths::cache() / "silence.ogg";
  writeVideo(silence, {.pictures = 30, .sound = [](double) { return std::array{0.f, 0.f}; }});
  player.pack->path = silence;
  player.frames(30);
  EXPECT_EQ(player.heard(), "0.7");
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  player.frames(6);
  EXPECT_EQ(player.heard(), "0.1");
  player.frames(60);
  EXPECT_EQ(player.heard(), "0.7");
}

TEST(VoiceControl, musicSinksSlowly) {
  Player player;
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  MiniAudioCS::SetVolume(player.music->Handle, 0.7f);
  CoroutineTaskManager::AddTask(VoiceControl::FadeOutAudio(0.25f, VoiceControl::generation));
  std::string volumes;
  for (int i = 0; i < 4; i++) {
    volumes += player.volume() + " ";
    player.frames(1);
  }
  EXPECT_EQ(volumes, "0.45 0.20 0.00 0.00 ");
}

TEST(VoiceControl, theNextLineBreaksOffTheLast) {
  Player player;
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  int32_t first = VoiceControl::CurrentPlaySoundID;
  player.frames(10);
  VoiceControl::PlayVoice(VoiceType::Store_Open);
  player.frames(1);
  EXPECT_LT(MiniAudioCS::GetState(first), 0);
  for (int i = 0; i < 10; i++) {
    player.frames(1);
    EXPECT_TRUE(VoiceControl::isVoicePlaying);
    EXPECT_EQ(player.volume(), "0.10");
  }
}

TEST(VoiceControl, breaksOffWithItsScreenAndTheApp) {
  Player player;
  auto signal = std::make_shared<CancellableSignal>();
  std::function<void()> stops[] = {
      [&] { CancellableSignal::Cancel(signal); },
      &VoiceControl::Close,
      &SystemControl::AppSuspend,
  };
  for (auto& stop : stops) {
    signal = std::make_shared<CancellableSignal>();
    VoiceControl::PlayVoice(VoiceType::Lobby_Ready, signal);
    player.frames(5);
    EXPECT_EQ(player.volume(), "0.10");
    stop();
    player.frames(1);
    EXPECT_LT(MiniAudioCS::GetState(VoiceControl::CurrentPlaySoundID), 0);
    EXPECT_FALSE(VoiceControl::isVoicePlaying);
    player.frames(10);
    EXPECT_EQ(player.volume(), "0.70");
    SystemControl::AppResume();
    VoiceControl::Open();
  }
}

TEST(VoiceControl, previewsAndTheStore) {
  Player player;
  BgmPlayer::StopAll();
  player.music = BgmPlayer::Play(Sounds::all().path, true, 1, true, false, true);
  auto play = [&](std::string_view expected) {
    auto signal = std::make_shared<CancellableSignal>();
    VoiceControl::PlayVoice(VoiceType::Lobby_Ready, signal);
    player.frames(2);
    EXPECT_EQ(player.volume(), expected);
    CancellableSignal::Cancel(signal);
    player.frames(20);
    EXPECT_EQ(player.volume(), "1.00");
  };
  play("0.10");
  auto shop = Paths::cache() / AssetControl::BGM_SHOP;
  BgmPlayer::Destroy();
  BgmPlayer::Create(Paths::cache());
  std::filesystem::copy_file(Sounds::all().path, shop);
  player.music = BgmPlayer::Play(AssetControl::BGM_SHOP, true, 1, true, true, true);
  play("1.00");  // the store sees to its music itself
}
