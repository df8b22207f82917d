/*
 * Plays a chart from a script, without a player and by default without a picture. The constructor
 * opens the chart library, turns the plan into loading data and loads a view with it. Press, Tap,
 * Hold and the like only queue events in chart seconds; Start sorts them and waits until the view
 * runs. Each Step then picks a frame length, Feed hands over the events that fall into it, and the
 * game moves on by that length.
 */
#include "tests/rhythm/scripted_play.h"

#include "device/audio/mini_audio.h"
#include "foundation/array.h"
#include "widgets/widget_position.h"

COMPONENT(BareTrack)

namespace {

// Together these make 1920 ticks a second, so second 4.5 is tick 8640.
constexpr int32_t ticksPerBeat = 960, beatsPerMinute = 120;
constexpr Vec2 middle{568, 320};  // of the headless screen, a pixel of which is a unit of the widgets

}  // namespace

void BareTrack::UpdateNotePosition(Note& note, double top, int32_t length, double, double, int32_t) {
  auto place = [&](int32_t tick, float& along, float& accelerated) {
    along = float((top - tick) / length);
    // Progress is negative while a note is still out of sight, and a negative number to the power
    // of 2.5 is NaN, so it is cut at 0. The raw value stays in along.
    accelerated = float(std::pow(std::max(along, 0.0f), 2.5));
    Vec2 end = LaneCenter(note.ChannelId), start{0, 300};
    return start + (end - start) * accelerated;
  };
  note.Pos2d = place(note.Tick, note.Pos01, note.PosAccel01);
  note.PosCali2d = place(note.TickCali, note.PosCali01, note.PosCaliAccel01);
  // At full size the touch area is 121 wide and 140 high, or 175 high for the middle of a long
  // note. It is centred on the judged place and shrinks with its progress, not with that of the
  // drawn place.
  double height = note.IsLongMiddle() ? 2.5 : 2;
  Vec2 size = Vec2{110 * 1.1, 70 * height} * note.PosCaliAccel01;
  note.TouchRect2d = {note.PosCali2d.x - size.x / 2, note.PosCali2d.y - size.y / 2, size.x, size.y};
}

// --- Charts.

int32_t tickOf(double sec) { return int32_t(std::lround(sec * ticksPerBeat * beatsPerMinute / 60)); }

ChartPlan chartOf(std::vector<ChartFile::Event> events, double seconds) {
  ChartPlan plan{.tickLength = tickOf(seconds), .tempos = {{0, 4, beatsPerMinute}}, .events = std::move(events)};
  for (int32_t channel = 0; channel < Lanes::laneCount; ++channel) plan.channels.push_back({channel, 0});
  return plan;
}

ChartPlan chartOfTaps(int32_t count, double secondsApart) {
  std::vector<ChartFile::Event> events;
  // The lanes are 0, 4, 8 and 12 in turn. The first tap comes after 2 s, and the chart runs on for
  // 2 s and one gap after the last.
  for (int32_t i = 0; i < count; ++i) events.push_back({tickOf(2 + secondsApart * i), 0, i % 4 * 4, 0, 0, 0});
  return chartOf(std::move(events), 2 + secondsApart * count + 2);
}

Shared<IngameLoadingDatas> loadingOf(const ChartPlan& plan, ScriptedPlay::Options options) {
  auto file = WriteChart(plan);
  auto chart = std::make_shared<SeqContext>();
  chart->OpenFromMemory({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
  auto datas = std::make_shared<IngameLoadingDatas>();
  datas->LoadedCardList = options.cards;
  // Indices in plain order stand in for a shuffle, so the cards come up as the test lists them.
  datas->LoadedCardRandomList = ArrayExtension::ToIndexArray(int32_t(options.cards.size()));
  if (!options.song.empty()) datas->LoadedAudio = MiniAudioCS::OpenOneshot(options.song, false);
  datas->TakeChart(chart, options.mode);
  return datas;
}

// The properties 11, 12 and 12 tie the first three events into one held note, so the tap has note
// id 3.
ChartPlan longNoteAndTap() {
  return chartOf(
      {
          {tickOf(2),   0, 4, 0, 11, 0},
          {tickOf(3),   0, 4, 0, 12, 0},
          {tickOf(4),   0, 4, 0, 12, 0},
          {tickOf(4.5), 0, 4, 0, 0,  0}
  },
      7);
}

// --- The play.

ScriptedPlay::ScriptedPlay(const ChartPlan& plan, Options options) {
  // The library must be open before loadingOf reads the chart, and the sound engine must be up
  // before it opens the song.
  seq_open(2, 2, 2);
  if (!options.song.empty()) MiniAudioCS::Init(8, 8, 0.04f);
  WidgetPosition::Setup(1136, 640);
  IngameView::IsLogin = true;
  IngameView::IsInvincible = !options.canBeLost;
  IngameView::DelayMillisecondsMax = 2;
  if (options.isOnScreen) {
    // The scene brings its own view and renderer; the other branch builds a view and gives it a
    // BareTrack.
    Scenes::loadNow("dev/play");
    view = findFirst<IngameView>();
    view->IsTestMode = false;
    view->ThemeBonus = {};
  } else {
    auto object = Object::create("play");
    view = object->add<IngameView>();
    view->Renderer = object->add<BareTrack>();
  }
  view->SetLoadingDatas(loadingOf(plan, options));
  view->SetDifficult(options.mode);
  view->Load(false);
}

ScriptedPlay::~ScriptedPlay() {
  // The view lets go of its data while sound and chart library are still there. The settings below
  // are static, so they are put back for the next test.
  if (view) view->Unload();
  if (MiniAudioCS::IsActivate()) MiniAudioCS::TerminateMina();
  seq_close();
  IngameView::IsLogin = IngameView::IsInvincible = false;
  IngameView::DelayMillisecondsMax = 3000;
}

double ScriptedPlay::SecOf(int32_t noteId, double offsetMs) const {
  return double(NoteAt(noteId).SecCali) + offsetMs / 1000;
}

void ScriptedPlay::Press(int finger, int32_t lane, double sec) {
  events_.push_back({sec, finger, TouchPhase::Began, view->Renderer->LaneCenter(lane)});
}
void ScriptedPlay::Move(int finger, int32_t lane, double sec) { MoveTo(finger, view->Renderer->LaneCenter(lane), sec); }
void ScriptedPlay::MoveTo(int finger, Vec2 place, double sec) {
  events_.push_back({sec, finger, TouchPhase::Moved, place});
}
// No place is given: Feed lifts the finger where it was last.
void ScriptedPlay::Release(int finger, double sec) { events_.push_back({sec, finger, TouchPhase::Ended}); }
void ScriptedPlay::PressKey(Key key, double fromSec, double toSec) {
  events_.push_back({.sec = fromSec, .key = key, .isDown = true});
  events_.push_back({.sec = toSec, .key = key, .isDown = false});
}

void ScriptedPlay::Tap(int32_t noteId, double offsetMs) {
  // Neighbouring notes get different fingers, so taps may overlap. Notes ten ids apart share one
  // and need more than 50 ms between them.
  int finger = noteId % 10;
  Press(finger, NoteAt(noteId).ChannelId, SecOf(noteId, offsetMs));
  Release(finger, SecOf(noteId, offsetMs + 50));
}

void ScriptedPlay::Hold(int32_t startId, double pressMs, double releaseMs, int finger) {
  Press(finger, NoteAt(startId).ChannelId, SecOf(startId, pressMs));
  // The release is counted from the last point of the long note, not from its start, so startId
  // must belong to a long note.
  Release(finger, SecOf(NoteAt(startId).LongInfo->Last->Id, releaseMs));
}

void ScriptedPlay::Stutter(double sec, double length) { stutters_.emplace_back(sec, length); }

void ScriptedPlay::Start() {
  // Events already fed are dropped and next_ returns to 0, so one play can be started again with
  // new ones. The sort is stable: events of the same second keep the order in which they were
  // queued. Feed relies on this sorting and stops at the first event that lies ahead.
  events_.erase(events_.begin(), events_.begin() + std::ptrdiff_t(std::exchange(next_, 0)));  // of the last run
  std::ranges::stable_sort(events_, {}, &Event::sec);
  ASSERT_TRUE(game.runUntil([&] { return view->State == IngameView::STATE::Running; }));
}

void ScriptedPlay::Feed(double untilSec) {
  double nowSec = view->Sequencer->Sec();
  for (; next_ < events_.size() && events_[next_].sec <= untilSec; ++next_) {
    auto& event = events_[next_];
    // The stamp carries the event's distance from the chart's present over to the real clock. With
    // the chart at 10 s, an event at 10.004 s is stamped 4000 microseconds from now, so it keeps
    // its exact time even in a long frame.
    auto timeUs = Time::microseconds() + std::llround((event.sec - nowSec) * 1e6);
    if (event.key != Key::None) {
      game.press(event.key, event.isDown, timeUs);
      continue;
    }
    auto& place = places_[event.finger];
    if (event.phase != TouchPhase::Ended) place = event.place;
    // Places are counted from the middle of the track, touches from the corner of the screen.
    game.touch(event.finger, event.phase, place + middle, timeUs);
  }
}

void ScriptedPlay::Step(int framesPerSecond) {
  // A fixed seed and wrapping 32-bit arithmetic give the same uneven frames in every run. The
  // upper 24 bits become a fraction below 1, so a frame lasts 0.8 to 1.2 of its nominal length:
  // 13.3 to 20 ms at 60 a second.
  jitter_ = jitter_ * 1664525 + 1013904223;
  double seconds = (0.8 + 0.4 * (jitter_ >> 8) / double(1 << 24)) / framesPerSecond;
  double now = view->Sequencer->Sec();
  for (auto [sec, length] : stutters_)
    if (sec >= now && sec < now + seconds) seconds = length;
  // The events of the coming frame have to be handed over before the game steps through it.
  Feed(now + seconds);
  game.step(seconds);
}

void ScriptedPlay::RunUntil(int framesPerSecond, double sec) {
  while (view->State == IngameView::STATE::Running && !view->IsPaused && view->Sequencer->Sec() < sec)
    Step(framesPerSecond);
}

void ScriptedPlay::Run(int framesPerSecond) {
  Start();
  // The hour is only a limit; the play normally ends when the view leaves Running or is paused.
  RunUntil(framesPerSecond, 3600);
}
