// What a player waits for after the sign-in: the requests that come before the lobby, one after the other.
#include "app/texts/locale.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "login/login_control.h"
#include "net/network_control.h"
#include "tests/support/demo_tables.h"
#include "wallet/user_control.h"

namespace {

struct SignIn {
  size_t requests = 0;
  int frames = 0;
  double seconds = 0;
};

// Needs an account that already exists, as LoginAuto signs in without being given one.
SignIn FromReplyToLobby(Headless& game, standin::Server& server) {
  bool isEnded = false;
  LoginControl::LoginAuto([&](auto&&...) { isEnded = true; });
  // Counting starts once the user is open, so the sign-in itself stays out of the requests, frames
  // and time.
  game.runUntil(&UserControl::IsOpened);
  // For now this holds the length of the server's log; below it turns into the difference, so 12
  // entries here and 20 at the end give 8.
  SignIn result{.requests = server.log().size()};
  auto start = std::chrono::steady_clock::now();
  // The comma operator counts a frame at each check of the condition, then hands back isEnded as
  // the answer.
  game.runUntil([&] { return ++result.frames, isEnded; });
  result.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  result.requests = server.log().size() - result.requests;
  // Without this IsOpened would still be true in the next round, and its clock would start before
  // the new sign-in.
  UserControl::Close();
  return result;
}

Bench bench{"login", [] {
              standin::Server server({.content = DemoTables::folder()});
              Headless game;
              mapAddress(standin::homeAddress, server.address());
              Scenes::loadNow("Game");
              game.runUntil(&NetworkControl::IsDone);
              DemoTables tables(server);
              bool isCreated = false;
              LoginControl::CreateAuthentication(AuthProvider::GUEST, SNSPlatformType::NONE, "", "Ari",
                                                 LocaleControl::LanguageCode(), [&](auto) { isCreated = true; });
              game.runUntil([&] { return isCreated; });
              for (auto name : {"first sign-in", "another one"}) {
                auto [requests, frames, seconds] = FromReplyToLobby(game, server);
                fmt::print("{:<30} {} requests, {} frames (30 of them wait for the device's store), {:.0f} ms\n", name,
                           requests, frames, 1e3 * seconds);
              }
            }};

}  // namespace
