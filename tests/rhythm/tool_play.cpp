#include <fstream>

#include "tests/rhythm/scripted_play.h"
#include "tests/support/folder.h"
#include "widgets/widget_position.h"

// A tool for charts starts the game with one of them, from any tick. The game then plays by itself.
TEST(ToolPlay, playsAChartFromATick) {
  auto plan = chartOfTaps(40, 0.25);
  plan.events.insert(plan.events.begin(), {tickOf(1), 0, 31, 1, 20, 0});
  plan.channels.push_back({31, 0});
  plan.events.push_back({tickOf(12.5), 0, 4, 0, 11, 0});
  plan.events.push_back({tickOf(13), 0, 4, 0, 12, 0});
  plan.objects.push_back({1, 0, "no song.ogg"});
  Folder folder;
  auto path = (folder.path / "a chart.seq").string();
  std::ofstream(path, std::ios::binary) << WriteChart(plan);

  App::Options options;
  options.settings["play.tool"] = fmt::format("{} {}", path, tickOf(5.3));
  Headless game(options);
  seq_open(2, 2, 2);
  WidgetPosition::Setup(1136, 640);
  IngameView::DelayMillisecondsMax = 2;
  auto object = Object::create("play");
  auto view = object->add<IngameView>();
  view->Renderer = object->add<BareTrack>();
  view->Load(false);
  ASSERT_TRUE(game.runUntil([&] { return view->State == IngameView::STATE::Running; }));
  EXPECT_NEAR(view->Sequencer->Sec(), 5.3, 0.05);
  ASSERT_TRUE(game.runUntil([&] { return view->State != IngameView::STATE::Running; }, 20));
  // Twelve notes lay too far back, one could still be hit late. Of the long note, which it lets go
  // in between, the end is a Good.
  EXPECT_EQ(view->JudgementCount, (Note::JudgementCounts{12, 1, 1, 28}));
  EXPECT_TRUE(view->IsLoadFromTool);
  view->Unload();

  auto wrong = Object::create("wrong")->add<IngameView>();
  std::filesystem::remove(path);
  wrong->Load(false);
  EXPECT_FALSE(wrong->IsLoaded);
  EXPECT_EQ(game.errors().size(), 1u);
  seq_close();
  IngameView::DelayMillisecondsMax = 3000;
}
