#include "app/texts/locale.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/event_bus.h"
#include "wallet/user_control.h"
#include "wallet/user_wallet.h"

namespace {

// In every frame of every screen but the play. Below the limit it also tells how long the next one takes.
void Headphones(const char* name, int32_t held) {
  Headless game;
  Player player;
  player.language = LocaleControl::LanguageCode();
  player.freeHeadphone = held;
  UserControl::Open(player);
  int64_t heard = 0;
  Action listener = [&] { ++heard; };
  BroadcastTunnel<std::string, NoArgs>::Add(EventKeys::RemainingTime, listener);
  constexpr int count = 1'000'000;
  double all = Measure([&] {
    for (int i = 0; i < count; ++i) UserControl::UpdateHeadphone(false);
  });
  fmt::print("{:<30} {:.0f} ns\n", name, 1e9 * all / count);
  BroadcastTunnel<std::string, NoArgs>::Remove(EventKeys::RemainingTime, listener);
  UserControl::Close();
}

Bench bench{"wallet", [] {
              Headphones("headphones, one to come", 4);
              Headphones("headphones, all there", 5);
            }};

}  // namespace
