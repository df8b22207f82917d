#include "content/start/asset_control.h"
#include "tests/app/started_game.h"
#include "tests/support/log_lines.h"

using AssetControl::STATE;

// As the title screen does it: the tables, the question, the files. Nothing of the demo world is missing.
TEST_F(StartedGame, contentComesToAFreshMachine) {
  standin::Server withContent{{.content = Paths::build() / "demo"}};
  mapAddress(standin::homeAddress, withContent.address());
  LogLines log;
  auto isOver = [] { return AssetControl::State() == STATE::Done || AssetControl::State() == STATE::Except; };

  AssetControl::Open(false);
  ASSERT_TRUE(game.runUntil(isOver, 60));
  AssetControl::SetState(STATE::None);
  AssetControl::StartResourceDownload();
  game.run(1);
  EXPECT_NE(game.dump("PopupRoot").find(" MB of game data?"), std::string::npos);
  game.tap("PopupRoot/btnOk");
  ASSERT_TRUE(game.runUntil(isOver, 60));
  EXPECT_EQ(AssetControl::State(), STATE::Done);
  EXPECT_EQ(fmt::format("{}", fmt::join(log.lines, "\n")), "");
}
