#include "engine/layout_files.h"
#include "foundation/task_manager.h"
#include "rhythm/ingame_auto_sync.h"
#include "rhythm/ingame_tutorial.h"
#include "rhythm/ports.h"
#include "tests/rhythm/scripted_play.h"
#include "tools/demo/charts.h"

namespace {

float calibration = 0;

// A play that an overlay drives.
struct DrivenPlay {
  DrivenPlay(const ChartPlan& chart, const char* overlay) : play((SetUp(), chart), {}) {
    Object::create("Tasks")->add<CoroutineTaskManager>();
    for (auto fragment : {"overlays", "popup_root"}) makeTree("fragments", fragment, "", {});
    Scenes::loadNow(overlay, true);
    play.view->AddEvent(IngameView::EVENT::DeprecatedInterface_ClearAutoSync, [this](int, Ref<Object>) { ends++; });
    play.view->AddEvent(IngameView::EVENT::DeprecatedInterface_ClearTutorial, [this](int, Ref<Object>) { ends++; });
  }
  ~DrivenPlay() {
    IngameView::IsCustomMode = IngameView::IsSyncMode = IngameView::IsTutorialPlay = false;
    RhythmPorts::Calibration = nullptr;
    RhythmPorts::SetCalibration = nullptr;
    RhythmPorts::InGameTutorialDone = nullptr;
  }
  static void SetUp() {
    calibration = 0;
    IngameView::IsCustomMode = true;
    RhythmPorts::Calibration = [] { return calibration; };
    RhythmPorts::SetCalibration = [](float sec) { calibration = sec; };
  }

  ScriptedPlay play;
  int ends = 0;  // events that lead out of the play
};

struct Calibration : DrivenPlay {
  using STATE = IngameAutoSync::STATE;
  Ref<IngameAutoSync> overlay = findFirst<IngameAutoSync>();
  Calibration() : DrivenPlay(demo::syncChart(), "IngameLoadingAsyncAutoSyncObj") { IngameView::IsSyncMode = true; }

  bool Reaches(STATE state) {
    return play.game.runUntil([&] { return overlay->State == state; });
  }
  // Seconds off the beat, whatever the game believes of the player.
  void Tap(std::span<const float> off) {
    for (size_t i = 0; i < off.size(); i++) {
      auto& note = play.NoteAt(int32_t(i) + 1);
      double sec = note.SecOrigin + IngameView::DefaultCalibrationSec + off[i];
      play.Press(0, note.ChannelId, sec);
      play.Release(0, sec + 0.05);
    }
    play.Run(60);
  }
};

struct Lesson : DrivenPlay {
  using STATE = IngameTutorial::STATE;
  Ref<IngameTutorial> overlay = findFirst<IngameTutorial>();
  int done = 0;  // how often the lesson counted as learnt
  Lesson() : DrivenPlay(demo::lessonChart(), "IngameLoadingAsyncTutorialObj") {
    RhythmPorts::InGameTutorialDone = [this] { done++; };
  }

  float Measure() const { return play.view->Sequencer->Measure() + 1; }
  float MeasureAt(STATE state) {
    play.game.runUntil([&] { return overlay->State == state; }, 60);
    return Measure();
  }
};

}  // namespace

TEST(AutoSync, measuresThePlayersTiming) {
  Calibration test;
  auto& overlay = *test.overlay;
  const std::vector<float> late(8, 0.05f);
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step1_CheckYourRhythmReady));
  overlay.OnTouchToStart();
  test.Tap(late);
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step4_1_Nice));
  EXPECT_NEAR(overlay.TotalSyncSec, 0.05f, 0.002f);
  EXPECT_EQ(calibration, 0);

  test.play.view->OnBack();  // as the button that applies it
  EXPECT_EQ(calibration, overlay.TotalSyncSec);
  test.Tap(late);
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step8_Great));
  for (auto& marker : overlay.SyncNotes) EXPECT_NEAR(marker->Timing.sec, 0, 0.002f);

  overlay.OnNext();
  overlay.OnNext();
  test.play.game.run(1);
  EXPECT_EQ(test.ends, 1);
}

TEST(AutoSync, unevenTapsChangeNothing) {
  Calibration test;
  IngameView::IsTutorialPlay = true;  // the play scene hears that this part of the first steps is over
  int told = 0;
  test.play.view->AddEvent(IngameView::EVENT::DeprecatedInterface_SendLeague, [&](int, Ref<Object>) { told++; });
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step1_CheckYourRhythmReady));
  test.overlay->OnTouchToStart();
  test.Tap(std::vector<float>{-0.15f, -0.11f, -0.06f, -0.02f, 0.02f, 0.06f, 0.11f, 0.15f});
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step4_2_Bad));
  EXPECT_EQ(calibration, 0);
  EXPECT_EQ(told, 1);
}

TEST(AutoSync, onlyTapsThatCountAreTicked) {
  Calibration test;
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step1_CheckYourRhythmReady));
  test.overlay->OnTouchToStart();
  constexpr size_t taps = 5;  // the other notes pass by
  test.Tap(std::vector<float>(taps, 0.05f));
  EXPECT_TRUE(test.Reaches(Calibration::STATE::Step4_2_Bad));
  auto& markers = test.overlay->SyncNotes;
  for (size_t i = 0; i < markers.size(); i++) EXPECT_EQ(markers[i]->Check->activeSelf(), i < taps) << i;
}

TEST(Tutorial, explainsAtItsPlacesInTheSong) {
  Lesson test;
  struct Case {
    Lesson::STATE state;
    float measure;
    Ref<Object> panel;
  } cases[] = {
      {Lesson::STATE::Step2_1_TouchNote,         3,  test.overlay->Step2},
      {Lesson::STATE::Step2_2_TouchNoteEnd,      6,  {}                 },
      {Lesson::STATE::Step3_1_TouchLongNote,     7,  test.overlay->Step3},
      {Lesson::STATE::Step3_2_TouchLongNoteEnd,  10, {}                 },
      {Lesson::STATE::Step4_1_TouchLongNote2,    11, test.overlay->Step4},
      {Lesson::STATE::Step4_2_TouchLongNote2End, 14, {}                 },
      {Lesson::STATE::Step5_1_NicePlay,          15, test.overlay->Step5},
      {Lesson::STATE::Step5_2_NicePlayEnd,       18, {}                 },
  };
  for (auto& c : cases) {
    EXPECT_NEAR(test.MeasureAt(c.state), c.measure, 0.02);
    for (auto& panel : {test.overlay->Step2, test.overlay->Step3, test.overlay->Step4, test.overlay->Step5})
      EXPECT_EQ(panel->activeSelf(), panel == c.panel) << c.measure;
  }
  EXPECT_EQ(test.done, 0);
  test.MeasureAt(Lesson::STATE::Step6_Congratulations);
  EXPECT_EQ(test.done, 1);
  test.overlay->OnEnd();
  test.overlay->OnEnd();
  test.play.game.run(1);
  EXPECT_EQ(test.ends, 1);
}

TEST(Tutorial, skipping) {
  Lesson test;
  auto& game = test.play.game;
  test.MeasureAt(Lesson::STATE::Step2_2_TouchNoteEnd);
  test.overlay->OnSkipClick();
  game.run(1);
  float measure = test.Measure();
  game.tap("btnCancel");
  game.run(0.5);
  test.overlay->OnSkipClick();  // the countdown runs
  game.run(2);
  EXPECT_EQ(test.Measure(), measure);
  game.run(2);
  EXPECT_GT(test.Measure(), measure);

  test.overlay->OnSkipClick();
  game.run(1);
  game.tap("btnOk");
  game.run(1);
  EXPECT_EQ(test.overlay->State, Lesson::STATE::Step6_Congratulations);
  EXPECT_EQ(test.done, 1);
  EXPECT_TRUE(test.play.view->IsPaused);
}
