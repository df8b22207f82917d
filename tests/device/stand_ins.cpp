#include "device/kits/stand_ins.h"

#include "tests/support/test.h"

TEST(StandIns, valuesFromSettingsAndTests) {
  App::Options options;
  options.settings = {
      {"standin.push", "token:abc"},
      {"home",         "any"      }
  };
  StandIns::Check(options.settings);
  Headless game(options);
  EXPECT_EQ(StandIns::Argument("push", "token"), "abc");
  EXPECT_TRUE(StandIns::Is("network", "wifi"));
  StandIns::Set("network", "none");
  EXPECT_TRUE(StandIns::Is("network", "none"));
  StandIns::Set("video", "loadFrames:7");
  EXPECT_EQ(StandIns::Number("video", "loadFrames", 2), 7);
  using Settings = std::map<std::string, std::string>;
  for (auto& wrong : {Settings{{"network", "slow"}}, Settings{{"radio", "on"}}, Settings{{"video", "showError"}}}) {
    auto& [name, value] = *wrong.begin();
    EXPECT_THROW(StandIns::Set(name, value), std::invalid_argument) << name;
    EXPECT_THROW(StandIns::Check(Settings{
                     {"standin." + name, value}
    }),
                 std::invalid_argument)
        << name;
  }
  StandIns::Set("permission", "READ_MEDIA_IMAGES:never");
  StandIns::Set("link", "https://x.test/?a=1");
  StandIns::Set("launchNotification", "42");
  StandIns::Clear();
  EXPECT_TRUE(StandIns::Is("network", "wifi"));
}
