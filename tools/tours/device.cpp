// What one hears of the game: the music of a screen, a click, an artist's line over the music, the way to the
// background and back, and the first seconds of a song. It all goes into sound.wav, beside the pictures. Then what
// players see of outside services: web pages, videos with a reward, offers, and a coupon from a link.
#include <fstream>

#include "app/popups/popup.h"
#include "app/scenes/screens/stand_in_scene.h"
#include "app/texts/locale.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/audio/bgm_player.h"
#include "device/audio/voice_control.h"
#include "device/kits/stand_ins.h"
#include "device/ports.h"
#include "device/push/deep_link_control.h"
#include "device/push/push_service_control.h"
#include "device/web/webview_root.h"
#include "engine/drive.h"
#include "net/client.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "net/version.h"
#include "server/pages.h"
#include "server/standin.h"
#include "tools/demo/open_texts.h"

namespace {

// A voice pack that is in use and bought whatever the user owns, with the same clip for each voice
// type, so that PlayVoice finds something to play.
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
  // Takes what was rendered so far and drops it, so that the first record() hears only its own
  // seconds.
  explicit Recorder(Headless& game) : game_(game) { Audio::rendered(); }

  // Runs the game for the given time, takes the sound rendered meanwhile and checks its root mean
  // square against silence. Full scale is 1: samples that all have the size 3277 give 3277 /
  // 32768, about 0.100.
  void record(const char* what, double seconds, bool isSilent = false) {
    game_.run(seconds);
    auto heard = Audio::rendered();
    double sum = 0;
    for (int16_t sample : heard) sum += double(sample) * sample;
    // The max keeps an empty buffer from dividing by zero; it then counts as silence, with
    // loudness 0.
    double loudness = std::sqrt(sum / double(std::max(heard.size(), size_t(1)))) / 32768;
    fmt::print("  {:<28}{:5.1f} s   loudness {:.3f}\n", what, seconds, loudness);
    // The comparison binds tighter than the equality. A loudness of 0.02 throws if silence was
    // expected, and 0 throws if sound was.
    if (loudness > 0.001 == isSilent) throw std::runtime_error(fmt::format("{}: the loudness is wrong", what));
    // Silent stretches are kept too, so the file holds all the recorded parts in their order.
    samples_.insert(samples_.end(), heard.begin(), heard.end());
  }

  // Writes a WAV header of 44 bytes and then the samples as they lie in memory, which needs a
  // little-endian machine. Two seconds of stereo take 2 * 44100 * 4 = 352800 bytes.
  void save(const std::filesystem::path& path) const {
    auto size = uint32_t(samples_.size() * sizeof(int16_t));
    // The struct goes to the file byte for byte, so the order and width of its fields are the
    // format. As they stand, each falls on its natural alignment and there is no padding; a new or
    // wider field would shift what follows.
    struct Header {
      char riff[4] = {'R', 'I', 'F', 'F'};
      uint32_t rest;
      char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
      uint32_t formatSize = 16;
      uint16_t format = 1, channels = 2;
      uint32_t rate = 44100, bytesPerSecond = 44100 * 4;
      uint16_t frame = 4, bits = 16;
      char data[4] = {'d', 'a', 't', 'a'};
      // The first size counts what comes after itself: the remaining 36 bytes of the header and
      // the samples.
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
  // Waits for the scene's ID and for the end of the change, since the new scene can be named while
  // the change still runs.
  auto go = [&](SCENE_TYPE scene) {
    SceneControl::OpenScene(scene);
    game.runUntil([=] { return SceneControl::SceneId() == scene && !SceneControl::IsSceneChanging(); });
  };
  go(SCENE_TYPE::Title);
  recorder.record("music of the title", 2);
  go(SCENE_TYPE::Inventory);
  recorder.record("music of the cards", 2);
  game.tap("overlays/toast");  // of the stand-in
  recorder.record("a click", 0.5);
  go(SCENE_TYPE::Lobby);
  recorder.record("music of the lobby", 4);

  // The two ports name an artist pack and deliver it for whatever code is asked. They stay filled
  // until the line has been recorded, then are emptied so that the pack doesn't reach into the
  // later parts.
  Ports::UserControl_ArtistPackCode = [] { return 1; };
  Ports::ArtistPackDataControl_Find = [](int32_t) { return std::make_shared<FirstPack>(); };
  VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  recorder.record("an artist speaks", 2);
  Ports::UserControl_ArtistPackCode = nullptr;
  Ports::ArtistPackDataControl_Find = nullptr;

  // One step lets the pause take effect, and the sound rendered up to then is thrown away.
  // Otherwise its rest would be measured as part of the background, where silence is expected.
  game.setPaused(true);
  game.step();
  Audio::rendered();
  recorder.record("in the background", 1, true);
  game.setPaused(false);
  recorder.record("and back", 2);

  // The music stops first, so that the measured loudness comes from the song and not from the
  // screen's music.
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

// Outside services, as a player meets them: the stand-ins play them.
class Services {
 public:
  // Signs a player in without the title screen: the player is added straight to the server's
  // world, and the client gets the ID and one token, as both its current and its next.
  Services(Headless& game, standin::Server& server) : game_(game), server_(server) {
    mapAddress(standin::pagesAddress, server.address() + "/pages/");
    server.run([](standin::World& world) {
      auto& player = world.players.add();
      Client::setUserObjectID(player.objectID);
      Client::accessToken = Client::accessTokenNext = player.newToken();
    });
    Client::isRefreshAccessToken = true;
    VersionControl::SetIsDateOfBirth(true);  // the player is old enough
    demo::openTexts();
  }

  ~Services() { StandIns::Clear(); }

  // A notification opened the game: the push server hears of it, and of this device.
  void push() {
    // Set before Initialize, so that the notification is already there when the service starts.
    StandIns::Set("launchNotification", "42");
    PushServiceControl::Initialize([] {});
    await("a push token", [] { return !PushServiceControl::GetPushToken().empty(); });
    PushServiceControl::SendPushToken(false);
    std::vector<std::string> heard;
    // The list is copied inside server_.run and looked at outside of it. Exactly two lines are
    // awaited, the opened notification and this device; one alone isn't enough.
    await("the push server", [&] {
      server_.run([&](standin::World& world) { heard = world.pushServer; });
      return heard.size() == 2;
    });
    // Prints only what comes before the body. A line without " {" is printed whole, as find then
    // gives npos.
    for (auto& line : heard) fmt::print("  {}\n", line.substr(0, line.find(" {")));
  }

  // The preload starts only once the table has an entry for GamePlay.
  void prepareVideos() {
    ADControl::GetAdminInfo([](int32_t) {});
    await("the table of advertisements", [] { return ADControl::GetData(ADType::GamePlay); });
    RewardedAdsScript::Instance()->StartPreload();
    ADControl::CreateOfferwallPlacement();
    game_.run(1);
  }

  // screen_ has to be set before the steps below, as it ends the name of each picture and the code
  // of the coupon.
  void walk(int width, int height, Language language) {
    game_.setScreen(width, height);
    LocaleControl::SetLanguageCode(language);
    screen_ = fmt::format("{}x{}", width, height);
    readPages();
    for (auto end : {"paid", "closed", "showError:no network"}) watchVideo(end);
    waitForVideo();
    lookAtOffers();
    useCoupon();
  }

 private:
  Headless& game_;
  standin::Server& server_;
  std::string screen_;

  void await(std::string_view what, std::function<bool()> isThere) {
    if (!game_.runUntil(std::move(isThere))) throw std::runtime_error(fmt::format("{} doesn't come", what));
  }
  void stop(std::string_view name) {
    game_.run(0.5);
    game_.stop(fmt::format("{} {}", name, screen_));
  }
  // Waits until the focused popup has fully opened, takes a picture if a name is given, and then
  // calls its OK handler or the one passed in. The half second after it gives the popup time to
  // go.
  void answer(std::string_view picture, void (Popup::*how)() = &Popup::OnOk) {
    await("a popup", [] { return Popup::Focused() && Popup::Focused()->IsOpened(); });
    if (!picture.empty()) stop(picture);
    (*Popup::Focused().*how)();
    game_.run(0.5);
  }

  // The label's text must equal the link exactly, so callers pass the words in the language that
  // is set. If several labels match, the last one is tapped.
  void follow(std::string_view link) {
    Ref<Label> found;
    await(link, [&] {
      for (auto& label : findAll<Label>())
        if (label->text == link) found = label;
      return bool(found);
    });
    game_.step();
    game_.tap(found->object());
  }
  // Goes from the notice to the page of commands and leaves by the link in that page. The callback
  // writes to a local variable, so the method waits for it before it returns.
  void readPages() {
    bool isHidden = false, isKorean = LocaleControl::LanguageCode() == Language::koKR;
    WebviewManager::Show("https://pages.test/notice?tit=Notice", [&] { isHidden = true; });
    game_.run(0.5);
    stop("notice");
    follow(isKorean ? "지금 할 수 있는 일" : "What you can do now");
    game_.run(0.5);
    stop("commands");
    follow(isKorean ? "이 페이지 닫기" : "Close this page");
    await("the end of the page", [&] { return isHidden; });
  }

  // Plays one of three ends. With "paid" there is one popup, then the video and a true answer.
  // With "closed" the first popup is accepted without a picture, a second one tells of the early
  // end, and the answer must be false.
  void watchVideo(const std::string& end) {
    StandIns::Set("video", end);
    // Empty means that no answer has come, which a plain bool couldn't tell from an answer of
    // false.
    std::optional<bool> isWatched;
    ADAssist::Open(ADType::GamePlay, 2200, [&](bool told) { isWatched = told; });
    bool isPaid = end == "paid";
    answer(isPaid ? "video question" : "");
    if (isPaid) stop("video");
    if (!isPaid) answer(end == "closed" ? "video closed early" : "video failed");
    await("the end of the video", [&] { return isWatched.has_value(); });
    if (*isWatched != isPaid) throw std::runtime_error(end + ": the video has the wrong end");
    game_.run(0.5);
  }
  void waitForVideo() {
    ADAssist::Open(ADType::PremiumCardPack, 0);
    answer("free card pack", &Popup::OnX);
    // The lobby's last video is dated to this moment, so that AdTimeAssist has a waiting time to
    // show.
    ADControl::GetData(ADType::Lobby)->dateTime = TimeControl::CurrentTimeUnixMs();
    AdTimeAssist::Open(ADType::Lobby, [] {});
    answer("next video");
  }

  void lookAtOffers() {
    bool isThere = false;
    ADAssist::Open(ADType::Offerwall, 0, [&](bool told) { isThere = told; });
    // Only an answer of true ends the wait; after false it goes on until runUntil gives up.
    await("the offers", [&] { return isThere; });
    stop("offers");
    game_.tap("Wall/Close");
    game_.run(0.5);
  }

  void useCoupon() {
    // The code carries the screen's size, as in GOOD-1136x640, so each of the three walks brings a
    // coupon of its own.
    StandIns::Set("link", "https://go.test/?qr_code_coupon=GOOD-" + screen_);
    game_.step();
    bool isDone = false;
    DeepLinkControl::CheckQRCodeCoupon([&] { isDone = true; });
    answer("coupon");
    await("the end of the coupon", [&] { return isDone; });
  }
};

// The address is mapped before the scene "Game" loads, since the start already talks to the
// server. Services refers to that server and is declared after it, so it is destroyed first.
void WalkDevice(Headless& game) {
  StandInStart start;
  SceneControl::Stage<StandInScene> lobby{SCENE_TYPE::Lobby}, cards{SCENE_TYPE::Inventory};
  standin::Server server;
  mapAddress(standin::homeAddress, server.address());
  Scenes::loadNow("Game");
  if (!game.runUntil([] { return NetworkControl::IsDone(); })) throw std::runtime_error("the game doesn't start");
  game.run(1);
  Listen(game);

  Services services(game, server);
  services.push();
  services.prepareVideos();
  services.walk(1136, 640, Language::enUS);
  services.walk(2340, 1080, Language::koKR);
  services.walk(1024, 768, Language::enUS);
  // Errors gathered during the whole tour are looked at here, and the first of them fails it.
  if (!game.errors().empty()) throw std::runtime_error(game.errors().front());
}

Tour tour{"device", WalkDevice};

}  // namespace
