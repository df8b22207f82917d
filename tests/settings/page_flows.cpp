// Each way out of what the page's buttons open leads back to it.
#include <fstream>

#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/kits/stand_ins.h"
#include "stage/game_control.h"
#include "tests/settings/settings_game.h"

namespace {

double MusicVolume() {
  auto music = BgmPlayer::GetAt(0);
  return music ? MiniAudioCS::GetVolume(music->Handle) : -1;
}

struct Tap {
  std::string popup, part;  // no part: the back key
};

}  // namespace

TEST(SettingsFlows, leadBackToThePage) {
  struct Flow {
    const char *row, *button;
    std::vector<Tap> taps;
  } flows[] = {
      {"language",  "button", {{"Popup_Language", "btnX"}}                                                                           },
      {"language",  "button", {{"Popup_Language", ""}}                                                                               },
      {"clearData", "button", {{"Popup_Clear_Data", "btnX"}}                                                                         },
      {"bluetooth", "config", {{"Popup_BluetoothTiming", "btnCancel"}}                                                               },
      {"bluetooth", "config", {{"Popup_BluetoothTiming", "btnX"}, {"Popup_Notice_2Btn", "btnOk"}}                                    },
      {"guest",     "login",  {{"Popup_SelectAccount", "btnCancel"}}                                                                 },
      {"guest",     "join",   {{"Popup_QuarvAccount", "btnX"}}                                                                       },
      {"guest",     "leave",  {{"Popup_Leave_Guest", "btnCancel"}}                                                                   },
      {"btnHelp",   "",       {{"Popup_Guide", "btnX"}}                                                                              },
      {"bluetooth",
       "config",              {{"Popup_BluetoothTiming", ""}, {"Popup_Notice_2Btn", "btnCancel"}, {"Popup_BluetoothTiming", "btnOk"}}},
  };
  SettingsGame game;
  for (auto& flow : flows) {
    SCOPED_TRACE(fmt::format("{} {}", flow.row, flow.taps.front().part));
    game.page.press(flow.row, flow.button);
    for (auto& tap : flow.taps) {
      game.await(tap.popup);
      EXPECT_FALSE(SettingsPage::isShown());
      tap.part.empty() ? game.back() : game.tapIn(tap.popup, tap.part);
    }
    game.awaitPage();
    EXPECT_NEAR(MusicVolume(), 0.7, 1e-6);
    EXPECT_FALSE(BgmPlayer::IsBluetoothSync);
  }
  EXPECT_EQ(game.closed, std::vector<bool>());
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

// The switch stands, whatever the player says to the question about the delay.
TEST(SettingsFlows, wirelessEarphones) {
  SettingsGame game;
  for (std::string answer : {"btnCancel", "btnOk"}) {
    game.page.choose("Bluetooth", 0);
    game.tapIn("Popup_Notice_2Btn", answer);
    if (answer == "btnOk") {
      game.await("Popup_BluetoothTiming");
      EXPECT_EQ(MusicVolume(), 0);
      for (int i = 0; i < 7; ++i) game.tap("Popup_BluetoothTiming/btnPlus");
      game.tapIn("Popup_BluetoothTiming", "btnOk");
    }
    game.awaitPage();
    EXPECT_TRUE(GameControl::IsBluetooth());
    game.page.choose("Bluetooth", 1);
    EXPECT_FALSE(GameControl::IsBluetooth());
  }
  EXPECT_FLOAT_EQ(GameControl::BluetoothEarphonesDelayTime(), 0.35f);
}

TEST(SettingsFlows, oldFilesGo) {
  SettingsGame game;
  std::filesystem::path folder = std::string(AssetControl::PATH_FOLDER_SOUND);
  std::filesystem::create_directories(folder);
  for (int i = 0; i < 70; ++i) std::ofstream(folder / fmt::format("old{}", i)) << "x";
  game.page.press("clearData", "button");
  game.tapIn("Popup_Clear_Data", "btnOk");
  EXPECT_EQ(game.notice(), LocaleControl::GetString(21700028));
  EXPECT_FALSE(SettingsPage::isShown());
  game.press("btnOk");
  game.awaitPage();
}

TEST(SettingsFlows, touchesAreMeasured) {
  SettingsGame game;
  game.page.press("touch", "button");
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::IngameLoading; }));
  EXPECT_EQ(GameControl::PlayMode, GameControl::PLAYMODE_TYPE::AutoSync);
  EXPECT_EQ(game.closed, std::vector{true});
  EXPECT_FALSE(SettingsPage::popup());
}

TEST(SettingsFlows, supportAndTerms) {
  SettingsGame game;
  game.page.press("support");
  ASSERT_EQ(game.openedUrls().size(), 1u);
  EXPECT_TRUE(game.openedUrls()[0].starts_with("mailto:"));
  EXPECT_NE(game.openedUrls()[0].find(std::to_string(UserControl::ObjectID())), std::string::npos);

  StandIns::Set("network", "none");
  game.page.press("terms");
  game.notice();
  EXPECT_FALSE(SettingsPage::isShown());
  game.press("btnOk");
  game.awaitPage();
}
