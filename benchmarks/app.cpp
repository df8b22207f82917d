/*
 * Times parts of the game in a headless run and prints the results as milliseconds, with memory or
 * allocations where they matter. Each function builds its own Headless, adds just the objects it
 * needs, warms up where the first turn would cost more, and then measures. Measure gives seconds
 * for one run, hence the factors of 1e3. The Bench at the end runs the functions one after
 * another.
 */
#include "app/overlays/wait.h"
#include "app/popups/popup_root.h"
#include "app/scenes/screens/stand_in_scene.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "engine/gl.h"
#include "engine/layout_files.h"
#include "foundation/task_manager.h"
#include "tests/support/allocations.h"

namespace {

// Only the difference of two calls has a meaning. The steady clock never goes back, so a
// difference can't be negative.
double Seconds() {  // of the machine: the game's clock moves by steps here
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Popups and Waits call this after their Headless is made and before they open anything.
void AddStage() {
  Object::create("Tasks")->add<CoroutineTaskManager>();
  makeTree("fragments", "overlays", "", {});
  makeTree("fragments", "popup_root", "", {});
}

void Texts() {
  Headless game;
  LocaleControl::Open();
  std::vector<int32_t> codes;
  for (auto code : Storage<int32_t, LocaleData>::Keys()) codes.push_back(code);
  size_t length = 0;
  // The index goes round the codes, so the million lookups are spread over the whole table instead
  // of hitting one text. The table needs at least one row, as its size is the divisor.
  double all = Measure([&] {
    for (int i = 0; i < 1'000'000; ++i) length += LocaleControl::GetString(codes[size_t(i) % codes.size()]).size();
  });
  fmt::print("1,000,000 texts                {:.0f} ms\n", 1e3 * all);
}

void Popups(bool recycle) {
  Headless game;
  AddStage();
  auto params = std::make_shared<PopupParams>();
  params->title = params->message = params->btnOkText = "A text";
  params->recycle = recycle;
  double before = 0, start = 0;
  constexpr int count = 10'000;
  // Opens 10,001 popups and counts 10,000: time and memory are read at 0, after the turn of -1.
  for (int i = -1; i < count; ++i) {
    if (i == 0) before = Megabytes(), start = Seconds();  // the first one has read its files
    auto popup = Popup::Load("System/Popup_Notice_1Btn");
    popup->Open(params);
    game.step();
    popup->Close();
  }
  fmt::print("a popup {}          {:.2f} ms to open, show for a frame and close; {:+.1f} MB after {}\n",
             recycle ? "used again" : "made anew ", 1e3 * (Seconds() - start) / count, Megabytes() - before, count);
}

void Views() {
  Headless game;
  auto root = Object::create("Root")->add<View>();
  // 100 rows and 99 cells in each: 100 + 9,900 = 10,000 views below the root.
  for (int i = 0; i < 100; ++i) {
    auto row = Object::create("Row", root->object())->add<View>();
    root->AddView("rows", row);
    for (int k = 0; k < 99; ++k) row->AddView("cells", Object::create("Cell", row->object())->add<View>());
  }
  double walk = Measure([&] { root->Views(true); });
  fmt::print("walk over 10,000 views         {:.2f} ms\n", 1e3 * walk);
}

void ChangesOfScene() {  // in the whole game
  // Declared before the game, these two outlive it, since locals are destroyed in reverse order.
  StandInStart stay;
  SceneControl::Stage<StandInScene> lobby{SCENE_TYPE::Lobby};
  Headless game;
  Scenes::loadNow("Game");
  game.run(1);
  double before = 0, start = 0;
  constexpr int count = 1000;
  // The first hundred changes are a warm-up. The remainder of an odd negative number is -1, which
  // counts as true, so the two scenes alternate below zero too and no turn asks for the scene that
  // is already open.
  for (int i = -100; i < count; ++i) {
    if (i == 0) before = Megabytes(), start = Seconds();
    SceneControl::OpenScene(i % 2 ? SCENE_TYPE::Lobby : SCENE_TYPE::Inventory);
    game.runUntil([] { return !SceneControl::IsSceneChanging(); });
    Audio::rendered();  // else all that is played stays in memory
  }
  fmt::print("a change of scene              {:.2f} ms; {:+.1f} MB after {}\n", 1e3 * (Seconds() - start) / count,
             Megabytes() - before, count);
  fmt::print("SystemControl.Update           {:.4f} ms a frame\n", 1e3 * Measure(&SystemControl::Update));
}

void Waits() {
  Headless game;
  AddStage();
  // Taken before the waits exist, as the later figure contains this one.
  double idle = Measure([&] { game.step(); });
  for (int i = 0; i < 200; ++i) Wait::ActiveWithProgress(1e9, i % 2, [](auto&) {});
  game.step();
  // Holds the count before the step, then the difference. The step ahead of it keeps what the
  // waits allocate in their first frame out of the number.
  auto made = allocations();
  game.step();
  made = allocations() - made;
  double busy = Measure([&] { game.step(); });
  fmt::print("200 waits                      {:.3f} ms a frame, of which {:.3f} ms without them; {} allocations\n",
             1e3 * busy, 1e3 * idle, made);
}

void Stage() {  // behind the screens
  Headless game;
  auto stage = makeTree("fragments", "background", "", Object::create("scene")->add<Canvas>()->object());
  auto lights = stage->find("lights");
  // The least of many turns: what else the machine does falls on both alike.
  struct Least {
    double frame = 1e9, drawn = 1e9;
  } dark, lit;
  // 150 turns for either state. The first step after the switch isn't timed, so that the cost of
  // switching stays out; the second one is.
  for (int i = 0; i < 300; ++i) {
    auto& least = i % 2 ? lit : dark;
    lights->setActive(i % 2);
    game.step();
    double start = Seconds();
    game.step();
    double collected = Seconds();
    screenPicture()->pixels();
    least.frame = std::min(least.frame, collected - start);
    least.drawn = std::min(least.drawn, Seconds() - collected);
  }
  // The first two numbers are what the lights add, lit minus dark; the third is the whole drawing
  // with them.
  fmt::print("lights of the stage            {:.3f} ms a frame; {:.1f} of {:.1f} ms where no graphics card draws\n",
             1e3 * (lit.frame - dark.frame), 1e3 * (lit.drawn - dark.drawn), 1e3 * lit.drawn);
}

Bench app{"app", [] {
            Stage();
            Texts();
            Popups(true);
            Popups(false);
            Views();
            ChangesOfScene();
            Waits();
          }};

}  // namespace
