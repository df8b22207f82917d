#include "data/records/account.h"
#include "data/records/league.h"
#include "tools/demo/names.h"

// The weekly league with its classes, rewards and stand-in players, and the rewards of the Vimbrel league.
namespace demo {

namespace {

void addClass(World& world, int code) {
  constexpr struct {
    const char *korean, *english, *color;
  } metals[] = {
      {"브론즈",   "Bronze",   "B87333FF"},
      {"실버",     "Silver",   "B0B8C0FF"},
      {"골드",     "Gold",     "E8B830FF"},
      {"플래티넘", "Platinum", "50C8C0FF"},
      {"마스터",   "Master",   "C050E0FF"},
  };
  auto& metal = metals[code / 3];
  auto name = fmt::format("{} {}", metal.english, 1 + code % 3);
  auto& row = world.add<LeagueWeeklyInfoData>(code);
  row.className = world.text(fmt::format("{} {}", metal.korean, 1 + code % 3), name);
  row.classColor = metal.color;
  row.tipImage = world.image(fmt::format("league/{}", code), {480, 270, colorOf(code), name, Figure::Emblem, code / 3});
  row.degrade = code ? 5 : 0;
  row.promote = code < 14 ? 5 : 0;
  row.scoreRate = 1 + 0.02 * code;
  row.rateLocale = world.text(fmt::format("보너스 {}%", 2 * code), fmt::format("Bonus {}%", 2 * code));
  row.bonusLocale = world.text("높은 리그일수록 보상이 커집니다.", "The higher the class, the better the rewards.");

  auto reward = [&](int rewardCode, int rank, int quantity) {
    auto& prize = world.add<LeagueWeeklyRewardData>(rewardCode);
    prize.paymentCategory = PaymentCategory::FREE_DIAMOND;
    prize.leagueClass = LeagueWeeklyClass(code);
    prize.grade = rank;
    prize.itemType = int32_t(PaymentCategory::FREE_DIAMOND);
    prize.quantity = quantity;
  };
  constexpr int firstOfRanks = 1000;  // codes below are for everybody in the class
  reward(code + 1, 0, 5 + code);
  for (int rank = 0; rank < 10; rank++) reward(firstOfRanks + code * 10 + rank, rank, (10 - rank) * (code + 1));
}

}  // namespace

void addLeagues(World& world) {
  for (int code = 0; code < 15; code++) addClass(world, code);

  auto profiles = world.all<ProfileData>();
  for (size_t i = 0; i < 20; i++) {
    auto& player = world.add<NpcData>();
    player.nickname = textOf(world, inventName(world, 3));
    player.profileCode = profiles[i % profiles.size()]->code32;
  }

  constexpr std::pair<int, int> ranks[] = {
      {1,   1   },
      {2,   3   },
      {4,   10  },
      {11,  100 },
      {101, 1000}
  };
  for (auto [first, last] : ranks) {
    auto& row = world.add<QuarvStageRewardData>();
    row.gradeMin = first;
    row.gradeMax = last;
    row.rewardItem = "diamond";
    row.localeName = first == last
                         ? world.text("1위", "Rank 1")
                         : world.text(fmt::format("{}~{}위", first, last), fmt::format("Ranks {} to {}", first, last));
    row.iconCode[0] = world.icon("Diamond");
    row.itemValue[0] = 500 / first + 10;
  }
}

}  // namespace demo
