#include "device/kits/stand_ins.h"

#include "tests/support/test.h"

TEST(StandIns, valuesFromSettingsAndTests) {
  App::Options options;
  options.settings = {
      {"standin.push",  "token:abc"},
      {"standin.video", "never"    }
  };
  Headless game(options);
  StandIns::Clear();
  EXPECT_EQ(StandIns::Argument("push", "token"), "abc");
  EXPECT_TRUE(StandIns::Is("network", "wifi"));
  StandIns::Set("network", "none");
  EXPECT_TRUE(StandIns::Is("network", "none"));
  StandIns::Set("video", "loadFrames:7");
  EXPECT_EQ(StandIns::Number("video", "loadFrames", 2), 7);
  for (auto [name, value] : {
           std::pair("network", "slow"), {"radio", "on"       },
             {"video", "showError"}
  })
    EXPECT_THROW(StandIns::Set(name, value), std::invalid_argument) << name;
  StandIns::Set("permission", "READ_MEDIA_IMAGES:never");
  StandIns::Set("link", "https://x.test/?a=1");
  StandIns::Set("launchNotification", "42");
  StandIns::Clear();
  EXPECT_THROW(StandIns::Check(), std::invalid_argument);  // of the video, from the settings
}
