#include "app/popups/view_control.h"
#include "app/restart.h"
#include "app/system_control.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/voice_control.h"
#include "foundation/task_manager.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "store/screens/store_detail_popup.h"
#include "store/store_music.h"
#include "tests/store/store_visit.h"
#include "tests/support/log_lines.h"
#include "tests/support/started_game.h"

namespace {

// The music of a screen sounds.
struct StoreVisitor {
  Headless game;
  LogLines log;
  Shared<MiniAudioCS> screen;

  StoreVisitor() {
    Object::create("Game")->add<CoroutineTaskManager>();
    game.step();
    MiniAudioCS::StartUp({}, {}, {});
    BgmPlayer::Create(Paths::build() / "demo/shipped/bgm");
    screen = BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
  }
  ~StoreVisitor() {
    VoiceControl::isVoicePlaying = false;
    BgmPlayer::IsBgmSound = true;
    BgmPlayer::Destroy();
    MiniAudioCS::CleanUp();
  }
  void frames(int count) {
    for (int i = 0; i < count; i++) {
      game.step();
      MiniAudioCS::Update(1.f / 60);
      BgmPlayer::Update();
    }
  }
  // The screen's, then the store's.
  std::string volumes() {
    auto of = [](const Shared<MiniAudioCS>& track) {
      return track ? fmt::format("{:.2f}", MiniAudioCS::GetVolume(track->Handle)) : "-";
    };
    return of(screen) + " " + of(BgmPlayer::GetAt(BgmPlayer::FindIndex(AssetControl::BGM_SHOP)));
  }
};

}  // namespace

TEST(StoreMusic, takesTurnsWithTheScreens) {
  StoreVisitor player;
  player.frames(30);
  struct Step {
    const char* what;
    std::function<void()> act;
    int frames;
    const char* volumes;
  } steps[] = {
      {"opens",           &StoreMusic::Begin, 0,  "0.63 0.77"},
      {"sinks",           {},                 5,  "0.30 0.77"},
      {"stays low",       {},                 20, "0.03 0.77"},
      {"closes",          &StoreMusic::End,   0,  "0.10 0.70"},
      {"returns",         {},                 20, "0.70 -"   },
      {"opens again",     &StoreMusic::Begin, 20, "0.03 0.77"},
      {"closes ...",      &StoreMusic::End,   3,  "0.30 0.50"},
      {"... and opens",   &StoreMusic::Begin, 20, "0.03 0.77"},
      {"closes for good", &StoreMusic::End,   30, "0.70 -"   },
  };
  for (auto& step : steps) {
    if (step.act) step.act();
    player.frames(step.frames);
    EXPECT_EQ(player.volumes(), step.volumes) << step.what;
  }
  EXPECT_LT(MiniAudioCS::GetSecTime(player.screen->Handle), 0.6) << "it begins anew";
  EXPECT_EQ(BgmPlayer::LastPlayData->LastPlayBgmName, AssetControl::BGM_MAIN);
}

TEST(StoreMusic, whatElseSoundsCounts) {
  struct Case {
    const char* what;
    std::function<void()> change;
    const char* volumes;
  } cases[] = {
      {"a voice speaks",      [] { VoiceControl::isVoicePlaying = true; }, "0.03 0.10"},
      {"a song is tried out", [] { BgmPlayer::PreviewPath = "song"; },     "0.03 1.00"},
      {"music is off",        [] { BgmPlayer::IsBgmSound = false; },       "0.03 -"   },
  };
  for (auto& c : cases) {
    StoreVisitor player;
    c.change();
    StoreMusic::Begin();
    player.frames(30);
    EXPECT_EQ(player.volumes(), c.volumes) << c.what;
    BgmPlayer::ClearPreviewPath();
  }
}

// A game that was away for long has ended all music.
TEST(StoreMusic, soundsAgainAfterAPause) {
  StoreVisitor player;
  StoreMusic::Begin();
  player.frames(20);
  BgmPlayer::StopAll();
  StoreMusic::ResetAudio();
  player.frames(2);
  player.screen = nullptr;
  EXPECT_EQ(player.volumes(), "- 0.70");
  StoreMusic::End();
  player.frames(20);
  player.screen = BgmPlayer::GetAt(BgmPlayer::FindIndex(AssetControl::BGM_MAIN));
  EXPECT_EQ(player.volumes(), "0.73 -");
}

// The game was away so long, while the store was opening, that it begins anew. In the list of songs only previews
// sound.
TEST(StoreMusic, bringsNothingBackFromBeforeARestart) {
  StoreVisit game;
  game.server.fault("Store.getStoreCardPackPoint", "hang");
  StoreAssist::Open(StorePopup::TYPE::Diamond);
  StoreMusic::ResetAudio();
  SystemControl::Reset();
  ASSERT_TRUE(game.runUntil([] { return !Restart::IsRestarting() && StoreVisit::IsSettled(); }));
  BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
  BgmPlayer::StopAll();
  StoreMusic::Begin();
  StoreMusic::End();
  game.run(1);
  EXPECT_EQ(BgmPlayer::Count(), 0);
}

TEST(StoreMusic, isLowWhileAVoiceIsTriedOut) {
  GameWithServer game;
  StoreMusic::Begin();
  game.run(1);
  auto params = std::make_shared<StoreDetailPopup::Params>();
  params->isVoiceBtn = true;
  params->voicePreviewText = "Listen";
  auto popup = ViewControl::OpenPopup("Custom/Popup_Store_Detail", params).as<StoreDetailPopup>();
  popup->BindEvent(StoreDetailPopup::EVENT::PreviewListen, [popup](auto&&...) {
    StoreMusic::OnPreviewListen(popup, Paths::build() / "demo/voice/1_preview.ogg");
  });
  game.run(0.5);
  auto volume = [] {
    auto shop = BgmPlayer::GetAt(BgmPlayer::FindIndex(AssetControl::BGM_SHOP));
    return fmt::format("{:.1f}", MiniAudioCS::GetVolume(shop->Handle));
  };

  game.tap(popup->previewBtn.gameObject);
  game.run(0.1);
  EXPECT_EQ(volume(), "0.1");
  EXPECT_FALSE(popup->previewBtn.Interactable());
  EXPECT_TRUE(game.runUntil([&] { return popup->previewBtn.Interactable(); }));
  EXPECT_EQ(volume(), "0.7");

  game.tap(popup->previewBtn.gameObject);
  game.run(0.1);
  popup->Close();
  game.run(0.1);
  EXPECT_EQ(volume(), "0.7");
}

// The artist whose pack the player uses is understood.
TEST(StoreMusic, isLowForTheGreeting) {
  StoreVisit game;
  constexpr int16_t withVoice = 1;
  ArtistPackDataControl::IsOnArtistPack = true;
  ArtistPackDataControl::ChangePurchased(withVoice, true);
  UserControl::SetArtistPackCode(withVoice);
  std::filesystem::path greeting =
      ArtistPackDataControl::Find(withVoice)->GetVoiceList(VoiceType::Store_Open).at(0)->FilePath();
  std::filesystem::create_directories(greeting.parent_path());
  std::filesystem::copy_file(Paths::build() / "demo/voice/1_shop.ogg", greeting,
                             std::filesystem::copy_options::overwrite_existing);
  auto volume = [] {
    auto shop = BgmPlayer::GetAt(BgmPlayer::FindIndex(AssetControl::BGM_SHOP));
    return fmt::format("{:.1f}", MiniAudioCS::GetVolume(shop->Handle));
  };

  StoreAssist::Open(StorePopup::TYPE::Diamond);
  ASSERT_TRUE(game.runUntil([] { return VoiceControl::isVoicePlaying; }));
  game.run(0.2);
  EXPECT_EQ(volume(), "0.1");
  ASSERT_TRUE(game.runUntil([] { return !VoiceControl::isVoicePlaying; }));
  game.run(0.5);
  EXPECT_EQ(volume(), "0.7");

  // Who leaves just as it ends doesn't take the store's music along.
  game.leave();
  StoreAssist::Open(StorePopup::TYPE::Diamond);
  ASSERT_TRUE(game.runUntil([] { return VoiceControl::isVoicePlaying; }));
  ASSERT_TRUE(game.runUntil([] { return !VoiceControl::isVoicePlaying; }));
  game.leave();
  game.run(2);
  EXPECT_EQ(BgmPlayer::FindIndex(AssetControl::BGM_SHOP), -1);
  ArtistPackDataControl::IsOnArtistPack = false;
}
