#include "battle/play/panel_effects.h"
#include "battle/rules/item_slots.h"
#include "battle/rules/play_windows.h"
#include "battle/rules/reward_columns.h"
#include "battle/rules/skill_score.h"
#include "tests/support/test.h"

using Item = Note::ITEM_TYPE;
using Judge = Note::JUDGEMENT;

TEST(BattleRules, hoursOfPlay) {
  struct Case {
    const char *start, *end;
    int hour, minute, second;
    bool isOpen;
  } cases[] = {
      {"10:00:00", "11:00:00", 10, 0,  0, true },
      {"10:00:00", "11:00:00", 11, 0,  0, true },
      {"10:00:00", "11:00:00", 11, 0,  1, false},
      {"22:00:00", "02:00:00", 23, 30, 0, true },
      {"22:00:00", "02:00:00", 1,  0,  0, true },
      {"22:00:00", "02:00:00", 3,  0,  0, false},
      {"0:0:0",    "23:59:59", 12, 0,  0, true },
      {"soon",     "23:59:59", 12, 0,  0, false},
      {"10:00",    "23:59:59", 12, 0,  0, false},
      {"10:00:00", "25:00:00", 12, 0,  0, false},
  };
  for (auto& c : cases) {
    DateTime now(2024, 3, 10, c.hour, c.minute, c.second);
    auto window = WindowAround(now, c.start, c.end);
    EXPECT_EQ(window && window->Contains(now), c.isOpen) << c.start << " " << c.end << " at " << now.ToString();
  }
}

TEST(BattleRules, nextHourOfPlay) {
  auto at = [](int day, int hour) { return DateTime(2024, 3, day, hour); };
  std::vector<PlayWindow> windows{
      {at(10, 10), at(10, 11)},
      {at(10, 18), at(10, 19)}
  };
  EXPECT_EQ(NextOpening(at(10, 12), windows), at(10, 18));
  EXPECT_EQ(NextOpening(at(10, 20), windows), at(11, 10));
  EXPECT_EQ(NextOpening(at(10, 12), {}), DateNone);
}

TEST(BattleRules, itemsAreEarnedThrownAndLost) {
  ItemSlots items;
  items.Open({.superPerfect = 7, .perfect = 3, .good = 1, .item = 300}, {Item::Bomb, Item::FadeOut});
  for (int i = 0; i < 42; ++i) EXPECT_FALSE(items.Judge(Judge::SuperPerfect));
  EXPECT_TRUE(items.Judge(Judge::SuperPerfect));
  EXPECT_EQ(items.Gauge(), 1);
  items.Judge(Judge::Miss);  // counts as a good one
  EXPECT_EQ(items.Gauge(), 2);
  EXPECT_EQ(items.Slots()[0].item, Item::Bomb);

  EXPECT_TRUE(items.Fall());
  EXPECT_FALSE(items.Fall());  // one at a time
  EXPECT_EQ(items.Pass(), ItemSlots::Passed::Upgraded);
  while (items.Slots()[1].item == Item::None) items.Judge(Judge::SuperPerfect);
  auto gauge = items.Gauge();
  items.Judge(Judge::SuperPerfect);  // both slots are full
  EXPECT_EQ(items.Gauge(), gauge);
  EXPECT_EQ(items.Fill(), 1);

  EXPECT_TRUE(items.Fall());  // the slots take turns
  EXPECT_EQ(items.Falling().item, Item::FadeOut);
  auto used = items.Use();
  EXPECT_EQ(used.index, 1);
  EXPECT_EQ(used.level, 0);
  EXPECT_TRUE(items.Fall());
  EXPECT_EQ(items.Falling().level, 1);
  EXPECT_EQ(items.Pass(), ItemSlots::Passed::Lost);
  EXPECT_EQ(items.Pass(), ItemSlots::Passed::None);
  EXPECT_FALSE(items.Fall());
  while (items.Slots()[0].item == Item::None) items.Judge(Judge::SuperPerfect);
  EXPECT_EQ(items.Slots()[0].item, Item::Bomb);  // the list begins anew
}

TEST(BattleRules, withoutItemsTheGaugeIsEmpty) {
  ItemSlots items;
  items.Open({.superPerfect = 5, .perfect = 3, .good = 1, .item = 10}, {});
  for (int i = 0; i < 5; ++i) EXPECT_FALSE(items.Judge(Judge::SuperPerfect));
  EXPECT_EQ(items.Fill(), 0);
  items.Open({}, {Item::Bomb});
  EXPECT_EQ(items.Fill(), 1);
}

TEST(BattleRules, whatActsOnAPlayer) {
  PanelEffects effects;
  auto types = [&] {
    std::vector<Item> all;
    for (auto& effect : effects.List()) all.push_back(effect.Type);
    return all;
  };
  effects.Start(Item::Shield, 0, 3);
  effects.Start(Item::SpeedUp, 0, 5);  // the shield takes it
  EXPECT_EQ(types(), std::vector<Item>());
  effects.Start(Item::Bomb, 0, 8);
  effects.Start(Item::FadeOut, 1, 5);
  effects.Start(Item::SpeedDown, 0, 2);  // replaces all but bombs
  EXPECT_EQ(types(), (std::vector{Item::Bomb, Item::SpeedDown}));
  for (int i = 0; i < 3; ++i) effects.Pass(1);
  EXPECT_EQ(types(), (std::vector{Item::Bomb, Item::SpeedDown}));  // below 0 only now
  effects.Pass(1);
  EXPECT_EQ(types(), std::vector{Item::Bomb});
}

TEST(BattleRules, rewardsInTwoColumns) {
  using Rows = std::vector<RewardColumnsRow>;
  EXPECT_EQ(RewardColumns(0), Rows());
  EXPECT_EQ(RewardColumns(1), (Rows{
                                  {{}, 0}
  }));
  EXPECT_EQ(RewardColumns(4), (Rows{
                                  {0, 2},
                                  {1, 3}
  }));
  EXPECT_EQ(RewardColumns(5), (Rows{
                                  {0,  2},
                                  {1,  3},
                                  {{}, 4}
  }));
}

TEST(BattleRules, skill) {
  JudgementValues values{1.5f, 1, 0.5f, -2};
  EXPECT_EQ(SkillScore(values[3], 10), -20);
  EXPECT_EQ(TotalSkillScore(values, {3, 2, 1, 10}), 0);  // -14
  EXPECT_EQ(TotalSkillScore(values, {3, 2, 1, 0}), 6);   // each is cut to a whole number
}
