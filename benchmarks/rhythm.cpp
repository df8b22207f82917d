/*
 * Plays a generated chart at 30, 60 and 144 frames a second and times each step of the game.
 * DensePlay builds the chart in memory, BareTrack stands in for the renderer and only computes
 * where notes are, and Measure joins both in an IngameView. Renderer, chart and difficulty are set
 * before the view loads, and the clock matters only once its state is Running.
 */
#include <chrono>

#include "data/config.h"
#include "engine/drive.h"
#include "rhythm/ingame_view.h"
#include "rhythm/seq/chart_writer.h"
#include "widgets/widget_position.h"

// The rules of a dense play without its picture: 13 lanes, 256 notes in sight, 16 fingers that tap all the time.

namespace {

constexpr int ticksPerBeat = 960, notesInSight = 256, seconds = 20;

// Notes stand on their lanes' line, so every press aims among many.
class BareTrack : public Component, public PlayEffects {
 public:
  // A note at top has Pos01 0 and one that is length ticks earlier has 1, which is the end of its
  // lane. The power makes notes start slowly and speed up: halfway in time, 0.5, is only 0.18 of
  // the way. The touch area of 120 by 140 is centred on the note.
  void UpdateNotePosition(Note& note, double top, int32_t length, double, double, int32_t) override {
    note.Pos01 = float((top - note.Tick) / length);
    note.PosCali01 = float((top - note.TickCali) / length);
    Vec2 end = LaneCenter(note.ChannelId);
    note.Pos2d = note.PosCali2d = Vec2{0, 300} + (end - Vec2{0, 300}) * std::pow(note.Pos01, 2.5);
    note.TouchRect2d = {note.Pos2d.x - 60, note.Pos2d.y - 70, 120, 140};
  }
  FIELDS(BareTrack, Component)
};
COMPONENT(BareTrack)

Shared<IngameLoadingDatas> DensePlay() {
  // Two beats a second, so 25 seconds are 48,000 ticks. The five seconds beyond the measured 20
  // keep the chart from ending during the loop.
  ChartPlan plan{.type = 113, .ticksPerBeat = ticksPerBeat, .tickLength = ticksPerBeat * 2 * (seconds + 5)};
  for (int32_t lane = 0; lane < Lanes::laneCount; ++lane) plan.channels.push_back({lane, 0});
  constexpr double secondsInSight = 3.5;
  // 256 notes in 3.5 seconds are about 73 a second, which makes 1,755 notes for 24 seconds.
  int32_t count = int32_t(notesInSight / secondsInSight * (seconds + 4));
  for (int32_t i = 0; i < count; ++i) {
    // Notes are 26.25 ticks apart, rounded down one by one, so the error doesn't add up: 0, 26,
    // 52, 78, 105.
    auto tick = int32_t(i * secondsInSight / notesInSight * 2 * ticksPerBeat);
    // Steps of 5 visit every one of the 13 lanes before one repeats: 0, 5, 10, 2, 7 and so on.
    plan.events.push_back({tick, 0, i * 5 % Lanes::laneCount, 0, 0, 0});
  }

  auto file = WriteChart(plan);
  auto chart = std::make_shared<SeqContext>();
  chart->OpenFromMemory({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
  auto datas = std::make_shared<IngameLoadingDatas>();
  datas->TakeChart(chart, IngameView::DIFFICULT_MODE::Hard);
  return datas;
}

void Measure(int framesPerSecond) {
  Headless game;
  seq_open(2, 2, 2);
  WidgetPosition::Setup(1136, 640);
  ConfigControl::Open();
  Input::multiTouch = true;
  auto object = Object::create("play");
  auto view = object->add<IngameView>();
  view->Renderer = object->add<BareTrack>();
  view->SetLoadingDatas(DensePlay());
  view->SetDifficult(IngameView::DIFFICULT_MODE::Hard);
  view->Load(false);
  game.runUntil([&] { return view->State == IngameView::STATE::Running; });

  using Clock = std::chrono::steady_clock;
  std::chrono::duration<double, std::milli> worst{}, sum{};
  int frames = 0;
  // The song's time ends the loop, not a number of frames, so each rate plays the same 20 seconds.
  for (; view->Sequencer->Sec() < seconds; ++frames) {
    for (int finger = 0; finger < 16; ++finger) {
      // With 16 fingers on 13 lanes the last three share lanes 0 to 2. Adding half of 1136 by 640
      // moves the lane's place from the middle of the screen to its corner.
      Vec2 place = view->Renderer->LaneCenter(finger % Lanes::laneCount) + Vec2{568, 320};
      // Each finger changes between press and lift from frame to frame, and neighbours do the
      // opposite, so eight press in every frame.
      game.touch(finger, (frames + finger) % 2 ? TouchPhase::Began : TouchPhase::Ended, place);
    }
    // The touches are already queued here, so the time covers only the game's handling of them.
    auto before = Clock::now();
    game.step(1.0 / framesPerSecond);
    std::chrono::duration<double, std::milli> took = Clock::now() - before;
    sum += took;
    worst = std::max(worst, took);
  }
  fmt::print("{:4} frames a second: {:.3f} ms a frame, at worst {:.3f} ms; {} notes hit\n", framesPerSecond,
             sum.count() / frames, worst.count(), view->ComboCountMax);
  view->Unload();
  seq_close();
}

const Bench bench{"rhythm", [] {
                    for (int frames : {30, 60, 144}) Measure(frames);
                  }};

}  // namespace
