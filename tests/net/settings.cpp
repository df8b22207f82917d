/*
 * Checks the settings that are known before any request is sent: the key vault, the app's version
 * and the chosen server. Each case that depends on the device runs in its own Headless game, whose
 * settings give the language or version, and ports supply what the platform would answer. Vault,
 * version and server choice are reached through statics, so tests put back what they change, such
 * as the resource folder or a redirect.
 */
#include "net/client.h"
#include "net/key_vault.h"
#include "net/server_set.h"
#include "net/version.h"
#include "tests/net/kept_ports.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

// Without its file the vault gives no instance and ETCInfo throws, but VersionControl still works,
// on built-in version 1 and English.
TEST(KeyVault, missing) {
  Headless game;
  auto shipped = std::exchange(Resources::folder, "/nowhere");
  EXPECT_FALSE(KeyVault::Instance());
  EXPECT_THROW(KeyVault::ETCInfo(), std::exception);
  ASSERT_FALSE(game.errors().empty());
  EXPECT_NE(game.errors()[0].find("KeyVault is not found."), std::string::npos);
  EXPECT_EQ(VersionControl::Config().versionBuiltIn, 1);
  EXPECT_EQ(VersionControl::BuildLanguage(), Language::enUS);
  // The folder is static, and later tests read the shipped files from it.
  Resources::folder = shipped;
}

// The address is the base, the server's folder unless the server is the real one, the file name,
// and the time as a query. TESMER puts j_ before the version. ETC uses qa/manifest for both kinds
// of server.
TEST(KeyVault, manifestAddress) {
  struct Case {
    KeyVault::NetworkControlData::ManifestType type;
    bool isRealServer;
    const char* address;
  } cases[] = {
      {KeyVault::NetworkControlData::OLVANE, true,  "http://m/1.2.3.txt?t=5"            },
      {KeyVault::NetworkControlData::OLVANE, false, "http://m/qa/1.2.3.txt?t=5"         },
      {KeyVault::NetworkControlData::TESMER, true,  "http://m/j_1.2.3.txt?t=5"          },
      {KeyVault::NetworkControlData::TESMER, false, "http://m/qa/j_1.2.3.txt?t=5"       },
      {KeyVault::NetworkControlData::ETC,    true,  "http://m/qa/manifest/1.2.3.txt?t=5"},
      {KeyVault::NetworkControlData::ETC,    false, "http://m/qa/manifest/1.2.3.txt?t=5"},
  };
  for (auto& c : cases) {
    KeyVault::NetworkControlData data{"http://m/", c.type};
    EXPECT_EQ(data.GetManifestURL(c.isRealServer, "qa", "1.2.3", 5), c.address);
  }
}

// The placeholders go by number, not by place: in tosURL {1} is the project name in lower case and
// {0} the language, so "{1}/{0}" gives "vimbrel/ko". In registerURL {0} is empty for server 7 and
// "stage." for server 2.
TEST(KeyVault, pagesInTheDevicesLanguage) {
  KeyVault::ETCData data;
  data.shortProjectName = "Vimbrel";
  data.tosURL = "{1}/{0}";
  data.registerURL = "https://{0}id/{1}";
  struct Case {
    const char* language;
    const char* code;
    const char* codeWithAll;
  } cases[] = {
      {"ko",    "ko", "ko"   },
      {"id",    "id", "id"   },
      {"pt",    "pt", "pt"   },
      {"es",    "es", "es"   },
      {"th",    "th", "th"   },
      {"en",    "en", "en"   },
      {"fr",    "en", "en"   },
      {"ar",    "en", "ar"   },
      {"zh-TW", "en", "zh-TW"},
      {"zh",    "en", "zh"   },
      {"ja",    "en", "ja"   },
      {"tr",    "en", "tr"   },
  };
  for (auto& c : cases) {
    Headless game({.home = {}, .settings = {{"app.language", c.language}}});
    // data outlives the round and the last one left these on. Off, Arabic, Turkish, Chinese and
    // Japanese fall back to en; on, they keep their own code, and zh-TW keeps its region. French
    // gets en either way.
    data.isArabicLanguage = data.isTurkishLanguage = data.isChineseLanguage = data.isJapaneseLanguage = false;
    EXPECT_EQ(data.GetTosUrl(), std::string("vimbrel/") + c.code);
    EXPECT_EQ(data.GetRegisterUrl(7), std::string("https://id/") + c.code);
    EXPECT_EQ(data.GetRegisterUrl(2), std::string("https://stage.id/") + c.code);
    data.isArabicLanguage = data.isTurkishLanguage = data.isChineseLanguage = data.isJapaneseLanguage = true;
    EXPECT_EQ(data.GetLocalCode(), c.codeWithAll);
  }
}

TEST(KeyVault, theShippedOne) {
  Headless game;
  ASSERT_TRUE(KeyVault::Instance());
  EXPECT_EQ(KeyVault::AdsInfo().GetADUnitID(ADType::CardRefresh), "card-refresh");
  EXPECT_EQ(KeyVault::AdsInfo().GetADUnitID(ADType::Offerwall), "");
  auto& servers = KeyVault::ServerSettingInfo();
  EXPECT_EQ(servers.serverList.size(), 8);
  EXPECT_TRUE(servers.IsRealServer(servers.GetRealServerCode()));
  EXPECT_EQ(servers.GetServerCode(2) + servers.GetName(2), "qaQa");
  // An unknown server gives empty texts and counts as not real, and no error is logged.
  EXPECT_EQ(servers.GetServerCode(99) + servers.GetName(99), "");
  EXPECT_FALSE(servers.IsRealServer(99));
  EXPECT_TRUE(game.errors().empty());
}

// Parts are compared as numbers from the left: 1.9.9 is less than 1.10.0 because 9 < 10, though as
// text it would sort after it. A part that is left out doesn't make 2.0.0 less than 2. Empty or
// non-numeric parts throw.
TEST(Version, comparedAsNumbers) {
  struct Case {
    const char* app;
    const char* cutline;
    bool isLess;
  } cases[] = {
      {"1.9.9",   "1.10.0",  true },
      {"1.10.0",  "1.10.0",  false},
      {"1.99.99", "2",       true },
      {"2.0.0",   "2",       false},
      {"1.2.3",   "1.2.4.9", true },
      {"1.2.3",   "0.9.9",   false},
  };
  for (auto& c : cases) {
    Headless game({.home = {}, .settings = {{"app.version", c.app}}});
    EXPECT_EQ(VersionControl::IsLessVersion(c.cutline), c.isLess) << c.app << " " << c.cutline;
  }
  for (auto* faulty : {"", "1..2", "1.x", "new"}) EXPECT_THROW(VersionControl::IsLessVersion(faulty), std::exception);
}

TEST(Version, textsAndServers) {
  Headless game({.home = {}, .settings = {{"app.version", "1.2.3"}}});
  KeptPorts ports;
  ports.port(NetPorts::BundleVersionCode) = [] { return 678; };
  VersionControl::Open();
  EXPECT_EQ(VersionControl::LastVersionCode(), 678);
  EXPECT_EQ(VersionControl::VersionStringDistribution(), "1.2.3");
  // 678 comes from the port above, 8 is the server number and Real its display name.
  EXPECT_EQ(VersionControl::VersionStringDevelopment(), "thevimbrel-1.2.3.1.678.1.8.Real-tk-none");
  EXPECT_EQ(VersionControl::ServerNumber(), 8);

  VersionControl::RedirectServer(2);
  EXPECT_EQ(VersionControl::ServerCode() + VersionControl::DisplayServerCode(), "qaQa");
  // A redirect sets the server and the name on display, and each is cleared by its own call. After
  // this one the code is real again while the display still says Qa.
  VersionControl::ClearRedirectServerDatas();
  EXPECT_EQ(VersionControl::ServerCode() + VersionControl::DisplayServerCode(), "realQa");
  VersionControl::ClearDisplayRedirectServerDatas();
  EXPECT_EQ(VersionControl::DisplayServerCode(), "Real");
}

TEST(Version, dateOfBirthOfEachPlayer) {
  Headless game;
  KeptPorts ports;
  int64_t player = 12;
  ports.port(NetPorts::UserObjectID) = [&] { return player; };
  // Version 0 asks for nothing, so it passes with nothing stored. Version 3 has to be set, and
  // that is remembered per player: 13 doesn't inherit it from 12, and 12 still has it later. The
  // check is repeated after each change of player.
  VersionControl::CheckDateOfBirth(0);
  EXPECT_TRUE(VersionControl::IsDateOfBirth());
  VersionControl::CheckDateOfBirth(3);
  EXPECT_FALSE(VersionControl::IsDateOfBirth());
  VersionControl::SetDateOfBirth(3);
  EXPECT_TRUE(VersionControl::IsDateOfBirth());
  player = 13;
  VersionControl::CheckDateOfBirth(3);
  EXPECT_FALSE(VersionControl::IsDateOfBirth());
  player = 12;
  VersionControl::CheckDateOfBirth(3);
  EXPECT_TRUE(VersionControl::IsDateOfBirth());
}

TEST(ServerSet, keptOverARestart) {
  // Both games share this folder. The first ends with its block, so the second can know the choice
  // only from what was stored.
  Folder home;
  int chosen = 0;
  auto choose = [&](Headless& game, int32_t server, ServerSetManager::CheckInfo checks) {
    game.step();
    ServerSetManager::Init(server, "http://api", "http://ranking", checks, [&] { ++chosen; });
  };
  {
    Headless game({.home = home.path});
    EXPECT_EQ(ServerSetManager::serverValue(), -1);
    choose(game, 99, {});
    EXPECT_EQ(ServerSetManager::serverValue(), -1);
    choose(game, 2, {.useRankingUrl = true, .ignoreMaintenance = true});
  }
  Headless game({.home = home.path});
  EXPECT_EQ(ServerSetManager::serverValue(), 2);
  EXPECT_EQ(ServerSetManager::serverName(), "Qa");
  EXPECT_EQ(ServerSetManager::serverCustomApiURL(), "http://api");
  EXPECT_EQ(ServerSetManager::serverCustomMusicRankingURL(), "http://ranking");
  EXPECT_TRUE(ServerSetManager::IgnoreServerMaintenance());
  choose(game, 7, {});
  // The ranking address was passed again, but without useRankingUrl it isn't taken over.
  EXPECT_EQ(ServerSetManager::serverCustomMusicRankingURL(), "");
  EXPECT_FALSE(ServerSetManager::IgnoreServerMaintenance());
  // Three choices were made, but server 99 is unknown and was turned down without calling back.
  EXPECT_EQ(chosen, 2);
}
