/*
 * Checks the order in which the content controls open and close, and how configured settings are
 * filled. Controls register under a known name with two functions, which here only note their call
 * in a shared list. OpenAssetContents then runs them and writes the configuration into the
 * registered settings. Registrations, settings and ports stay in place after a test, so what they
 * refer to is static.
 */
#include "data/contents.h"

#include "data/open_storage.h"
#include "data/ports.h"
#include "data/records/core.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

// Shared by the tests, so one that looks for absent calls has to clear it first.
std::vector<std::string> calls;  // of the controls, in their order

void control(std::string name) {
  ContentControl(name, [name] { calls.push_back("open " + name); }, [name] { calls.push_back("close " + name); });
}

// The first place of the call, or -1 if it was never made.
ptrdiff_t placeOf(std::string_view call) {
  auto found = std::ranges::find(calls, call);
  return found == calls.end() ? -1 : found - calls.begin();
}

void openConfig(std::string_view json) {
  OpenStorage<int32_t, GameConfigData>(json, [](const GameConfigData& row) { return row.code32; });
}

}  // namespace

TEST(Contents, eachControlFindsWhatItReads) {
  struct Pair {
    std::string first, then;
  } pairs[] = {
      {"UpdateNoticeControl",         "LocalePopupControl"       },
      {"MajorGroupControl",           "GroupControl"             },
      {"ArtistControl",               "ProfileControl"           },
      {"ArtistTypeControl",           "ProfileControl"           },
      {"GroupControl",                "CardControl"              },
      {"LobbyBgDataControl",          "LobbyBgStoreDataControl"  },
      {"AttendanceManagementControl", "PlaytimeAttendanceControl"},
  };
  for (auto& p : pairs) control(p.first), control(p.then);
  OpenAssetContents();
  // Some names stand in several pairs, and placeOf goes by their first opening.
  for (auto& p : pairs) EXPECT_LT(placeOf("open " + p.first), placeOf("open " + p.then)) << p.then;
  // A misspelled name is refused when registering, where it would otherwise never be opened.
  EXPECT_THROW(control("CrdControl"), std::invalid_argument);
}

TEST(Contents, oneFailsAndTheOthersOpen) {
  Headless game;
  calls.clear();
  control("CardControl");
  control("ProfileControl");
  control("NewsControl");
  // Throws in the middle of opening. The error is logged with the control's name, and the others
  // still open.
  ContentControl("ArtistControl", [] { throw std::runtime_error("no artists"); }, [] {});
  ContentControl("UpdateNoticeControl", [] {}, [] {});
  static int32_t version = 0;
  // Only this table reports 17, so finding 17 below proves that the right name was asked for.
  DataPorts::AssetVersion = [](std::string_view name) { return std::optional(name == "RecommendStoreData" ? 17 : 0); };
  DataPorts::SetRecommendStoreVersion = [](int32_t now) { version = now; };

  LogLines log;
  OpenAssetContents();
  EXPECT_GE(placeOf("open CardControl"), 0);
  EXPECT_EQ(placeOf("open NewsControl"), -1);  // the lobby opens it
  EXPECT_EQ(std::ranges::count_if(log.lines, [](auto& line) { return line.ends_with("ArtistControl: no artists"); }),
            1);
  EXPECT_EQ(version, 17);
  EXPECT_FALSE(IsUpdateNoticeLoaded);

  CloseAssetContents();
  EXPECT_GE(placeOf("close CardControl"), 0);
  // Closing includes this control, although opening leaves it to the lobby.
  EXPECT_GE(placeOf("close NewsControl"), 0);
  EXPECT_EQ(placeOf("close ProfileControl"), -1);  // stays open

  openConfig("[]");
  CloseAssetStorages();
  EXPECT_FALSE((Storage<int32_t, GameConfigData>::IsOpened()));
  // Closing again with nothing open must be harmless.
  CloseAssetStorages();
}

// The settings of the controls, one of each kind.
TEST(Contents, configuredSettings) {
  // The defaulted comparison also provides ==, so one check covers all the fields, those that
  // should stay unchanged included.
  struct Settings {
    int32_t level = 5, themeLevel = 1, rhythmPoint = 8;
    int64_t recharge = 300000;
    int16_t days = 3;
    float toast = 3, bonus = 1;
    double miss = 0;
    bool help = true;
    std::string themeBonus = "[1]";
    auto operator<=>(const Settings&) const = default;
  };
  static Settings now;
  static std::map<int16_t, int32_t> bonuses;
  static std::vector<int32_t> abilities;
  static std::string followed;
  now = {};
  ConfiguredSetting("InventoryControl.MaxCardLevel", &now.level);
  ConfiguredSetting("InventoryControl.MaxThemeLevel", &now.themeLevel);
  ConfiguredSetting("GameControl.ReleaseBonusRhythmPoint", &now.rhythmPoint);
  ConfiguredSetting("UserControl.HeadphoneChargeTermMs", &now.recharge);
  ConfiguredSetting("GameControl.ReleaseBonusDays", &now.days);
  ConfiguredSetting("Toast.ShowTime", &now.toast);
  ConfiguredSetting("GameControl.ReleaseBonusValue", &now.bonus);
  // A setting can be given as a pair of functions instead of a pointer.
  ConfiguredSetting("IngameView.JudgementScoreMiss", [] { return now.miss; }, [](double miss) { now.miss = miss; });
  ConfiguredSetting("HelpControl.IsEnableHelp", &now.help);
  ConfiguredSetting("InventoryControl.ExtraThemeBonus", &now.themeBonus);
  EXPECT_THROW(ConfiguredSetting("InventoryControl.MaxCardLevl", &now.level), std::invalid_argument);
  // The name is right, but the setting is 32 bits wide and the pointer 64, so it is refused.
  EXPECT_THROW(ConfiguredSetting("InventoryControl.MaxCardLevel", &now.recharge), std::invalid_argument);
  DataPorts::InitGradeThemeBonusMap = [] { bonuses.clear(); };
  // emplace keeps the first value of a key, so an old one would survive if the map weren't cleared
  // before each opening.
  DataPorts::SetGradeThemeBonus = [](int16_t key, int32_t value) { bonuses.emplace(key, value); };
  DataPorts::AddThemeAbilityValue = [](int32_t value) { abilities.push_back(value); };
  DataPorts::RefreshHelpButton = [](bool isShown) { followed += isShown ? "help " : "no help "; };

  Settings before = now;
  // Without any rows the settings keep their own values. The theme bonus is the exception: it gets
  // a list of its own instead of "[1]".
  openConfig("[]");
  OpenAssetContents();
  before.themeBonus = "[0,0,0,1,2,3,4,5,6,7,8,9,10]";
  EXPECT_EQ(now, before);
  EXPECT_EQ(bonuses.size(), 12u);
  EXPECT_EQ(followed, "help ");

  // There is no row for rhythmPoint, which has to stay 8. Code 33 has a whole number for a float
  // setting, and 6 is accepted.
  openConfig(R"([{"code":10101,"integerValue":9},{"code":10103,"integerValue":4},{"code":42,"floatValue":12.5},
                 {"code":3,"integerValue":70000},{"code":40,"integerValue":7},{"code":33,"integerValue":6},
                 {"code":15001,"floatValue":0.5},{"code":4001,"booleanValue":false},{"code":38,"stringValue":"[2]"},
                 {"code":15930,"integerValue":99},{"code":15801,"integerValue":11}])");
  OpenAssetContents();
  EXPECT_EQ(now, (Settings{9, 4, 8, 70000, 7, 6, 12.5, 0.5, false, "[2]"}));
  EXPECT_EQ(bonuses.size(), 30u);
  // Code 15930 lands at key 29, so key 0 belongs to 15901.
  EXPECT_EQ(bonuses[29], 99);
  // Nothing clears this list between the two openings, so zeros of the first stand before the 11
  // of code 15801.
  EXPECT_EQ(abilities, (std::vector<int32_t>{0, 0, 0, 11, 0, 0}));
  // The button is told at both openings, each time with the value just read.
  EXPECT_EQ(followed, "help no help ");
  CloseAssetStorages();
}
