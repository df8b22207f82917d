#include "device/audio/bgm_player.h"
#include "engine/store.h"
#include "settings/screens/setting_popup.h"
#include "settings/setting.h"
#include "settings/setting_assist.h"
#include "stage/game_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/player_choices.h"

namespace {

struct SettingsGame : SignedInGame {
  int closed = 0;
  Ref<SettingPopup> page;

  SettingsGame() {
    Setting::SetInventorySort(true);  // as on a fresh device
    open();
  }
  void open() {
    SettingAssist::Open([this](bool) { ++closed; });
    await("Popup_Setting");
    page = Popup::Focused().as<SettingPopup>();
  }
  void choose(const std::string& option, int32_t number) {  // wherever the row stands in the column
    auto row = std::ranges::find(page->rows, option, [](auto& each) { return each->option; });
    ASSERT_NE(row, page->rows.end()) << option;
    auto toggle = std::ranges::find((*row)->toggles, std::to_string(number), [](auto& t) { return t->object()->name; });
    ASSERT_NE(toggle, (*row)->toggles.end()) << option << number;
    bringIntoSight((*toggle)->object());
    tap((*toggle)->object());
    run(0.1);
  }
  void press(const std::string& row, const std::string& button) {
    auto found = EngineExtension::FindObject(EngineExtension::Search(page, row), button);
    bringIntoSight(found);
    tap(found);
    run(0.3);
  }
  bool isShown() { return page && page->IsOpened() && page->popupBase->localPosition().x < 10'000; }

 private:
  void bringIntoSight(const Ref<Object>& part) {
    auto list = part->getInParents<ScrollView>();
    if (!list) return;
    for (int i = 0; i <= 20; ++i) {
      list->setNormalized({0, 1 - i / 20.0});
      run(0.05);
      double y = 0;
      for (auto at = part; at != list->viewport; at = at->parent()) y += at->localPosition().y;
      auto view = list->viewport->rect();
      if (y > view.yMin() + 60 && y < view.yMax() - 60) return;
    }
  }
};

}  // namespace

TEST(SettingsPage, everyRowThereAndBack) {
  SettingsGame game;
  struct Row {
    const char* option;
    int32_t first, other;  // as it is on a fresh device, and what is chosen then
    std::function<int32_t()> value;
    int32_t before, after;
  } rows[] = {
      {"MusicInfo",     0, 1, [] { return int32_t(Setting::MusicInfo()); },           1,  0},
      {"SimpleNotice",  0, 1, [] { return int32_t(Setting::LocalNotice()); },         1,  0},
      {"InventorySort", 0, 1, [] { return int32_t(Setting::InventorySort()); },       1,  0},
      {"Bgm",           1, 0, [] { return int32_t(LoginControl::IsPlayBgmSound()); }, 1,  0},
      {"Effect",        1, 0, [] { return int32_t(BgmPlayer::IsEffectSound); },       1,  0},
      {"BgmSync",       0, 4, [] { return Setting::NoteSync(); },                     0,  4},
      {"Graphic",       0, 1, [] { return Setting::Quality(); },                      -1, 0},
      {"NoteSize",      0, 2, [] { return int32_t(GameControl::NoteScale() * 10); },  10, 8},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.option);
    EXPECT_EQ(row.value(), row.before);
    game.choose(row.option, row.other);
    EXPECT_EQ(row.value(), row.after);
    game.page->Refresh();  // which changes nothing
    game.run(0.1);
    EXPECT_EQ(row.value(), row.after);
    game.choose(row.option, row.first);
    EXPECT_EQ(row.value(), row.before);
  }
  game.tap("Popup_Setting/btnX");
  game.run(0.5);
  EXPECT_EQ(game.closed, 1);
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

TEST(SettingsPage, aNumberThatNoChoiceHasLightsNone) {
  SettingsGame game;
  Setting::SetNoteSync(7);
  game.page->Refresh();
  game.run(0.1);
  EXPECT_EQ(Setting::NoteSync(), 7);
  game.choose("BgmSync", 2);
  EXPECT_EQ(Setting::NoteSync(), 2);
}

// Each way out of a flow leads back to the page.
TEST(SettingsPage, comesBackFromEveryFlow) {
  SettingsGame game;
  struct Flow {
    const char *row, *button, *popup, *leave;
  } flows[] = {
      {"language",  "button", "Popup_Language",        "btnX"     },
      {"language",  "button", "Popup_Language",        "btnOk"    },
      {"bluetooth", "config", "Popup_BluetoothTiming", "btnCancel"},
      {"bluetooth", "config", "Popup_BluetoothTiming", "btnOk"    },
      {"guest",     "login",  "Popup_SelectAccount",   "btnX"     },
      {"btnHelp",   "",       "Popup_Guide",           "btnX"     },
  };
  for (auto& flow : flows) {
    SCOPED_TRACE(std::string(flow.popup) + " " + flow.leave);
    game.press(flow.row, flow.button);
    ASSERT_TRUE(game.runUntil([&] {
      auto front = Popup::Focused();
      return front && front->IsOpened() && !LoadingIndicator::IsActive() && front->object()->name == flow.popup;
    }));
    EXPECT_FALSE(game.isShown());
    game.run(0.4);
    game.tap(Popup::Focused()->object()->name + "/" + flow.leave);
    EXPECT_TRUE(game.runUntil([&] { return game.isShown(); }));
    EXPECT_FALSE(LoadingIndicator::IsActive());
  }
}

TEST(SettingsPage, lowQualityOpensTheScreenAnew) {
  SettingsGame game;
  auto scene = SceneControl::Generation();
  game.choose("Graphic", 1);
  game.tap("Popup_Setting/btnOk");
  game.run(1);
  EXPECT_NE(SceneControl::Generation(), scene);
}
