#pragma once
#include "net/aes.h"
#include "net/enums.h"
#include "server/standin.h"
#include "tests/support/folder.h"

struct CallKind {
  bool ignoresAsset = false;
  std::string vector{};                          // another for each call unless given
  std::string apiVersion = "8", assetVersion{};  // the latter is the caller's unless given
};

// Sends what a client would, without one.
//   Caller caller;
//   caller.call("Platform.getTimestamp");
//   caller.call("Store.buyCardPack", {caller.id, caller.token, 7}, {.ignoresAsset = true})["code"];
class Caller {
 public:
  Headless game;
  standin::Server server;
  int64_t id = 0;  // after signIn()
  std::string token, userID, password;
  std::string assetVersion = "0";

  explicit Caller(const standin::Options& options = {}) : server(options) {}

  std::shared_ptr<WebRequest> send(std::string_view command, Json::Array params = {}, CallKind kind = {}) {
    auto dot = command.find('.');
    Json envelope = Json::Object{
        {"class", command.substr(0, dot)},
        {"method", command.substr(dot + 1)},
        {"params", std::move(params)}
    };
    lastVector = kind.vector.empty() ? nextVector() : kind.vector;
    AesTransform encrypt(AesTransform::CBC, key, true);
    return WebRequest::send({
        .method = "POST",
        .url = server.address() + "/api",
        .headers = {{"X-Vimbrel-AES-IV", lastVector},
                    {"X-Vimbrel-API-Version", kind.apiVersion},
                    {"X-Vimbrel-Asset-Version", kind.assetVersion.empty() ? assetVersion : kind.assetVersion},
                    {"X-Vimbrel-Asset-Ignore", kind.ignoresAsset ? "true" : "false"}},
        .body = ToBase64(encrypt(envelope.text(), lastVector))
    });
  }
  Json read(const WebRequest& answer) const {
    AesTransform decrypt(AesTransform::CBC, key, false);
    return Json::parse(decrypt(FromBase64(answer.body()), lastVector));
  }
  Json call(std::string_view command, Json::Array params = {}, const CallKind& kind = {}) {
    auto answer = send(command, std::move(params), kind);
    game.step();
    return read(*answer);
  }
  // The code, then the result: "1000 [1,2]"
  std::string outcome(std::string_view command, Json::Array params = {}, const CallKind& kind = {}) {
    const auto reply = call(command, std::move(params), kind);
    return reply["code"].text() + " " + reply["result"].text();
  }
  std::string ask(std::string_view command, const Json::Array& arguments = {},
                  const CallKind& kind = {}) {  // signed in
    Json::Array params{id, token};
    params.insert(params.end(), arguments.begin(), arguments.end());
    return outcome(command, params, kind);
  }

  void signIn(std::string_view nickname, Language language = Language::enUS) {
    auto guest = call("Account.createAuthentication")["result"];
    userID = *guest["userID"].as<std::string>();
    password = *guest["localPassword"].as<std::string>();
    id = *guest["userObjectID"].as<int64_t>();
    call("Account.createAccount", {0, userID, password, nickname, int64_t(language), 2});
    signInAgain();
  }
  Json signInAgain() { return enter("Account.login", {0, userID, password, 2, "1.0.0", false}); }
  Json enter(std::string_view command, Json::Array params) {  // and goes on with the token that comes
    auto reply = call(command, std::move(params));
    if (auto pushes = reply["invoke"].as<Json::Array>(); pushes && !pushes->empty())
      token = *pushes->at(0)["params"].as<Json::Array>()->at(0).as<std::string>();
    return reply;
  }

  std::string lastVector;

 private:
  static std::string nextVector() {
    static int calls = 0;
    auto number = fmt::format("{:016}", ++calls);
    for (auto& digit : number) digit = char('A' + digit - '0');
    return number;
  }
  const std::string key = "standin-server-key-0123456789abc";
};
