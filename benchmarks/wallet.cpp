/*
 * Times two pieces of wallet work on a player made up for the purpose: the headphone update, and
 * the filing of long reward and message lists. Each function opens UserControl with that player
 * before it measures and closes it at the end, so the runs don't share a player. The bench runs
 * the update with two different stocks, and the lists in a short and a long size to show how the
 * cost grows.
 */
#include "app/texts/locale.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/event_bus.h"
#include "net/ports.h"
#include "net/records.h"
#include "wallet/mail/message_control.h"
#include "wallet/rewards/provide_control.h"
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
  // A listener is attached so that the cost of telling someone is part of the figure.
  BroadcastTunnel<std::string, NoArgs>::Add(EventKeys::RemainingTime, listener);
  // One call is too short to time alone. A million of them in 0.05 seconds come to 50 ns each.
  constexpr int count = 1'000'000;
  double all = Measure([&] {
    for (int i = 0; i < count; ++i) UserControl::UpdateHeadphone(false);
  });
  fmt::print("{:<30} {:.0f} ns\n", name, 1e9 * all / count);
  // The listener refers to a local counter, so it has to be removed before the function returns.
  BroadcastTunnel<std::string, NoArgs>::Remove(EventKeys::RemainingTime, listener);
  UserControl::Close();
}

// A reward list of so many entries, and as many messages in the mailbox: both are sorted within one frame.
void Lists(int32_t count) {
  Headless game;
  Player player;
  player.language = LocaleControl::LanguageCode();
  UserControl::Open(player);
  constexpr PaymentCategory kinds[] = {PaymentCategory::FREE_DIAMOND, PaymentCategory::FREE_RHYTHM_POINT,
                                       PaymentCategory::FREE_HEADPHONE, PaymentCategory::CARD_PACK_NORMAL};
  std::vector<RecentProvide> rewards(size_t(count), RecentProvide{});
  std::vector<Message> messages(size_t(count), Message{});
  for (int32_t i = 0; i < count; ++i) {
    rewards[size_t(i)].tag = "clearReward";
    // The four kinds take turns, so entry 4 has the kind of entry 0 again.
    rewards[size_t(i)].item = kinds[size_t(i) % std::size(kinds)];
    rewards[size_t(i)].quantity = 1;
    messages[size_t(i)].objectID = i + 1;
    messages[size_t(i)].subject = "30 diamonds";
  }
  double filed = Measure([&] {
    // Emptied within the measured step, so that each run files into an empty list and not on top
    // of the run before.
    ProvideControl::Clear();
    ProvideControl::AddRewards(ProvideControl::CreateList(rewards), "clearReward");
  });
  double listed = Measure([&] {
    // The messages are handed over anew in each run, so opening the mailbox starts from the same
    // unsorted input.
    NetPorts::OpenMessages(messages);
    MessageControl::Open(false);
  });
  fmt::print("{:<30} {:.2f} ms\n", fmt::format("{} rewards", count), 1e3 * filed);
  fmt::print("{:<30} {:.2f} ms\n", fmt::format("{} messages", count), 1e3 * listed);
  UserControl::Close();
}

Bench bench{"wallet", [] {
              Headphones("headphones, one to come", 4);
              Headphones("headphones, all there", 5);
              Lists(100);
              Lists(5000);
            }};

}  // namespace
