// What the rows of the page store, and what happens with a changed quality or language.
#include "cards/inventory_control.h"
#include "device/audio/bgm_player.h"
#include "foundation/event_bus.h"
#include "lobby/news/news_control.h"
#include "stage/game_control.h"
#include "tests/settings/settings_game.h"
#include "wallet/player_choices.h"

TEST(SettingsPage, everyRowThereAndBack) {
  SettingsGame game;
  std::string told;  // on the event bus
  for (auto& [key, name] : {
           std::pair(EventKeys::LiveThemeCardRefresh, "theme "),
           {EventKeys::AutographLobby,       "lobby " },
           {EventKeys::AutographSelectMusic, "songs " },
           {EventKeys::AutographResult,      "result "}
  })
    BroadcastTunnel<std::string, NoArgs>::Add(key, [&told, name] { told += name; });
  auto isHeard = [&] {
    game.run(1);
    return std::ranges::max(Audio::rendered()) > 100;  // the mixer adds a little noise
  };
  auto music = [] { return int32_t(LoginControl::IsPlayBgmSound()); };

  struct Row {
    const char* option;
    int32_t first, other;  // as it is on a fresh device, and what is chosen then
    std::function<int32_t()> value;
    int32_t before, after;
    const char* told = "";
  } rows[] = {
      {"Bgm", 1, 0, music, 1, 0},
      {"MusicInfo", 0, 1, [] { return int32_t(Setting::MusicInfo()); }, 1, 0},
      {"SimpleNotice", 0, 1, [] { return int32_t(Setting::LocalNotice()); }, 1, 0},
      {"InventorySort", 0, 1, [] { return int32_t(Setting::InventorySort()); }, 1, 0},
      {"Effect", 1, 0, [] { return int32_t(LoginControl::IsPlayEffectSound()); }, 1, 0},
      {"BgmSync", 0, 4, &Setting::NoteSync, 0, 4},
      {"ArtistVoice", 0, 1, &Setting::ArtistVoice, 0, 1},
      {"Graphic", 0, 1, &Setting::Quality, -1, 0},
      {"LiveTheme", 0, 1, [] { return GameControl::MyLobbyLiveThemeState(); }, 0, 1, "theme "},
      {"ArtistLettering", 0, 1, &Setting::ArtistLettering, 0, 1, "lobby songs result "},
      {"NoteSize", 0, 2, [] { return int32_t(GameControl::NoteScale() * 10); }, 10, 8},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.option);
    game.page.choose("Bgm", 0);  // else no click can be heard
    isHeard();
    bool isMusic = row.option == std::string("Bgm");
    if (!isMusic) {
      EXPECT_EQ(row.value(), row.before);
      game.page.choose(row.option, row.other);
      EXPECT_EQ(isHeard(), row.option != std::string("Effect"));  // which is off from now on
    }
    EXPECT_EQ(row.value(), row.after);
    EXPECT_EQ(std::exchange(told, ""), row.told);

    game.page.choose(row.option, row.other);  // as it is
    for (int i = 0; i < 10; ++i) game.page.popup()->Refresh();
    EXPECT_FALSE(isHeard());
    EXPECT_EQ(row.value(), row.after);
    EXPECT_EQ(told, "");

    game.page.choose(row.option, row.first);
    EXPECT_TRUE(isHeard());
    EXPECT_EQ(row.value(), row.before);
    told.clear();
  }
  game.tap("Popup_Setting/btnX");
  game.run(0.5);
  EXPECT_EQ(game.closed, std::vector{false});
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

TEST(SettingsPage, aNumberThatNoChoiceHasLightsNone) {
  SettingsGame game;
  Setting::SetNoteSync(7);
  game.page.popup()->Refresh();
  game.run(0.1);
  EXPECT_EQ(Setting::NoteSync(), 7);
  auto row = std::ranges::find(game.page.popup()->rows, "BgmSync", [](auto& each) { return each->option; });
  auto lit = [&] { return std::ranges::count_if((*row)->toggles, [](auto& toggle) { return toggle->isOn(); }); };
  EXPECT_EQ(lit(), 0);
  for (int i = 0; i < 2; ++i) {
    game.page.choose("BgmSync", 2);
    EXPECT_EQ(Setting::NoteSync(), 2);
    EXPECT_EQ(lit(), 1);
  }
}

// The cards' screen stands in that order at once.
TEST(SettingsPage, groupsChangeTheirOrder) {
  SettingsGame game;
  game.tap("Popup_Setting/btnX");
  game.openScene(SCENE_TYPE::Inventory);
  game.runUntil([] { return !LoadingIndicator::IsActive(); });
  auto first = [] { return InventoryControl::DisplayGroupList().front()->Code(); };
  game.open();
  game.page.choose("InventorySort", 1);
  auto byDebut = first();
  game.page.choose("InventorySort", 0);
  EXPECT_NE(first(), byDebut);
}

TEST(SettingsPage, anotherQualityOpensTheScreenAnew) {
  struct Case {
    std::vector<int32_t> chosen;
    const char* way;
    bool isNew;
  } cases[] = {
      {{1},    "btnOk", true },
      {{0},    "btnX",  true },
      {{1, 0}, "btnOk", false},
      {{1},    "",      true },
  };
  SettingsGame game;
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", fmt::join(c.chosen, " "), c.way));
    int32_t scene = SceneControl::Generation();
    for (auto quality : c.chosen) game.page.choose("Graphic", quality);
    *c.way ? game.tap(fmt::format("Popup_Setting/{}", c.way)) : game.back();
    game.run(0.2);
    EXPECT_EQ(SceneControl::Generation() != scene, c.isNew);
    game.runUntil(&SettingsGame::IsSettled);
    EXPECT_TRUE(game.runUntil([] { return !LoadingIndicator::IsActive(); }));
    game.open();
  }
}

TEST(SettingsPage, anotherLanguage) {
  SettingsGame game;
  LocaleControl::SetLanguageCode(Language::enUS);
  auto choose = [&](std::initializer_list<Language> languages) {
    game.page.press("language", "button");
    for (auto each : languages) {
      game.tapIn("Popup_Language", fmt::format("buttons/{}", int(each)));
      EXPECT_EQ(Popup::Focused()->GetMessageString(), LocaleControl::GetStringWantlang(40803001, each));
    }
    game.tapIn("Popup_Language", "btnOk");
  };
  auto requests = [&] {
    auto log = game.server.log();
    return std::ranges::count(log, "Account.changeLanguage", &standin::Seen::what);
  };
  int32_t scene = SceneControl::Generation();
  choose({});
  game.awaitPage();
  choose({Language::thTH, Language::enUS});  // and back
  game.awaitPage();
  EXPECT_EQ(requests(), 0);

  game.server.fault("Account.changeLanguage", "code -3100");
  choose({Language::koKR});
  game.awaitPage();
  EXPECT_EQ(LocaleControl::LanguageCode(), Language::enUS);
  EXPECT_EQ(SceneControl::Generation(), scene);

  auto news = NewsControl::LastTime;
  choose({Language::koKR});
  EXPECT_TRUE(game.runUntil([&] { return !game.closed.empty(); }));
  game.runUntil(&SettingsGame::IsSettled);
  EXPECT_EQ(game.closed, std::vector{true});  // told once
  EXPECT_FALSE(SettingsPage::popup());
  EXPECT_EQ(LocaleControl::LanguageCode(), Language::koKR);
  EXPECT_EQ(NewsControl::LastTime, news - std::chrono::hours(24));
  EXPECT_NE(SceneControl::Generation(), scene);
  LocaleControl::SetLanguageCode(Language::enUS);
}
