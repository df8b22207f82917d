#include "rhythm/rules/lanes.h"

#include "rhythm/long_note.h"
#include "rhythm/rules/timing.h"
#include "tests/rhythm/scripted_play.h"

namespace {

// Lanes 75 wide around the middle of the screen, above them nothing.
struct Fingers {
  Lanes lanes;
  std::vector<Finger> down;
  JudgementTiming timing;
  std::vector<Note*> notes;

  explicit Fingers(Lanes::MODE mode = Lanes::MODE::_4K) {
    Lanes::Places places{
        {-568, -320, 1136, 240},
        {},
        {{-568, -320, 60, 240}, {508, -320, 60, 240}}
    };
    double width = 1016.0 * Lanes::StrideOf(mode) / (mode == Lanes::MODE::_13K ? 13 : 16);
    for (double x = -508; x < 500; x += width) places.lanes.push_back({x, -320, width, 240});
    lanes.Open(mode);
    lanes.Place(places);
  }
  void Put(int32_t id, Vec2 pos, TouchPhase phase) {
    std::erase_if(down, [&](auto& f) { return f.id == id; });
    down.push_back({id, pos, phase, 0, -1});
  }
  std::string Frame() {  // the lanes' states
    lanes.Rest(true);
    lanes.Refresh(down, 1, 0.98f, 0);
    for (auto& touch : lanes.Touches) lanes.Update(*touch, 1, notes, timing);
    std::erase_if(down, [](auto& f) { return f.phase == TouchPhase::Ended; });
    for (auto& finger : down) finger.phase = TouchPhase::Stationary;
    std::string text;
    for (auto& lane : lanes.TouchTrackInfo) text += ".-BMULE"[int32_t(lane.State) + 1];
    return text;
  }
};

constexpr Vec2 first{-400, -230}, second{-150, -230}, last{400, -230}, above{-400, 100};
using enum TouchPhase;

}  // namespace

TEST(PlayLanes, aFingerFromPressToLift) {
  Fingers f;
  f.Put(0, first, Began);
  EXPECT_EQ(f.Frame(), "B...-...-...-");
  EXPECT_EQ(f.Frame(), "U...-...-...-");
  f.Put(0, second, Moved);
  EXPECT_EQ(f.Frame(), "L...M...-...-");
  EXPECT_EQ(f.Frame(), "-...U...-...-");
  f.Put(0, second, Ended);
  EXPECT_EQ(f.Frame(), "-...E...-...-");
  EXPECT_EQ(f.Frame(), "-...-...-...-");
}

TEST(PlayLanes, whatFingersDoBesides) {
  struct Case {
    std::string_view name;
    std::function<void(Fingers&)> before;
    std::string lanes;
  } cases[] = {
      {"the left side counts as the first lane",  [](Fingers& f) { f.Put(0, {-550, -230}, Began); },                              "B...-...-...-"},
      {"the right side as the last",              [](Fingers& f) { f.Put(0, {550, -230}, Began); },                               "-...-...-...B"},
      {"off the lanes and lifted: it lets go",
       [](Fingers& f) { f.Put(0, first, Began), f.Frame(), f.Put(0, above, Moved), f.Frame(), f.Put(0, above, Ended); },
       "E...-...-...-"                                                                                                                           },
      {"off the lanes: still held",               [](Fingers& f) { f.Put(0, first, Began), f.Frame(), f.Put(0, above, Moved); },
       "U...-...-...-"                                                                                                                           },
      {"the device forgets it",                   [](Fingers& f) { f.Put(0, first, Began), f.Frame(), f.down.clear(); },          "E...-...-...-"},
      {"from nowhere into a lane: takes nothing",
       [](Fingers& f) { f.Put(0, above, Began), f.Frame(), f.Put(0, first, Moved); },                                             "-...-...-...-"},
      {"slides and lifts at once",                [](Fingers& f) { f.Put(0, first, Began), f.Frame(), f.Put(0, second, Ended); },
       "L...M...-...-"                                                                                                                           },
      {"one of two fingers on a lane lifts",
       [](Fingers& f) { f.Put(0, first, Began), f.Frame(), f.Put(1, first, Began), f.Frame(), f.Put(0, first, Ended); },
       "U...-...-...-"                                                                                                                           },
  };
  for (auto& c : cases) {
    Fingers f;
    c.before(f);
    EXPECT_EQ(f.Frame(), c.lanes) << c.name;
  }
}

TEST(PlayLanes, sixteenFingers) {
  Fingers f(Lanes::MODE::_13K);
  for (int32_t i = 0; i < 16; ++i) f.Put(i, first, Began);
  f.Put(16, last, Began);
  EXPECT_EQ(f.Frame().back(), '-');
  f.Put(16, last, Ended);
  f.Put(3, first, Ended);
  f.Frame();
  EXPECT_EQ(f.Frame().back(), '-') << "a finger that only lifts plays nothing";
}

TEST(PlayLanes, whatAPressAimsAt) {
  auto noteAt = [](int32_t lane, Vec2 pos, float along) {
    Note note;
    note.IsPlayNote = true;
    note.NoteType = Note::NOTE_TYPE::Default;
    note.ChannelId = lane;
    note.Pos2d = pos;
    note.Pos01 = along;
    note.TouchRect2d = {pos.x - 120, pos.y - 70, 240, 140};
    return note;
  };
  Note near = noteAt(4, {-150, -230}, 1), far = noteAt(8, {-20, -200}, 0.9f);
  struct Case {
    Vec2 touch;
    int32_t key, aimed;
  } cases[] = {
      {{-100, -230}, -1, 4 },
      {{-260, -230}, -1, 4 }, // beside its lane
      {{-30, -210},  -1, 8 },
      {{-260, -230}, 0,  -1}, // a key means its own lane
      {{-150, -230}, 4,  4 },
  };
  for (auto& c : cases) {
    Fingers f;
    f.notes = {&near, &far};
    f.down = {
        {0, c.touch, Began, 0, c.key}
    };
    f.Frame();
    EXPECT_EQ(f.lanes.Touches[0]->AutoAimChannelId, c.aimed) << c.touch.x << " " << c.key;
  }
}

// The lane stays free afterwards, and the rest of a long note is missed.
TEST(PlayLanes, slidingOffALongNote) {
  ScriptedPlay play(chartOf(
                        {
                            {tickOf(2), 0, 4, 0, 11, 0},
                            {tickOf(3), 0, 4, 0, 12, 0},
                            {tickOf(4), 0, 4, 0, 12, 0}
  },
                        7),
                    {});
  play.Press(0, 4, 2.1);
  play.MoveTo(0, {-151, 100}, 2.3);
  play.Release(0, 2.4);
  play.Run(60);
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{2, 0, 0, 1}));
}

TEST(PlayLanes, keysAlone) {
  constexpr std::string_view keys = "dfjk";
  for (int frames : {30, 144}) {
    ScriptedPlay play(chartOfTaps(100, 0.1), {});
    for (int i = 0; i < 100; ++i) play.PressKey(Key(keys[size_t(i % 4)]), play.SecOf(i), play.SecOf(i, 20));
    play.Run(frames);
    EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{0, 0, 0, 100})) << frames;
    EXPECT_EQ(play.view->ComboCountMax, 100u);
  }
}

// A key that is let go in the pause plays again afterwards.
TEST(PlayLanes, aKeyInThePause) {
  ScriptedPlay play(chartOfTaps(4, 1), {});
  play.PressKey(Key('d'), 1, 100);
  play.Start();
  play.RunUntil(60, 1.2);
  EXPECT_TRUE(play.view->Tracks.TouchTrackInfo[0].IsHeld());
  play.view->Pause();
  play.game.step();
  play.game.press(Key('d'), false);
  play.game.step();
  play.view->Resume();
  play.game.run(0.1);
  EXPECT_FALSE(play.view->Tracks.TouchTrackInfo[0].IsHeld());
  play.game.press(Key('d'), true);
  play.game.step();
  EXPECT_TRUE(play.view->Tracks.TouchTrackInfo[0].IsHeld());
}
