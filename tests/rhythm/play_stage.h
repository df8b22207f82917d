/*
 * Builds the play screen in a headless game so that tests can call the renderer directly and then
 * look at its widgets. The constructor loads the layout and its sprites and clears the renderer.
 * Frame puts a test's render calls between BeginRender and EndRender and steps the game; Run
 * repeats empty frames until the game's clock has reached the given time.
 */
#pragma once
#include "engine/layout_files.h"
#include "rhythm/ingame_renderer.h"
#include "rhythm/ingame_view.h"
#include "tests/support/test.h"
#include "widgets/ui_root.h"

// The play screen with its renderer, and nobody who plays.
struct PlayStage {
  Headless game;
  Ref<IngameRenderer> renderer;
  std::array<TrackInfo, Lanes::laneCount> lanes;

  PlayStage() {
    Object::create("camera")->add<Camera>()->size = 1;
    auto root = Object::create("root")->add<UIRoot>();
    root->automatic = false;
    root->minimumHeight = root->manualHeight = root->maximumHeight = 640;
    // These are static and would otherwise carry over from the test before.
    IngameView::Life = {};
    IngameView::CurrentCardTier = -1;
    renderer = makeTree("fragments", "play/stage", "", root->object())->get<IngameRenderer>();
    game.step();
    renderer->LoadCardSprites(5);
    renderer->LoadTierSprites(5);
    renderer->LoadSignSprites(5);
    renderer->Clear();
  }

  // Of a track that is 1000 ticks long, whose far end is tick 1000 now.
  void Place(Note& note) { renderer->UpdateNotePosition(note, 1000, 1000, -1, -1, -1); }
  static Note NoteAt(double along, int32_t lane = 0, int32_t id = 0) {  // 0: the far end, 1: the judgement line
    Note note;
    note.IsPlayNote = note.IsView = true;
    note.Id = id;
    note.ChannelId = lane;
    note.Tick = note.TickCali = int32_t(std::lround(1000 - along * 1000));
    return note;
  }

  template <class F>
  void Frame(F render) {
    renderer->BeginRender();
    render();
    renderer->RenderSide(0);
    renderer->EndRender(lanes);
    game.step();
  }
  void Frame() {
    Frame([] {});
  }
  void Run(double seconds) {
    for (double end = Time::now() + seconds; Time::now() < end;) Frame();
  }
  static bool IsShown(const WidgetUICache& handle) { return handle.gameObject->activeInHierarchy(); }
};
