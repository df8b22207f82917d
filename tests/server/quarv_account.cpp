#include "server/quarv_account.h"

#include "tests/server/caller.h"
#include "tests/support/test.h"

namespace {

struct QuarvCaller : Caller {
  std::string header = KeyVault::QuarvAccountAPIInfo().apiHeader;

  Json ask(std::string method, const std::string& path, const Json& body = nullptr) {
    auto answer = WebRequest::send({.method = std::move(method),
                                    .url = server.address() + path,
                                    .headers = {{"Authorization", header}},
                                    .body = body.isNull() ? "" : body.text()});
    game.step();
    return answer->status() == 200 ? Json::parse(answer->body()) : Json(answer->status());
  }
  Json post(const std::string& path, const Json& body) { return ask("POST", "/account" + path, body); }
  std::string code(const std::string& path, const Json& body) { return post(path, body)["code"].text(); }
  std::string userCode(const Json& token) {
    return ask("GET", "/account/v1/user?access_token=" + *token.as<std::string>())["code"].text();
  }
};

Json with(Json body, const Json::Object& more) {
  for (auto& [name, value] : more) body[name] = value;
  return body;
}

}  // namespace

TEST(StandinQuarv, signUpRefresh) {
  QuarvCaller caller;
  auto account = [](std::string_view id, std::string_view password) {
    return Json(Json::Object{
        {"id",         id        },
        {"pass",       password  },
        {"referrer",   "game"    },
        {"grant_type", "password"},
        {"region",     "EN"      }
    });
  };
  const auto ari = account("aristage", "melody12");
  EXPECT_EQ(caller.code("/v1/account", account("ari", "melody12")), "-101");
  EXPECT_EQ(caller.code("/v1/account", account("aristage", "melodyyy")), "-102");
  EXPECT_EQ(caller.code("/v1/account", Json::Object{}), "-300");
  EXPECT_EQ(caller.code("/v1/account", ari), "200");
  EXPECT_EQ(caller.code("/v1/account", account("AriStage", "melody12")), "-104");
  EXPECT_EQ(caller.code("/v1/account/state", account("somebody", "melody12")), "-119");
  EXPECT_EQ(caller.code("/v1/account/state", account("aristage", "melody13")), "-106");
  EXPECT_EQ(caller.post("/v1/account/state", ari)["data"]["step"], Json(0));
  EXPECT_EQ(caller.code("/v1/token", ari), "-113");

  auto info = [&](std::string_view email) {
    return with(ari, {
                         {"email",     email },
                         {"birthday",  "1900"},
                         {"gender",    0     },
                         {"isMailing", true  }
    });
  };
  EXPECT_EQ(caller.code("/v1/account/info", info("no address")), "-103");
  EXPECT_EQ(caller.code("/v1/account/info", info("stage2@example.com")), "-105");
  EXPECT_EQ(caller.code("/v1/account/info", info("Ari@example.com")), "200");
  EXPECT_EQ(caller.post("/v1/account/state", ari)["data"]["email"], Json("ari@example.com"));
  auto typed = [](std::string code) {
    return Json(Json::Object{
        {"email", "ari@example.com"},
        {"code",  std::move(code)  }
    });
  };
  const auto oldCode = caller.server.mailedCode();
  EXPECT_EQ(caller.code("/v1/account/verify/refresh", ari), "200");
  EXPECT_EQ(caller.code("/v1/account/verify", typed(oldCode)), "-109");
  caller.server.run([](auto& world) { world.settings.clockAheadMs += 600'000; });
  EXPECT_EQ(caller.code("/v1/account/verify", typed(caller.server.mailedCode())), "-121");
  EXPECT_EQ(caller.code("/v1/account/verify/refresh", ari), "200");
  EXPECT_EQ(caller.code("/v1/account/verify", typed(caller.server.mailedCode())), "200");
  EXPECT_EQ(caller.code("/v1/account/info", info("ari@example.com")), "-120");

  // A lost answer to a renewal harms nobody: the old token works until the new one was used.
  auto renew = [&](const Json& token) {
    return caller.post("/v1/token", Json::Object{
                                        {"grant_type",    "refresh_token"       },
                                        {"refresh_token", token["refresh_token"]}
    });
  };
  const auto first = caller.post("/v1/token", ari)["info"];
  const auto lost = renew(first)["info"], second = renew(first)["info"];
  EXPECT_EQ(renew(second)["code"], Json(200));
  EXPECT_EQ(renew(first)["code"], Json(-116));
  EXPECT_EQ(caller.userCode(second["access_token"]), "200");
  EXPECT_EQ(caller.userCode(second["refresh_token"]), "-116");

  const auto elsewhere = caller.post("/v1/token", ari)["info"];  // each device renews its own
  EXPECT_EQ(renew(elsewhere)["code"], Json(200));
  EXPECT_EQ(renew(second)["code"], Json(200));

  auto enterGame = [&](const Json& token) { return caller.outcome("Account.loginSNS", {3, token, 2, "1.0.0"}); };
  EXPECT_EQ(enterGame(second["access_token"]), "-5002 null");  // a good token of nobody who plays
  EXPECT_EQ(enterGame("aristage"), "-3118 null");
  caller.server.fault("/account", "expire");
  EXPECT_EQ(caller.userCode(second["access_token"]), "-114");
  EXPECT_EQ(enterGame(second["access_token"]), "-3119 null");
  caller.server.fault("/account/v1/token", "expire");
  EXPECT_EQ(renew(second)["code"], Json(-115));

  caller.header = "foreign";
  EXPECT_EQ(caller.code("/v1/token", ari), "-406");
}

TEST(StandinQuarv, forgotten) {
  QuarvCaller caller;
  EXPECT_EQ(caller.ask("GET", "/account/v1/find/id?email=nobody%40example.com&region=EN")["code"], Json(-117));
  EXPECT_EQ(caller.ask("GET", "/account/v1/find/id?email=stage2%40example.com&region=EN")["code"], Json(200));
  EXPECT_EQ(caller.server.mailedCode(), "stage2");
  EXPECT_EQ(caller.ask("GET", "/account/v1/find/pwd?email=stage2%40example.com&region=EN")["code"], Json(200));
  auto link = caller.server.mailedCode();
  ASSERT_TRUE(link.starts_with(standin::homeAddress)) << link;
  auto read = [&](const std::string& path) {
    auto answer = WebRequest::send({.url = caller.server.address() + path});
    caller.game.step();
    return answer->body();
  };
  EXPECT_NE(read("/mail").find(link), std::string::npos);
  auto shown = read(link.substr(std::string_view(standin::homeAddress).size()));
  auto at = shown.find("<b>") + 3;
  Json::Object account{
      {"grant_type", "password"},
      {"id", "stage2"},
      {"pass", shown.substr(at, shown.find('<', at) - at)}
  };
  EXPECT_EQ(caller.code("/v1/token", account), "200") << shown;
}
