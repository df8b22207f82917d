#include "tests/support/allocations.h"
#include "tests/support/test.h"
#include "widgets/ui_batch_sprite_sorter.h"

// What the play asks of this folder: all notes and lines in one draw call, and no memory while it runs.
TEST(PlaySample, oneDrawCallAndNoAllocationInAnyFrame) {
  Headless game;
  Scenes::loadNow("dev/widgets");
  game.touch(0, TouchPhase::Began, {100, 100});
  for (int i = 0; i < 60; ++i) game.step();
  auto sorter = findFirst<UIBatchSpriteSorter>();

  int64_t allocated = 0;
  int framesWithOneCall = 0;
  for (int i = 0; i < 1000; ++i) {
    game.touch(0, TouchPhase::Moved, {100.0 + i % 900, 100});
    auto before = allocations();
    game.step();
    allocated += allocations() - before;
    auto isSorters = [&](auto& draw) { return draw.material == sorter->GetMaterial(); };
    framesWithOneCall += std::count_if(game.draws().begin(), game.draws().end(), isSorters) == 1;
  }
  EXPECT_EQ(allocated, 0);
  EXPECT_EQ(framesWithOneCall, 1000);
  EXPECT_TRUE(game.errors().empty());
}
