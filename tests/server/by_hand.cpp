#include "tests/server/caller.h"
#include "tests/support/test.h"

// What is asked without a client: the manifest, and orders by hand.
namespace {

struct StandinByHand : testing::Test {
  Caller caller;
  std::string ask(std::string method, const std::string& path, const std::string& body = "") {
    auto answer = WebRequest::send({.method = std::move(method), .url = caller.server.address() + path, .body = body});
    caller.game.step();
    return fmt::format("{} {}", answer->status(), answer->body());
  }
};

}  // namespace

TEST_F(StandinByHand, manifestOfEveryAddress) {
  auto manifest = ask("GET", "/m/1.0.0.txt?t=17");
  EXPECT_EQ(
      manifest,
      R"(200 {"ActiveVersion_Android":"1.0.0","ServerUrl":"http://127.0.0.1:8080/api","TermsVersion":"1",)"
      R"("MusicRankServerUrl":"http://127.0.0.1:8080/ranking/","Cryption":"1","OfferwallSuffix":"",)"
      R"("MaintenanceUrl":"","ProbabilityUrl":"http://127.0.0.1:8080/pages/odds","DateOfBirth":"1","TesterIp":[],)"
      R"("TitleBackgroundUrl":"http://127.0.0.1:8080/content/title/{0}.png?v=1","TitleBackgroundCount":"3",)"
      R"("TitleBackgroundVideoUrl":"http://127.0.0.1:8080/content/title/movie.webm?v=1","QuarvAccountDev":"0"})");
  for (auto path : {"/m/qa/1.0.0.txt", "/m/j_1.0.0.txt", "/m/dev_beta/j_1.2.34.txt", "/m/real/manifest/1.0.0.txt"})
    EXPECT_EQ(ask("GET", path), manifest) << path;
  for (auto path : {"/m/", "/m/1.0.0", "/m/a/b/1.0.0.txt", "/m/qa/manifest/x.txt"})
    EXPECT_EQ(ask("GET", path), "404 ") << path;
}

TEST_F(StandinByHand, commaManifestAndPlainReplies) {
  EXPECT_EQ(ask("POST", "/control/settings",
                R"({"commaManifest":true,"plainReplies":true,"manifest":{"TesterIp":["1.2.3.4","5.6.7.8"]}})"),
            "200 ");
  EXPECT_EQ(
      ask("GET", "/m/1.0.0.txt"),
      R"(200 http://127.0.0.1:8080/api,1,http://127.0.0.1:8080/ranking/,0,,,["1.2.3.4"|"5.6.7.8"],http://127.0.0.1:8080/pages/odds,["1.0.0"],1,)"
      R"(http://127.0.0.1:8080/content/title/{0}.png?v=1,3,http://127.0.0.1:8080/content/title/movie.webm?v=1,0)");
  auto answer = caller.send("Platform.getClientIP", {}, {.ignoresAsset = true});
  caller.game.step();
  EXPECT_EQ(answer->body(), R"({"code":1000,"result":"127.0.0.1","invoke":[]})");

  EXPECT_EQ(ask("POST", "/control/settings", R"({"maintenance":true})"), "200 ");  // the rest stays
  EXPECT_NE(ask("GET", "/m/1.0.0.txt").find("http://127.0.0.1:8080/maintenance"), std::string::npos);
  EXPECT_EQ(ask("GET", "/maintenance").substr(0, 3), "200");
}

TEST_F(StandinByHand, faultsPushesPlayersAndLog) {
  caller.signIn("Ari");
  auto me = std::to_string(caller.id);
  EXPECT_EQ(ask("POST", "/control/faults", R"({"match":"Mission.getMissionList","kind":"code -1004"})"), "200 ");
  EXPECT_EQ(caller.ask("Mission.getMissionList"), "-1004 null");
  EXPECT_EQ(ask("POST", "/control/push", R"({"player":)" + me + R"(,"method":"diamondStatus","params":[1,2]})"),
            "200 ");
  EXPECT_EQ(caller.call("Mission.getMissionList", {caller.id, caller.token}).text(),
            R"({"code":1000,"result":[],"invoke":[{"method":"diamondStatus","params":[1,2]}]})");
  EXPECT_EQ(caller.call("Mission.getMissionList", {caller.id, caller.token})["invoke"].text(), "[]");
  EXPECT_EQ(ask("POST", "/control/player", R"({"player":)" + me + R"(,"user":{"freeDiamond":500}})"), "200 ");
  EXPECT_EQ(caller.signInAgain()["result"]["user"]["freeDiamond"].text(), "500");

  EXPECT_EQ(ask("POST", "/control/faults", R"({"match":"/","kind":"lose"})"), "400 no fault: \"lose\"\n");
  EXPECT_EQ(ask("POST", "/control/push", R"({"player":5})"), "404 no such player\n");
  EXPECT_EQ(ask("GET", "/control/log").substr(0, 90),
            R"(200 [{"order":1,"class":"Account","method":"createAuthentication","overlap":false,"resent")");
}
