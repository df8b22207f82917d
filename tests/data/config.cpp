/*
 * Checks how configuration values are looked up, converted and replaced by a default. Most tests
 * open a table of a single row with openRow, ask ConfigControl for its key, and count or compare
 * the log lines, since a fallback is meant to be noticed. The last test does the same for the
 * numbered values of CommonControl. The tables are shared by the whole program, so each test opens
 * or closes what it depends on.
 */
#include "data/config.h"

#include "data/common_control.h"
#include "data/open_storage.h"
#include "tests/support/log_lines.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

using enum GameConfig;

// Code 33 is that of TOAST_SHOW_TIME. The values are the inside of a JSON object, and opening
// again replaces the former row.
void openRow(std::string_view values) {
  auto json = fmt::format(R"([{{"code":33,{}}}])", values);
  OpenStorage<int32_t, GameConfigData>(json, [](const GameConfigData& row) { return row.code32; });
}

}  // namespace

// The type of the default decides which columns are read and in which order. With both numbers in
// the row, 5 and 7.5, whole types take 5 and the floating ones 7.5. A float too large for 32 or 64
// bits stops at the limit, while 16 bits wrap: 70000 - 65536 = 4464. As a colour, -16776961 is
// FF0000FF.
TEST(Config, valueOrDefault) {
  Headless game;
  using Any = std::variant<int32_t, int64_t, int16_t, float, double, bool, std::string, Color32>;
  constexpr std::string_view both = R"("integerValue":5,"floatValue":7.5)";
  constexpr std::string_view text = R"("stringValue":"red")";
  struct Case {
    std::string_view row;
    Any byDefault, expected;
  } cases[] = {
      {R"("floatValue":2.9)", 1, 2},
      {R"("floatValue":-2.9)", 1, -2},
      {R"("floatValue":1e30)", 1, INT32_MAX},
      {both, 1, 5},
      {text, 1, 1},
      {R"("floatValue":-1e30)", int64_t(1), INT64_MIN},
      {both, int64_t(1), int64_t(5)},
      {R"("integerValue":70000)", int16_t(1), int16_t(4464)},
      {R"("floatValue":70000.5)", int16_t(1), int16_t(4464)},
      {both, 1.f, 7.5f},
      {R"("integerValue":6)", 1.f, 6.f},
      {both, 1., 7.5},
      {R"("integerValue":2147483647)", 1., 2147483647.},
      {text, 1., 1.},
      {R"("booleanValue":false)", true, false},
      {R"("integerValue":0)", true, true},
      {text, std::string("x"), std::string("red")},
      {R"("stringValue":"")", std::string("x"), std::string("x")},
      {R"("integerValue":-16776961)", Color32(1, 2, 3, 4), Color32(255, 0, 0, 255)},
      {R"("stringValue":"FF0000FF")", Color32(1, 2, 3, 4), Color32(255, 0, 0, 255)},
      {text, Color32(1, 2, 3, 4), Color32(1, 2, 3, 4)},
  };
  for (auto& c : cases) {
    openRow(c.row);
    LogLines log;
    // Wrapped in the variant again, so the comparison also covers the type that came back.
    auto value = std::visit([](auto& d) { return Any(ConfigControl::GetSafe(d, TOAST_SHOW_TIME)); }, c.byDefault);
    EXPECT_EQ(value, c.expected) << &c - cases;
    // The comparison serves as a number: one line where the default was used, none otherwise. For
    // this to hold, no row may expect a found value equal to its default.
    EXPECT_EQ(log.lines.size(), c.expected == c.byDefault) << &c - cases;
  }
  // A literal as default gives a string. The row is still that of the last case.
  EXPECT_EQ(ConfigControl::GetSafe("x", TOAST_SHOW_TIME), "red");
}

TEST(Config, onlyTheOwnPart) {
  Headless game;
  openRow(R"("integerValue":5)");
  LogLines log;
  // Unlike GetSafe, this reads no other column: the 5 is a whole number, so a float gets its
  // default, and nothing is logged.
  EXPECT_EQ(ConfigControl::GetSafeValue(1.f, TOAST_SHOW_TIME), 1);
  EXPECT_EQ(ConfigControl::GetSafeValue(1, TOAST_SHOW_TIME), 5);
  EXPECT_TRUE(ConfigControl::IsIntegerHasValue(TOAST_SHOW_TIME));
  EXPECT_FALSE(ConfigControl::IsFloatHasValue(TOAST_SHOW_TIME));
  // There is no row for this key at all, which counts as having no value.
  EXPECT_FALSE(ConfigControl::IsFloatHasValue(LIFE_GAUGE));
  openRow(R"("floatValue":2.5)");
  EXPECT_EQ(ConfigControl::GetSafeValue(1, TOAST_SHOW_TIME), 1);
  EXPECT_TRUE(log.lines.empty());
}

TEST(Config, warnings) {
  Headless game;
  openRow(R"("booleanValue":true)");
  LogLines log;
  ConfigControl::GetSafe(1.5, COLLECT_EVENT_hARD);
  ConfigControl::GetSafe(7, TOAST_SHOW_TIME);
  // 5 has a name and is logged with it. 8 has none and appears as the number.
  ConfigControl::GetSafe(Color32(255, 0, 16, 1), GameConfig(5));
  ConfigControl::GetSafe(Color32(255, 0, 16, 1), GameConfig(8));
  Storage<int32_t, GameConfigData>::Close();
  EXPECT_EQ(ConfigControl::GetSafe(3.f, TOAST_SHOW_TIME), 3);
  // With the table closed GetSafe logs and gives the default, but this query throws and adds no
  // line.
  EXPECT_THROW(ConfigControl::IsFloatHasValue(TOAST_SHOW_TIME), InvalidOperation);
  EXPECT_EQ(log.lines, (std::vector<std::string>{
                           "GameConfigData = null\nkey : COLLECT_EVENT_hARD, defaultValue : 1.5",
                           "GameConfigData.integerValue.HasValue = false\nGameConfigData.floatValue.HasValue = false\n"
                           "key : TOAST_SHOW_TIME, defaultValue : 7",
                           "GameConfigData = null\nkey : MAX_EXPAND_CARD_INVENTORY, defaultValue : FF001001",
                           "GameConfigData = null\nkey : 8, defaultValue : FF001001",
                           "Storage<Int32, GameConfigData>.Find(33) FAILED: NOT OPENED",
                       }));
}

TEST(Config, shippedOnes) {
  Headless game;
  LogLines log;
  {
    // Three heading lines come before the rows. The quotes keep the comma of the list within one
    // cell.
    ResourceFiles files{
        {"Data/game_config_builtin",
         "Settings,,,,,\nname,code,text,whole,real,yes\n-,-,-,-,-,-\n"
         "toast,33,,,2.5,\nmarks,17002,\"[901,902]\",,,\nhelp,4001,,,,true\n"}
    };
    ConfigControl::Open();
  }
  // The files are gone by now, so the values come from the opened table.
  EXPECT_EQ(ConfigControl::GetSafe(0.f, TOAST_SHOW_TIME), 2.5);
  EXPECT_EQ(ConfigControl::GetSafe("", CARD_BOOK_BADGE_GO), "[901,902]");
  EXPECT_TRUE(ConfigControl::GetSafe(false, HELP_ENABLE));
  EXPECT_TRUE(log.lines.empty());

  ResourceFiles broken{
      {"Data/game_config_builtin", "-\n-\n-\n-,33,,many,,\n"}
  };
  ConfigControl::Open();
  // "many" is no whole number. The table is opened empty instead of keeping the former rows, and
  // the failure is logged.
  EXPECT_EQ((Storage<int32_t, GameConfigData>::Count()), 0);
  EXPECT_EQ(log.lines.size(), 2u);
}

TEST(Config, commonValues) {
  Storage<int16_t, CommonData>::Close();
  EXPECT_EQ(CommonControl::GetValue(CommonCodes::STARLEAGUE_PLAY_FREE_COUNT, 0), 0);
  OpenStorage<int16_t, CommonData>(R"([{"code":3,"isEnable":true,"sV02":"b","iV01":100,"iV05":500}])",
                                   [](const CommonData& row) { return row.code; });
  CommonControl::Open();
  Storage<int16_t, CommonData>::Close();  // its rows stay
  auto cost = CommonCodes::STARLEAGUE_PLAY_FEE_COST;
  // Places count from 0, so 4 is iV05 and place 1 of the strings is sV02. A column that is absent
  // gives 0, but place 5 is beyond the last and throws.
  EXPECT_EQ(CommonControl::GetValue(cost, 4), 500);
  EXPECT_EQ(CommonControl::GetValue(cost, 1), 0);
  EXPECT_EQ(CommonControl::GetString(cost, 1), "b");
  EXPECT_EQ(CommonControl::GetString(CommonCodes::STARLEAGUE_HEADPHONE_USE, 1), "");
  EXPECT_THROW(CommonControl::GetValue(cost, 5), std::out_of_range);
  CommonControl::Close();
  EXPECT_FALSE(CommonControl::Find(cost));
}
