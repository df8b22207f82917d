/*
 * Checks how a manifest is read and how NetworkControl gets from Open to a final state with it.
 * The Manifest helper builds a text, either for ServerManifest::Read directly or for the StartUp
 * fixture, whose LoadText port delivers it. The start then goes through the server choice,
 * permissions, manifest, maintenance, app version and server time, and a test compares where it
 * stopped. Manifest values, endpoint and state are reached through statics, so tests clear the
 * manifest between cases where leftovers would matter, and the fixture closes NetworkControl at
 * the end.
 */
#include <fstream>

#include "net/error_router.h"
#include "net/manifest.h"
#include "net/network_control.h"
#include "net/server_set.h"
#include "net/time_control.h"
#include "net/version.h"
#include "tests/net/scripted_server.h"
#include "tests/support/test.h"

namespace {

// Gives a complete manifest as text, with the fields in changes replaced or added. A null takes
// the field out, so a missing field can be told from an empty one. Numbers and switches are
// strings here, as in "Cryption":"0".
std::string Manifest(const std::string& changes = "{}") {
  Json manifest = Json::parse(R"({"ActiveVersion_Android":"1.0.0","ServerUrl":"http://game.test/api",
      "TermsVersion":"1","MusicRankServerUrl":"http://ranking/","Cryption":"0","OfferwallSuffix":"_s",
      "MaintenanceUrl":"","ProbabilityUrl":"none","DateOfBirth":"1","TesterIp":[],"TitleBackgroundUrl":"bg{0}",
      "TitleBackgroundCount":"3","TitleBackgroundVideoUrl":"video","QuarvAccountDev":"1"})");
  Json changed = Json::parse(changes);
  for (auto& [key, value] : *changed.as<Json::Object>())
    if (value.isNull())
      std::erase_if(*manifest.as<Json::Object>(), [&](auto& field) { return field.first == key; });
    else
      manifest[key] = value;
  return manifest.text();
}

}  // namespace

// The app is fixed at 1.9.0. In the comma form the fields go by position and lists are split by |
// inside brackets; 1.9.0 without brackets is unreadable. A list with 1.9.0 in it passes, while one
// with just 1.9.1 advises an update. In JSON the active version is a lower bound: 1.0.0 passes and
// 1.10.0 doesn't. "none" counts as empty for both page addresses, but "nones" is kept as it is.
TEST(Manifest, whatIsReadFromIt) {
  Headless game({.home = {}, .settings = {{"app.version", "1.9.0"}}});
  struct Case {
    std::string text;
    const char* expected;  // endpoint, encrypted?, maintenance, odds, testers, date of birth, advice
  } cases[] = {
      {R"(game.test/api,1,http://ranking/,1,_s,,["1.1.1.1"|"2.2.2.2"],,["1.9.0"|"9.0.0"],4,bg,2,video,0)",
       "http://game.test/api 1 '' '' 2 4 ok"                                                                                                                            },
      {R"(game.test/api,1,http://ranking/,1,_s,maintenance,,odds page,["1.9.1"], 4)"
       "\r\n",                                                                                      "http://game.test/api 1 'maintenance' 'odds page' 0 4 update"},
      {"game.test/api,1,http://ranking/,1,_s,,,,1.9.0,4",                                                  "unreadable"                                                 },
      {"game.test/api,1",                                                                                  "unreadable"                                                 },
      {"",                                                                                                 "unreadable"                                                 },
      {"null",                                                                                             "unreadable"                                                 },

      {Manifest(),                                                                                         "http://game.test/api 0 '' '' 0 1 ok"                        },
      {Manifest(R"({"ServerUrl":"game.test/api","Cryption":"1"})"),                                        "http://game.test/api 1 '' '' 0 1 ok"                        },
      {Manifest(R"({"ServerUrl":"https://game.test/api","Cryption":"x"})"),                                "https://game.test/api 0 '' '' 0 1 ok"                       },
      {Manifest(R"({"MaintenanceUrl":"none","ProbabilityUrl":"nones"})"),                                  "http://game.test/api 0 '' 'nones' 0 1 ok"                   },
      {Manifest(R"({"MaintenanceUrl":"nones"})"),                                                          "http://game.test/api 0 'nones' '' 0 1 ok"                   },
      {Manifest(R"({"TesterIp":["1.1.1.1","2.2.2.2"],"DateOfBirth":"7"})"),                                "http://game.test/api 0 '' '' 2 7 ok"                        },
      {Manifest(R"({"ActiveVersion_Android":"1.10.0"})"),                                                  "http://game.test/api 0 '' '' 0 1 update"                    },
      {Manifest(R"({"ActiveVersion_Android":null,"OfferwallSuffix":null})"),                               "http://game.test/api 0 '' '' 0 1 ok"                        },
      {Manifest(R"({"ActiveVersion_Android":"new"})"),                                                     "unreadable"                                                 },
      {Manifest(R"({"ServerUrl":null})"),                                                                  "unreadable"                                                 },
      {Manifest(R"({"MaintenanceUrl":null})"),                                                             "unreadable"                                                 },
      {Manifest(R"({"ProbabilityUrl":null})"),                                                             "unreadable"                                                 },
      {Manifest(R"({"TesterIp":null})"),                                                                   "unreadable"                                                 },
      {Manifest(R"({"DateOfBirth":null})"),                                                                "unreadable"                                                 },
      {Manifest(R"({"DateOfBirth":"soon"})"),                                                              "unreadable"                                                 },

      {Manifest(),                                                                                         "http://game.test/api 0 '' '' 0 1 ok"                        },
      {"other.test/api,1",                                                                                 "http://game.test/api 0 '' '' 0 1 ok"                        }, // the one that was JSON stays in force
  };
  // The order of the rows matters. Short comma text is unreadable near the top, but once a JSON
  // manifest has been read the same kind of text leaves that one in force, so the comma rows come
  // before the first JSON row.
  for (auto& c : cases) {
    // Emptied for each row, so that the values printed below come from this Read and not from the
    // row before.
    ServerManifest::Current() = {};
    // Stays as it is when Read throws, because the assignment below is then never reached.
    std::string result = "unreadable";
    try {
      auto advice = ServerManifest::Read(c.text);
      auto& values = ServerManifest::Current();
      result = fmt::format("{} {:d} '{}' '{}' {} {} {}", Client::endpoint, Client::isDecrypted, values.maintenanceUrl,
                           values.probabilityUrl, values.testerIps.size(), values.versionOfDateOfBirth,
                           advice == ServerManifest::Advice::GoOn ? "ok" : "update");
    } catch (const std::exception&) {
    }
    EXPECT_EQ(result, c.expected) << c.text;
  }
}

// Acceptance belongs to a version of the terms. The first 5 is new and drops it, the second is
// known and keeps it, and 6 starts over. A version that isn't a number doesn't make Read throw,
// but drops the acceptance each time.
TEST(Manifest, newTermsAreAcceptedAnew) {
  Headless game;
  struct Case {
    const char* version;
    bool isStillAccepted;
  } cases[] = {
      {"5", false},
      {"5", true },
      {"6", false},
      {"6", true },
      {"?", false},
      {"?", false}
  };
  for (auto& c : cases) {
    // Accepted anew in each round, so a false below can come only from Read.
    ServerManifest::SetTermsAndPolicy(true);
    ServerManifest::Read(Manifest(fmt::format(R"({{"TermsVersion":"{}"}})", c.version)));
    EXPECT_EQ(NetworkControl::IsTermsAndPolicy(), c.isStillAccepted) << c.version;
  }
}

namespace {

// The whole start, with a manifest and a server that the test gives.
struct StartUp : testing::Test {
  ScriptedServer server;
  NetPorts::LoadedText manifest{true, Manifest()};
  std::string heard, manifestUrl;

  StartUp() {
    // Answers within the call, with whatever manifest holds at that moment. With text and error
    // both empty it never calls done, which plays a download that hangs.
    server.port(NetPorts::LoadText) = [this](const std::string& url,
                                             const std::function<void(NetPorts::LoadedText)>& done) {
      manifestUrl = url;
      if (!manifest.text.empty() || !manifest.error.empty()) done(manifest);
    };
    server.port(NetPorts::OpenNetworkNotConnectedPopup_OneBtn_Retry) = [this](const NetPorts::Answer&) {
      heard += "retry ";
    };
    server.port(NetPorts::Reset) = [this] { heard += "reset "; };
    server.port(NetPorts::Quit) = [this] { heard += "quit "; };
    // The good replies, found by command. A test that wants a refusal replaces them or puts an
    // entry into answers, which goes first.
    server.replies["Platform.getTimestamp"] = R"({"code":1000,"result":1700000000000})";
    server.replies["Platform.getClientIP"] = R"({"code":1000,"result":"1.1.1.1"})";
  }
  // The state is static, so a start left open would reach into the next test.
  ~StartUp() override { NetworkControl::Close(); }

  // Open only begins the start; the steps that wait for an answer need the game to run, here for
  // the given seconds of game time.
  void start(double seconds = 1) {
    NetworkControl::Open();
    server.settle(seconds);
  }
  // State, server state, then the two flags. The space before the flags is always written, so a
  // start that isn't done ends in a space, as in "0 0 ", and one that is checked but not done has
  // two, as in "7 0  checked".
  std::string outcome() const {
    return fmt::format("{} {} {}{}", int(NetworkControl::State()), int(NetworkControl::ServerState()),
                       NetworkControl::IsDone() ? "done" : "",
                       NetworkControl::IsMaintenanceChecked() ? " checked" : "");
  }
};

}  // namespace

TEST_F(StartUp, normal) {
  start();
  EXPECT_EQ(outcome(), "9 1 done checked");
  EXPECT_TRUE(NetworkControl::IsValid());
  // The query holds the time at which the manifest was asked for. start has let one second pass
  // since then, hence the 1000 ms taken off.
  EXPECT_EQ(manifestUrl, fmt::format("http://127.0.0.1:8080/m/{}.txt?t={}", App::version(), Time::unixMs() - 1000));
  // The client's own address isn't asked for, as there is no maintenance that a tester could pass.
  EXPECT_EQ(server.commands(), "Platform.getTimestamp");
  // The second argument comes first in the path: 101 and 7 become 7/101.
  EXPECT_EQ(NetworkControl::GetMusicRankingAddress(101, 7, true),
            fmt::format("http://ranking/7/101/latest_first.json?t={}", TimeControl::CurrentTimeMs()));
  NetworkControl::Close();
  EXPECT_EQ(outcome(), "0 0 ");
}

// Maintenance is judged before the app's version: an old app in maintenance stops at 7, and at 8
// only if it belongs to a tester. A tester is someone whose address, as the server reports it, is
// in TesterIp. Stops at 7 and 8 aren't done, while a refusal from the server ends at 5 and is
// done, with the code turned into the server state.
TEST_F(StartUp, otherwise) {
  struct Case {
    const char* what;
    const char* manifest;
    const char* clock;
    const char* outcome;
    int32_t code;
  } cases[] = {
      {"maintenance",                    R"({"MaintenanceUrl":"http://page"})",                                 "",                  "7 0  checked",     0    },
      {"maintenance, a tester",          R"({"MaintenanceUrl":"http://page","TesterIp":["1.1.1.1"]})",          "",                  "9 1 done checked",
       0                                                                                                                                                      },
      {"maintenance, another's address", R"({"MaintenanceUrl":"http://page","TesterIp":["1.1.1.2"]})",          "",
       "7 0  checked",                                                                                                                                   0    },
      {"old app",                        R"({"ActiveVersion_Android":"9.0.0"})",                                "",                  "8 0  checked",     0    },
      {"old app in maintenance",         R"({"ActiveVersion_Android":"9.0.0","MaintenanceUrl":"http://page"})", "",
       "7 0  checked",                                                                                                                                   0    },
      {"old app of a tester",
       R"({"ActiveVersion_Android":"9.0.0","MaintenanceUrl":"http://page","TesterIp":["1.1.1.1"]})",            "",                  "8 0  checked",
       0                                                                                                                                                      },
      {"the server's own maintenance",   "{}",                                                                  R"({"code":-1008})", "5 2 done checked", -1008},
      {"a newer app is wanted",          "{}",                                                                  R"({"code":-2003})", "5 4 done checked", -2003},
      {"any other refusal",              "{}",                                                                  R"({"code":-1})",    "5 5 done checked", -1   },
  };
  for (auto& c : cases) {
    manifest.text = Manifest(c.manifest);
    // An empty clock stands for the good timestamp. It is written back in each round, since
    // replies keeps the refusal of an earlier row.
    server.replies["Platform.getTimestamp"] = *c.clock ? c.clock : R"({"code":1000,"result":1700000000000})";
    start();
    EXPECT_EQ(outcome(), c.outcome) << c.what;
    if (c.code) EXPECT_EQ(NetworkControl::ServerStateErrCode(), c.code) << c.what;
    // The next start must not find the maintenance page or testers of this row.
    ServerManifest::Current() = {};
  }
  // None of these outcomes resets, quits or offers a retry by itself; the state is all that tells.
  EXPECT_EQ(heard, "");
}

TEST_F(StartUp, withoutAManifest) {
  // An error with no text still calls done, so the start ends at once instead of waiting. It
  // counts as done although it failed, and nothing was sent to the server.
  manifest = {false, "", "no connection"};
  start();
  EXPECT_EQ(outcome(), "4 6 done checked");
  EXPECT_EQ(NetworkControl::ServerStateErrHttpStatus(), "vc not found");
  EXPECT_EQ(server.commands(), "");
}

TEST_F(StartUp, withoutAnAnswer) {
  // The one scripted answer fails after 15 seconds. Another request would have found the good
  // timestamp, so 5 5 shows that the start didn't go on with a second try.
  server.answers = {
      {WebRequest::TimedOut, "", 15}
  };
  start(29);
  EXPECT_EQ(outcome(), "5 5 done checked");
  EXPECT_EQ(NetworkControl::ServerStateErrCode(), -32004);

  // Both texts are empty, so done is never called. Nothing is heard after 20 + 9 = 29 seconds, and
  // the retry popup is there after 31. If the wait were measured by the device's clock, the hour
  // added in between would have opened it too early.
  manifest = {true, ""};  // the manifest never comes; the device's clock doesn't matter
  start(20);
  server.game.setDate(Time::unixMs() + 3'600'000);
  server.settle(9);
  EXPECT_EQ(heard, "");
  server.settle(2);
  EXPECT_EQ(heard, "retry ");
}

// Permissions are logged by number, "?" is the popup that explains one, and the sdk decides which
// are needed. The ports refer to the local variables, so the test can change sdk between two
// starts.
TEST_F(StartUp, permissions) {
  using namespace NetPorts;
  std::map<AndroidPermission, PermissionAnswer> answers;
  std::string asked;
  int32_t sdk = 33;
  server.port(SDKInt) = [&] { return sdk; };
  server.port(IsPermissionGranted) = [&](AndroidPermission permission) {
    return answers[permission] == PermissionAnswer::Granted;
  };
  server.port(RequestPermission) = [&](AndroidPermission permission,
                                       const std::function<void(PermissionAnswer)>& done) {
    asked += std::to_string(int(permission));
    // Gives the scripted answer once and grants the permission from then on. That is why the first
    // run logs "3?" and no second 3: after the popup the permission is found granted.
    done(std::exchange(answers[permission], PermissionAnswer::Granted));
  };
  server.port(PermissionUpdatePopup) = [&](AndroidPermission, const Answer& done) {
    asked += "?";
    done(true);
  };
  Answer denied;
  server.port(OpenForemostPopup) = [&](const PopupTexts&, const Answer& answer) { denied = answer; };
  server.port(GotoAppSettings) = [&] { asked += " settings"; };

  answers[AndroidPermission::READ_MEDIA_IMAGES] = PermissionAnswer::AskAgain;
  answers[AndroidPermission::READ_PHONE_STATE] = PermissionAnswer::Granted;
  answers[AndroidPermission::READ_MEDIA_VIDEO] = PermissionAnswer::Granted;
  answers[AndroidPermission::READ_MEDIA_AUDIO] = PermissionAnswer::Granted;
  start();
  EXPECT_EQ(asked, "3?");
  EXPECT_EQ(outcome(), "9 1 done checked");

  // The older sdk wants a permission that has no entry in answers, and the entry made on first use
  // isn't Granted. The start stops at 4, not done, with the player's answer kept in denied.
  sdk = 32;
  asked = "";
  start();
  EXPECT_EQ(asked, "2");
  EXPECT_EQ(outcome(), "4 0 ");  // refused: the game waits for what the player says
  denied(false);
  // The settings open at once, but the reset follows with a delay: not yet after 0.4 seconds, done
  // after 0.6.
  server.settle(0.4);
  EXPECT_EQ(asked + heard, "2 settings");
  server.settle(0.2);
  EXPECT_EQ(heard, "reset ");
}

TEST_F(StartUp, aSecondStartForgetsTheFirst) {
  // Holds the callback of the latest download without answering it, so both starts stay at state 1
  // until the test calls one.
  std::function<void(NetPorts::LoadedText)> late;
  server.port(NetPorts::LoadText) = [&](const std::string&, const std::function<void(NetPorts::LoadedText)>& done) {
    late = done;
  };
  start();
  // Copied now, because the next start overwrites late.
  auto first = late;
  start();
  // The failure belongs to the start that was replaced. If it were still heard, the second start
  // would end as one without a manifest.
  first({false, "", "too late"});
  server.settle();
  EXPECT_EQ(outcome(), "1 0 ");
  late({true, Manifest()});
  server.settle();
  EXPECT_EQ(outcome(), "9 1 done checked");
}

TEST_F(StartUp, clockDrift) {
  int32_t scene = 3;
  bool isLogined = true;
  server.port(NetPorts::SceneId) = [&] { return scene; };
  server.port(NetPorts::IsLogined) = [&] { return isLogined; };
  server.port(NetPorts::AppSuspend) = [&] { heard += "suspend "; };
  server.port(NetPorts::AppResume) = [&] { heard += "resume "; };
  // Before a start there is no server time to compare with, so nothing is due.
  EXPECT_FALSE(NetworkControl::CheckTimeSync());
  start();
  // Moves the device's date from where it stands, so the steps add up: 9, then 11, and back to 0
  // after -11.
  auto drift = [&](double seconds) { server.game.setDate(Time::unixMs() + int64_t(seconds * 1000)); };

  drift(9);
  EXPECT_FALSE(NetworkControl::CheckTimeSync());
  drift(2);
  // At 11 seconds a sync is due, but these scenes hold it back, and so does being logged out
  // below. The calls still matter, because they note that one is owed.
  for (int32_t busy : {1, 10, 11, 14}) {
    scene = busy;
    EXPECT_FALSE(NetworkControl::CheckTimeSync());
  }
  scene = 3;
  isLogined = false;
  EXPECT_FALSE(NetworkControl::CheckTimeSync());
  isLogined = true;
  drift(-11);  // right again, but it is still owed
  // A refused sync remains owed, so the second round starts one again though the clock is right.
  // The game is resumed after the refusal too, or it would stay suspended. Once the timestamp has
  // come, nothing is owed any more.
  for (auto* reply : {R"({"code":-6004})", R"({"code":1000,"result":1700000000000})"}) {
    server.replies["Platform.getTimestamp"] = reply;
    EXPECT_TRUE(NetworkControl::CheckTimeSync()) << "also after a refusal";
    server.settle();
    EXPECT_EQ(std::exchange(heard, ""), "suspend resume ");
  }
  EXPECT_TRUE(TimeControl::IsSynced());
  EXPECT_FALSE(NetworkControl::CheckTimeSync());
}

TEST_F(StartUp, region) {
  start();
  EXPECT_EQ(NetworkControl::Region(), "EN");
  int calls = 0;
  server.replies["Platform.getRegion"] = R"({"code":-6004})";
  // The callback runs after a refusal as well, and the region keeps its value, so a caller that
  // waits for it isn't left hanging. That makes two calls in the end.
  NetworkControl::GetRegionInfo([&] { ++calls; });
  server.settle();
  EXPECT_EQ(NetworkControl::Region(), "EN");
  server.replies["Platform.getRegion"] = R"({"code":1000,"result":{"region":"KR","isStreaming":true}})";
  NetworkControl::GetRegionInfo([&] { ++calls; });
  server.settle();
  EXPECT_EQ(NetworkControl::Region(), "KR");
  EXPECT_TRUE(NetworkControl::CheckDownloadable());
  EXPECT_EQ(calls, 2);
}

// Works on a copy of the resources in a temporary folder, because the choice of server has to be
// switched on in build.json and the shipped file must stay as it is.
TEST_F(StartUp, chosenServer) {
  auto shipped = std::exchange(Resources::folder, std::filesystem::temp_directory_path() / "chosen_server");
  std::filesystem::create_directories(Resources::folder / "Data");
  for (auto* file : {"KeyVaultData.json", "keys.json"})
    std::filesystem::copy_file(shipped / "Data" / file, Resources::folder / "Data" / file,
                               std::filesystem::copy_options::overwrite_existing);
  // The stream is a temporary and closes at the end of this statement, so the file is complete
  // when Open reads it.
  std::ofstream(Resources::folder / "Data/build.json") << R"({"useSelectableServer":true,"serverType":7})";
  VersionControl::Open();
  std::function<void(NetPorts::ChosenServer)> choose;
  server.port(NetPorts::OpenSeverPopup) = [&](const std::function<void(NetPorts::ChosenServer)>& chosen) {
    choose = chosen;
  };

  // The popup is open and its callback kept, so the start waits at 1 and no manifest has been
  // asked for.
  start();
  EXPECT_EQ(outcome(), "1 0 ");
  // Set before the choice, since the port hands the text over as soon as it is asked.
  manifest.text = Manifest(R"({"ServerUrl":"http://game.com/api"})");
  choose({2, "", "", false, true});
  server.settle();
  EXPECT_EQ(outcome(), "9 1 done checked");
  EXPECT_NE(manifestUrl.find("/m/qa/"), std::string::npos);
  // The port goes between host and path. Below, an address that ends in a slash loses the slash
  // and gets the port.
  EXPECT_EQ(Client::endpoint, "http://game.com:8001/api");

  manifest.text = Manifest(R"({"ServerUrl":"http://game.com/"})");
  // No choice is made this time. The endpoint follows the new manifest all the same, so the
  // earlier choice still holds and the start didn't wait.
  start();
  EXPECT_EQ(Client::endpoint, "http://game.com:8001");
  server.game.step();
  // An address of the player's own goes before the one in the manifest and is used as given, with
  // no port added.
  ServerSetManager::Init(2, "http://mine", "", {}, nullptr);
  start();
  EXPECT_EQ(Client::endpoint, "http://mine");
  // The copy is removed while the folder still points to it. After that the shipped folder is put
  // back and read again, so later tests don't start with a selectable server.
  std::filesystem::remove_all(Resources::folder);
  Resources::folder = shipped;
  VersionControl::Open();
}
