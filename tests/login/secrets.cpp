// Whatever happens to an account, its secrets appear in no log, in no readable file and on no screen.
#include <fstream>

#include "login/account_link.h"
#include "tests/login/account_game.h"

using namespace LoginControl;
using enum AuthProvider;
using enum SNSPlatformType;

namespace {

// The listener captures this, so it must be removed before the object goes; the destructor does
// that.
struct AllLines {  // of game and server, which run in one process here
  std::string text;
  AllLines() { engine::Log::written.add(listener_); }
  ~AllLines() { engine::Log::written.remove(listener_); }

 private:
  engine::Delegate<void(engine::LogLevel, const std::string&, const std::string&)> listener_ =
      [this](engine::LogLevel, const std::string& line, const std::string& place) { text += line + place + "\n"; };
};

}  // namespace

TEST(Secrets, stayOutOfSight) {
  AccountGame game;
  AllLines log;
  // Starts with what the test types or passes in; note adds the tokens that the server hands out.
  std::set<std::string> secrets{"typed password", "next password", "google-identity", "google-identity-expired"};
  // Tokens change from request to request, so they are collected after each one. Empty ones are
  // left out because an empty string is found in every text and would fail the search below.
  auto note = [&] {
    for (auto& secret : {LoginAccessToken(), Client::accessToken, Client::accessTokenNext})
      if (!secret.empty()) secrets.insert(secret);
  };
  using Done = std::function<void(int32_t)>;
  auto ask = [&](int32_t expected, const std::function<void(Done)>& request) {
    EXPECT_EQ(game.answerOf(request), expected);
    note();
  };
  // Fits a callback that takes only the result to requests that pass a second argument.
  auto told = [](Done done) { return [done](int32_t result, auto&&) { done(result); }; };

  ASSERT_EQ(game.create("Ari"), 1000);
  note();
  game.server.fault("Account.login", "code -3002");
  ask(-3002, [&](Done done) { LoginAuto(told(done)); });
  ask(1000, [&](Done done) { LoginAuto(told(done)); });
  // The server ends the player's tokens, so the renewal has to bring new ones, which note then
  // collects.
  game.server.run([](auto& world) { world.players.find(UserControl::ObjectID())->endTokens(); });
  ask(1000, [](Done done) { UpdateAccessToken(done); });
  ask(-3008, [&](Done done) { ChangeAuth(MEMBERSHIP, NONE, "no address", "typed password", told(done)); });
  ask(1000, [&](Done done) { ChangeAuth(MEMBERSHIP, NONE, "ari@example.com", "typed password", told(done)); });
  ask(-3002, [&](Done done) { ChangePassword("next password", "next password", done); });
  ask(1000, [&](Done done) { ChangePassword("typed password", "next password", done); });
  ask(-3103, [&](Done done) { ConnectSNS(GOOGLE, "ari", "google-identity-expired", done); });
  ask(1000, [&](Done done) { ConnectSNS(GOOGLE, "ari", "google-identity", done); });
  ask(1000, [&](Done done) { DisconnectSNS([done](bool isOk) { done(isOk ? 1000 : -1); }); });
  // The four given secrets and at least four different tokens; with fewer, the search would prove
  // little.
  ASSERT_GE(secrets.size(), 8u);

  // Writes out what is still in memory, so that the files searched below are up to date.
  engine::preferences().save();
  std::string files;
  for (auto& file : std::filesystem::recursive_directory_iterator(Paths::persistent())) {
    if (!file.is_regular_file()) continue;
    std::ifstream in(file.path(), std::ios::binary);
    files.append(std::istreambuf_iterator(in), {});
  }
  for (auto& secret : secrets) {
    EXPECT_EQ(log.text.find(secret), std::string::npos) << secret;
    EXPECT_EQ(files.find(secret), std::string::npos) << secret;
    EXPECT_EQ(game.dump().find(secret), std::string::npos) << secret;
  }
}
