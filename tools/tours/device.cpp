// What one hears of the game: the music of a screen, a click, an artist's line over the music, the way to the
// background and back, and the first seconds of a song. It all goes into sound.wav, beside the pictures.
#include <fstream>

#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/audio/voice_control.h"
#include "device/ports.h"
#include "engine/drive.h"
#include "net/network_control.h"
#include "server/standin.h"

namespace {

struct FirstPack : IVoicePack {
  bool VoiceUse() const override { return true; }
  bool Purchased() const override { return true; }
  std::vector<Shared<DownloadPath>> GetVoiceList(VoiceType) const override {
    auto clip = Paths::build() / "demo/voice/1_ready.ogg";
    return {std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, "", clip.string())};
  }
  int32_t GetCurrentPlayVoiceResourceCode(VoiceType) override { return 0; }
};

class Recorder {
 public:
  explicit Recorder(Headless& game) : game_(game) { Audio::rendered(); }

  void record(const char* what, double seconds, bool isSilent = false) {
    game_.run(seconds);
    auto heard = Audio::rendered();
    double sum = 0;
    for (int16_t sample : heard) sum += double(sample) * sample;
    double loudness = std::sqrt(sum / double(std::max(heard.size(), size_t(1)))) / 32768;
    fmt::print("  {:<28}{:5.1f} s   loudness {:.3f}\n", what, seconds, loudness);
    if (loudness > 0.001 == isSilent) throw std::runtime_error(fmt::format("{}: the loudness is wrong", what));
    samples_.insert(samples_.end(), heard.begin(), heard.end());
  }

  void save(const std::filesystem::path& path) const {
    auto size = uint32_t(samples_.size() * sizeof(int16_t));
    struct Header {
      char riff[4] = {'R', 'I', 'F', 'F'};
      uint32_t rest;
      char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
      uint32_t formatSize = 16;
      uint16_t format = 1, channels = 2;
      uint32_t rate = 44100, bytesPerSecond = 44100 * 4;
      uint16_t frame = 4, bits = 16;
      char data[4] = {'d', 'a', 't', 'a'};
      uint32_t size;
    } header{.rest = size + 36, .size = size};
    std::filesystem::create_directories(path.parent_path());
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof header);
    out.write(reinterpret_cast<const char*>(samples_.data()), size);
  }

 private:
  Headless& game_;
  std::vector<int16_t> samples_;
};

void WalkDevice(Headless& game) {
  standin::Server server({.content = Paths::build() / "demo"});
  mapAddress(standin::homeAddress, server.address());
  Scenes::loadNow("Game");
  if (!game.runUntil([] { return NetworkControl::IsDone(); })) throw std::runtime_error("the game doesn't start");
  game.run(1);

  Recorder recorder(game);
  BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
  recorder.record("music of the lobby", 4);
  SoundFx::Play(AssetControl::SOUND_DECIDE);
  recorder.record("a click", 0.5);

  Ports::UserControl_ArtistPackCode = [] { return 1; };
  Ports::ArtistPackDataControl_Find = [](int32_t) { return std::make_shared<FirstPack>(); };
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  recorder.record("an artist speaks", 2);
  Ports::UserControl_ArtistPackCode = nullptr;
  Ports::ArtistPackDataControl_Find = nullptr;

  game.setPaused(true);
  game.step();
  Audio::rendered();
  recorder.record("in the background", 1, true);
  game.setPaused(false);
  recorder.record("and back", 2);

  BgmPlayer::StopAll();
  auto song = MiniAudioCS::OpenOneshot((Paths::build() / "demo/song/1.ogg").string(), false);
  if (!song) throw std::runtime_error("the song doesn't open");
  song->Play(1, 0.5f, 0, false);
  recorder.record("a song", 10);
  song->Close();

  auto path = Paths::build() / "tours/device/sound.wav";
  recorder.save(path);
  fmt::print("  {}\n", path.string());
}

Tour tour{"device", WalkDevice};

}  // namespace
