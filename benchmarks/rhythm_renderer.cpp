/*
 * Draws a crowded play screen and times its frames, first without reading a picture and then with
 * it, in two sizes and with two levels of smoothing. Both parts build a Stage, which owns the
 * game, camera, renderer and notes, and call its Frame to draw everything once between BeginRender
 * and EndRender.
 */
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "engine/layout_files.h"
#include "rhythm/ingame_renderer.h"
#include "tests/support/allocations.h"
#include "widgets/ui_root.h"

// The play screen in its highest fever, with 256 notes and 20 long lines in sight.

namespace {

// The order of the members counts: game is made first, since the camera and the renderer's tree
// are created in it, and it is destroyed last.
struct Stage {
  Headless game;
  Ref<Camera> camera = Object::create("camera")->add<Camera>();
  Ref<IngameRenderer> renderer;
  std::array<TrackInfo, Lanes::laneCount> lanes{};
  std::vector<Note> notes{256};

  explicit Stage(App::Options options = {}) : game(std::move(options)) {
    camera->size = 1;
    renderer =
        makeTree("fragments", "play/stage", "", Object::create("root")->add<UIRoot>()->object())->get<IngameRenderer>();
    game.step();
    renderer->Clear();
    renderer->RenderFeverAndLifeGauge(int32_t(FEVER::FeverFinal), 0.5, true);
    for (size_t i = 0; i < notes.size(); ++i) {
      notes[i].Id = int32_t(i);
      notes[i].ChannelId = int32_t(i % lanes.size());
      // Ticks run from 0 to 510, all within the 1,000 below the top that Frame passes.
      notes[i].Tick = int32_t(i) * 2;
      notes[i].IsView = true;
    }
  }

  void Frame() {
    renderer->BeginRender();
    for (auto& note : notes) {
      renderer->UpdateNotePosition(note, 1000, 1000, -1, -1, -1);
      renderer->RenderNoteGuide(note);
      renderer->RenderNote(note, 0.5);
    }
    // Notes 13 apart lie on the same lane, so each line runs straight along one: note 0 to 13,
    // note 1 to 14. The highest index used is 32.
    for (size_t i = 0; i < 20; ++i) renderer->RenderLongLine(notes[i], notes[i + 13], 0.5, false);
    renderer->RenderSide(0.5);
    renderer->EndRender(lanes);
    game.step();
  }
};

// With rough and with smooth edges, on the graphics card or, where there is none, on the processor.
void Pictures() {
  for (auto [width, height] : {std::pair(1136, 640), std::pair(2340, 1080)})
    for (auto samples : {"1", "4"}) {
      Stage stage({.width = width, .height = height, .settings = {{"screen.samples", samples}}});
      stage.camera->target = Texture::target(width, height);
      // One frame goes ahead, so that work done only once stays out of the measurement.
      stage.Frame();
      double picture = Measure([&] {
        stage.Frame();
        // Asking for the pixels makes each run wait for the finished picture instead of just
        // handing over the drawing.
        stage.camera->target->pixels();
      });
      fmt::print("{} x {}, {} samples a pixel   {:.1f} ms a frame with its picture\n", width, height, samples,
                 picture * 1000);
    }
}

void Frames() {
  // A run both builds and destroys a whole stage, so the figure includes the taking down.
  fmt::print("the stage is there after {:.0f} ms\n", Measure([] { Stage(); }) * 1000);
  Stage stage;
  // Gives buffers time to reach their size, so that the allocations counted next are those of a
  // settled screen.
  for (int i = 0; i < 120; ++i) stage.Frame();
  auto before = allocations();
  fmt::print("{:.3f} ms a frame", Measure([&] { stage.Frame(); }) * 1000);
  // This is the sum over all the runs Measure fits in, not the figure for one frame, so it grows
  // with the machine's speed unless it is zero.
  fmt::print(", {} allocations\n", allocations() - before);
}

const Bench bench{"renderer", [] {
                    Frames();
                    Pictures();
                  }};

}  // namespace
