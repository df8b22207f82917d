#pragma once
#include "app/texts/locale.h"
#include "login/login_control.h"
#include "tests/support/demo_tables.h"
#include "tests/support/started_game.h"
#include "wallet/user_control.h"

// The game at its first scene, with all tables, before anybody has signed in.
struct AccountGame : GameWithServer {
  DemoTables tables;

  AccountGame() : GameWithServer({.content = DemoTables::folder()}), tables(server) {}
  AccountGame(standin::Server& other, const std::filesystem::path& home) : GameWithServer(other, home), tables(other) {}
  ~AccountGame() { UserControl::Close(); }

  int32_t create(std::string nickname) {  // a guest
    return answerOf([&](auto done) {
      LoginControl::CreateAuthentication(AuthProvider::GUEST, SNSPlatformType::NONE, "", std::move(nickname),
                                         LocaleControl::LanguageCode(), done);
    });
  }
  int32_t signIn() {  // with what is stored
    return answerOf([](auto done) { LoginControl::LoginAuto([done](int32_t result, auto&&) { done(result); }); });
  }
  int32_t signIn(SNSPlatformType platform, SNSLoginResult result, bool isAutoLogin = false) {
    return answerOf([&](auto done) {
      LoginControl::LoginSNS(platform, result, isAutoLogin, [done](int32_t result, auto&&) { done(result); });
    });
  }

  static SNSLoginResult google(const std::string& account) {
    SNSLoginResult result(SNSLoginResult::LoginType::GOOGLE);
    result.googleResult = {.isSuccess = !account.empty(), .email = account, .idToken = account};
    return result;
  }
  int64_t requests(std::string_view command) {
    auto log = server.log();
    return std::ranges::count(log, command, &standin::Seen::what);
  }
};
