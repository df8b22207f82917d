/*
 * Plays charts whose frames stall or that are paused halfway, and compares the judgements with
 * what the scripted fingers or keys deserve. Stalls are planned before the run. For a pause the
 * play is stepped to a given second, paused, touched by hand while the game goes on, and resumed.
 * Tests of stalls repeat the same script at three frame rates, since the result must not depend on
 * where the frames fall.
 */
#include "tests/rhythm/scripted_play.h"

// A frame that takes long, or a pause, must not cost what the player has hit.

namespace {

constexpr int frameRates[] = {30, 60, 144};

// One letter for each note, in the order of the chart, picked by the judgement's number from 0 to
// 4. For a long note of three parts and a tap, "SGGS" means that the second and third part were
// judged lower.
std::string judgementsOf(const ScriptedPlay& play) {
  std::string text;
  for (auto& note : *play.view->Notes) text += "MGPS-"[int32_t(note.Judge)];
  return text;
}

}  // namespace

TEST(InterruptedPlay, fastTapsInLongFrames) {
  for (bool isOnKeys : {false, true})
    for (bool isOneLane : {false, true})
      for (int frames : frameRates) {
        auto plan = chartOfTaps(60, 0.1);
        if (isOneLane)
          for (auto& event : plan.events) event.channel = 4;
        ScriptedPlay play(plan, {});
        for (int i = 0; i < 60; ++i) {
          int32_t lane = play.NoteAt(i).ChannelId;
          if (isOnKeys) {
            // Lanes are four apart: 0, 4, 8 and 12 become d, f, j and k.
            play.PressKey(Key("dfjk"[lane / 4]), play.SecOf(i), play.SecOf(i, 40));
          } else {
            // Five fingers take turns, so one is lifted for 460 ms before it is needed again.
            play.Press(i % 5, lane, play.SecOf(i));
            play.Release(i % 5, play.SecOf(i, 40));
          }
        }
        for (double sec = 1.5; sec < 8; sec += 0.73) play.Stutter(sec);
        play.Run(frames);
        EXPECT_EQ(judgementsOf(play), std::string(60, 'S'))
            << frames << " frames, keys " << isOnKeys << ", one lane " << isOneLane;
      }
}

TEST(InterruptedPlay, aHeldNoteInALongFrame) {
  for (int frames : frameRates)
    for (double sec : {2.0, 2.3, 2.86, 3.5, 3.75}) {
      ScriptedPlay play(longNoteAndTap(), {});
      play.Hold(0, 0, 50);
      play.Tap(3, 0);
      play.Stutter(sec, 0.5);
      play.Run(frames);
      EXPECT_EQ(judgementsOf(play), "SSSS") << frames << " frames, at " << sec;
    }
}

TEST(InterruptedPlay, aLongNoteIsLetGoAndTakenUpAgain) {
  for (int frames : frameRates)
    for (double heldMs : {10, 40, 80, 300}) {
      ScriptedPlay play(longNoteAndTap(), {});
      play.Press(0, 4, play.SecOf(0));
      play.Release(0, play.SecOf(0, heldMs));
      // Taking the note up again saves its other parts from a miss but not from the lower
      // judgement, however short the first hold was.
      play.Press(0, 4, 2.7);
      play.Release(0, play.SecOf(2, 50));
      play.Tap(3, 0);
      play.Run(frames);
      EXPECT_EQ(judgementsOf(play), "SGGS") << frames << " frames, held for " << heldMs;
    }
}

// The finger may stay, or come back while the player is counted in: it holds what it held, and presses nothing.
TEST(InterruptedPlay, aPauseOnALongNote) {
  for (bool isLifted : {false, true})
    for (int finger : {0, 5})
      for (double sec : {2.3, 3.05, 3.6}) {
        ScriptedPlay play(longNoteAndTap(), {});
        play.Hold(0, 0, 50);
        play.Tap(3, 0);
        play.Start();
        play.RunUntil(60, sec);
        // The offset turns the lane's centre into the coordinates that touches use.
        Vec2 place = play.view->Renderer->LaneCenter(4) + Vec2{568, 320};
        play.view->Pause();
        play.game.run(0.3);
        if (isLifted) {
          play.game.touch(0, TouchPhase::Ended, place);
          play.game.run(0.3);
          play.game.touch(finger, TouchPhase::Began, place);
          play.game.run(0.3);
        }
        play.view->Resume();
        play.RunUntil(60, 3600);
        EXPECT_EQ(judgementsOf(play), "SSSS") << "at " << sec << ", lifted " << isLifted << ", finger " << finger;
      }
}

TEST(InterruptedPlay, aPauseHitsNothing) {
  auto plan = chartOf(
      {
          {tickOf(2), 0, 0, 0, 11, 0},
          {tickOf(3), 0, 4, 0, 12, 0},
          {tickOf(4), 0, 8, 0, 12, 0}
  },
      7);
  ScriptedPlay play(plan, {});
  play.Press(0, 0, play.SecOf(0));
  play.Start();
  // Just 20 ms before the second part, close enough for a hit if lifting the finger during the
  // pause counted for it. It lies in another lane, so it is missed, and the third part with it.
  play.RunUntil(60, play.SecOf(1, -20));  // the finger is still on the first lane
  play.view->Pause();
  play.game.run(0.3);
  play.game.touch(0, TouchPhase::Ended, play.view->Renderer->LaneCenter(0) + Vec2{568, 320});
  play.game.run(0.3);
  play.view->Resume();
  play.RunUntil(60, 3600);
  EXPECT_EQ(judgementsOf(play), "SMM");
}

TEST(InterruptedPlay, aKeyHeldOverAPause) {
  ScriptedPlay play(longNoteAndTap(), {});
  // The pause at 2.5 falls into this hold. The key isn't pressed anew afterwards, so the play has
  // to remember that it is down.
  play.PressKey(Key('f'), play.SecOf(0), play.SecOf(2, 50));
  play.PressKey(Key('f'), play.SecOf(3), play.SecOf(3, 50));
  play.Start();
  play.RunUntil(60, 2.5);
  play.view->Pause();
  play.game.run(1);
  play.view->Resume();
  play.RunUntil(60, 3600);
  EXPECT_EQ(judgementsOf(play), "SSSS");
}
