#pragma once
#include "rhythm/ingame_view.h"
#include "rhythm/seq/chart_writer.h"
#include "tests/support/test.h"

// The track without its picture: where the notes are, and what the play has asked it to show.
class BareTrack : public Component, public PlayEffects {
 public:
  void UpdateNotePosition(Note&, double viewTopTickReal, int32_t viewDuration, double, double, int32_t) override;
  void PlayRaveComplete(int32_t bonus) override { raveBonuses.push_back(bonus); }
  std::vector<int32_t> raveBonuses;
  FIELDS(BareTrack, Component)
};

// A chart that a script plays with stamped touches, as fast as the frames come. Times of touches are counted in
// milliseconds from when the note has to be hit.
class ScriptedPlay {
 public:
  struct Options {
    IngameView::DIFFICULT_MODE mode = IngameView::DIFFICULT_MODE::Hard;
    IngameCards cards{};  // in front in this order
    bool canBeLost = false;
    std::string song{};       // a file; the test moves the sound engine on
    bool isOnScreen = false;  // with the real renderer
  };
  ScriptedPlay(const ChartPlan&, Options);
  ~ScriptedPlay();

  // Fingers of a script are told apart by their numbers.
  void Press(int finger, int32_t lane, double sec);  // seconds of the chart
  void Move(int finger, int32_t lane, double sec);
  void MoveTo(int finger, Vec2 place, double sec);
  void Release(int finger, double sec);
  void PressKey(Key, double fromSec, double toSec);

  void Tap(int32_t noteId, double offsetMs);  // for 50 ms
  void Hold(int32_t startId, double pressMs, double releaseMs, int finger = 0);
  double SecOf(int32_t noteId, double offsetMs = 0) const;
  Note& NoteAt(int32_t id) const { return (*view->Notes)[size_t(id)]; }

  void Stutter(double sec, double length = 0.2);  // the frame at this second lasts that long

  void Start();                   // until the clock runs
  void Run(int framesPerSecond);  // uneven frames, to the end
  void RunUntil(int framesPerSecond, double sec);

  Headless game;
  Ref<IngameView> view;

 private:
  struct Event {
    double sec;
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 place{};
    Key key = Key::None;
    bool isDown = false;
  };
  std::vector<Event> events_;
  size_t next_ = 0;
  std::vector<std::pair<double, double>> stutters_;
  uint32_t jitter_ = 1;
  std::map<int, Vec2> places_;
  void Step(int framesPerSecond);
  void Feed(double untilSec);
};

Shared<IngameLoadingDatas> loadingOf(const ChartPlan&, ScriptedPlay::Options);
ChartPlan chartOfTaps(int32_t count, double secondsApart);  // at 120 beats per minute, on four lanes in turn
ChartPlan longNoteAndTap();                                 // on lane 4, at the seconds 2, 3 and 4, and 4.5
ChartPlan chartOf(std::vector<ChartFile::Event>, double seconds);
int32_t tickOf(double sec);  // in these charts
