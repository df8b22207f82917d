#pragma once
#include "app/texts/locale.h"
#include "foundation/event_bus.h"
#include "tests/support/test.h"
#include "wallet/user_control.h"

// A player who is signed in, and no server: for what the game reckons by itself.
struct SignedIn {
  Headless game;

  explicit SignedIn(Player player = {}) { signIn(std::move(player)); }
  SignedIn(const SignedIn&) = delete;
  ~SignedIn() { UserControl::Close(); }

  static void signIn(Player player) {
    player.language = LocaleControl::LanguageCode();  // else the server would be told
    UserControl::Open(std::move(player));
  }
};

// Writes down what is announced on the event bus, by the ends of the keys: "user.diamond user.diamond ".
class Announced {
 public:
  explicit Announced(std::initializer_list<EventKey<NoArgs>> keys) {
    for (auto& key : keys) {
      std::string name(key.text.substr(std::string_view("com.quarvex.").size()));
      auto& added = listeners_.emplace_back(key, [this, name] { heard_ += name + " "; });
      BroadcastTunnel<std::string, NoArgs>::Add(added.first, added.second);
    }
  }
  Announced(const Announced&) = delete;
  ~Announced() {
    for (auto& [key, listener] : listeners_) BroadcastTunnel<std::string, NoArgs>::Remove(key, listener);
  }
  std::string heard() { return std::exchange(heard_, ""); }

 private:
  std::vector<std::pair<EventKey<NoArgs>, Action>> listeners_;
  std::string heard_;
};
