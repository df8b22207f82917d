#include "app/offline_data.h"

#include "engine/engine.h"
#include "tests/support/test.h"

TEST(OfflineData, replies) {
  Headless game;
  struct Case {
    std::string_view className, methodName, expected;
  } cases[] = {
      {"Game",      "stageStart",     R"({"musicID":-1355169864})"       },
      {"Promotion", "getGMEvent",     R"({"gmEventList":[],"version":0})"},
      {"Promotion", "getGMEventInfo", "null"                             }, // what the server hears is no key
      {"Store",     "getMyStoreInfo", "null"                             },
  };
  for (auto& c : cases)
    EXPECT_EQ(OfflineModeData::GetResponseResult(c.className, c.methodName).text(), c.expected) << c.methodName;
  EXPECT_EQ(*OfflineModeData::GetResponseResult("Platform", "getTimestamp").as<int64_t>(), Time::unixMs());
  EXPECT_EQ(OfflineModeData::GetResponseResult("Attendance", "getAttendanceInfo").as<Json::Object>()->size(), 32u);

  for (auto [className, methodName] : {
           std::pair("Platform", "checkAssetBundle"),
           {"Account",       "login"      },
           {"CardInventory", "getCardList"},
           {"CardBook",      "getList"    },
           {"LeagueWeekly",  "getRank"    }
  })
    EXPECT_FALSE(OfflineModeData::GetResponseResult(className, methodName).isNull()) << methodName;
  EXPECT_TRUE(Json::parse(OfflineModeData::GetManifest()).find("ServerUrl"));
}
