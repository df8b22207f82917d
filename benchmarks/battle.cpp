/*
 * Runs a duel in a headless game and measures it twice: the time that messages add to a frame, and
 * the allocations in a minute of play. Both work on the same stage, after the battle is
 * initialised and has run for two seconds. What is pushed into the line's news reaches the battle
 * as if the server had sent it.
 */
#include "benchmarks/measure.h"
#include "tests/battle/duel_stage.h"
#include "tests/support/allocations.h"

// What a battle costs the play beside it. Its line is a WebSocket that answers at once.

namespace {

constexpr const char* played = R"(42["play",{"owner":2,"score":290,"missed":false}])";

void Messages(Headless& game, DuelStage& stage) {
  std::vector<PVPNoteInfo> notes(20, {.no = 1234, .score = 310, .posX = 12.5f, .posY = -200, .distance = 3.25f});
  constexpr int count = 100;
  // All three measurements share this frame, so their differences contain only what `more` adds.
  // Cutting `told` back keeps it from growing over the runs.
  auto frameWith = [&](const std::function<void()>& more) {
    return Measure([&] {
      stage.line->news.push_back("6");  // a server that is silent is given up
      more();
      game.step();
      stage.line->told.resize(1);
    });
  };
  double frame = frameWith([] {});
  double told = frameWith([&] {
    for (int i = 0; i < count; ++i) PVPGameServer::HeartBeat_Play(notes, 123'456);
  });
  double heard = frameWith([&] { stage.line->news.insert(stage.line->news.end(), count, played); });
  // A hundred messages are spread over one frame: 0.2 ms without and 0.7 ms with them would give 5
  // us for one.
  fmt::print("a heartbeat with 20 notes      {:.1f} us\n", (told - frame) / count * 1e6);
  fmt::print("the opponent's score comes in  {:.1f} us\n", (heard - frame) / count * 1e6);
}

void Minute(Headless& game, DuelStage& stage) {
  // A minute at 60 frames a second.
  constexpr int frames = 3600;
  int busy = 0;
  auto before = allocations();
  for (int i = 0; i < frames; ++i) {
    // A score twice a second and a note five times. The first falls on odd frames and the second
    // on even ones, so they never meet.
    if (i % 30 == 15) stage.line->news.push_back(played);
    if (i % 12 == 0) {
      stage.battle->SetNoteInfo({.no = i, .status = 3});
      stage.battle->SetJudgementNote(Note::JUDGEMENT::Good);
    }
    // Read after the message and the note, so a frame is busy only if the step itself allocates.
    // The total printed below includes what was done ahead of the step.
    auto earlier = allocations();
    game.step();
    busy += allocations() > earlier;
  }
  fmt::print("a minute of battle             {} allocations, in {} of {} frames\n", allocations() - before, busy,
             frames);
}

const Bench bench{"battle", [] {
                    Headless game;
                    DuelStage stage(game, true);
                    stage.battle->Init();
                    game.run(2);  // the play has begun
                    Messages(game, stage);
                    Minute(game, stage);
                  }};

}  // namespace
