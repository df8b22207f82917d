// What one hears of the game: the music of a screen, a click, an artist's line over the music, the way to the
// background and back, and the first seconds of a song. It all goes into sound.wav, beside the pictures.
#include <fstream>

#include "app/popup.h"
#include "content/local_paths.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/audio/voice_control.h"
#include "device/ports.h"
#include "device/web/webview_root.h"
#include "engine/drive.h"
#include "net/client.h"
#include "net/network_control.h"
#include "net/version.h"
#include "server/standin.h"
#include "tools/demo/open_texts.h"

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

void Listen(Headless& game) {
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

void SignIn(standin::Server& server) {
  server.run([](standin::World& world) {
    auto& player = world.players.add();
    Client::setUserObjectID(player.objectID);
    Client::accessToken = Client::accessTokenNext = player.newToken();
  });
  Client::isRefreshAccessToken = true;
  VersionControl::SetIsDateOfBirth(true);  // the player is old enough
}

void WatchVideo(Headless& game) {
  auto waitFor = [&](const char* what, std::function<bool()> isThere) {
    if (!game.runUntil(std::move(isThere))) throw std::runtime_error(fmt::format("{} doesn't come", what));
  };
  auto isAsked = [] { return Popup::Focused() && Popup::Focused()->IsOpened(); };
  ADControl::GetAdminInfo([](int32_t) {});
  waitFor("the table of advertisements", [] { return ADControl::GetData(ADType::GamePlay); });
  RewardedAdsScript::Instance()->StartPreload();
  RewardedAdsScript::Instance()->LoadAD(ADType::GamePlay);
  game.run(1);

  std::optional<bool> isWatched;
  ADAssist::Open(ADType::GamePlay, 2200, [&](bool answer) { isWatched = answer; });
  waitFor("the question", isAsked);
  game.run(0.5);
  game.stop("video_question");
  Popup::Focused()->OnOk();
  game.run(1.5);
  game.stop("video");
  waitFor("the end of the video", [&] { return isWatched.has_value(); });
  if (!*isWatched) throw std::runtime_error("the video doesn't count as watched");
}

void WalkDevice(Headless& game) {
  standin::Server server;
  mapAddress(standin::homeAddress, server.address());
  Scenes::loadNow("Game");
  if (!game.runUntil([] { return NetworkControl::IsDone(); })) throw std::runtime_error("the game doesn't start");
  game.run(1);
  Listen(game);

  SignIn(server);
  demo::openTexts();
  WebviewManager::Show(server.address() + "/maintenance?tit=Notice", {});
  game.run(1);
  game.stop("page");
  WebviewManager::Hide();
  game.run(1);
  WatchVideo(game);
}

Tour tour{"device", WalkDevice};

}  // namespace
