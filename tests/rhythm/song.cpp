/*
 * Checks that the song is heard at the second which the chart's clock demands. SongDrift is tried
 * alone with made-up positions. The other tests run a whole play with the sound engine, interrupt
 * it in different ways and then measure the sound that came out. PlayWithSong carries both along
 * in frames of 0.02 seconds, the game first and the sound after it.
 */
#include "app/system_control.h"
#include "device/audio/mini_audio.h"
#include "rhythm/ports.h"
#include "rhythm/rules/song_drift.h"
#include "tests/device/sounds.h"
#include "tests/rhythm/scripted_play.h"

TEST(SongDrift, movesASongThatStaysOff) {
  // A distance of 0.04 is left alone, one of 0.06 is corrected once it has lasted 20 frames. A
  // song that lags at 9.94 is sent to 10 + 0.06 / 2 = 10.03; one that is ahead goes to 10 itself.
  struct Case {
    float actual;
    std::optional<float> seek;  // in the 21st frame
  } cases[] = {
      {9.96f,  std::nullopt},
      {10.04f, std::nullopt},
      {9.94f,  10.03f      }, // half the lag further
      {10.06f, 10.f        }
  };
  for (auto& c : cases) {
    SongDrift drift;
    for (int frame = 1; frame <= 20; frame++) EXPECT_FALSE(drift.Correction(10, c.actual));
    auto seek = drift.Correction(10, c.actual);
    EXPECT_EQ(seek.has_value(), c.seek.has_value());
    EXPECT_NEAR(seek.value_or(0), c.seek.value_or(0), 1e-5);
    // After a correction the count starts again, so the next frame asks for none.
    EXPECT_FALSE(drift.Correction(10, c.actual));
  }
}

namespace {

// A play whose song begins at the first second of the chart.
struct PlayWithSong {
  static constexpr float start = 1;
  ScriptedPlay play;
  // Refers into play, which must therefore be declared, and so built, before it.
  IngameView& view = *play.view;

  static ChartPlan chart() {
    ChartPlan plan = chartOf(
        {
            {tickOf(start), 0, 31, 1, 0, 0},
            {tickOf(6),     0, 0,  0, 0, 0}
    },
        8);
    // The first event names channel 31 and object 1, and the reader refuses events whose channel
    // or object is unknown.
    plan.channels.push_back({31, 0});
    plan.objects.push_back({1, 0, ""});
    return plan;
  }
  PlayWithSong() : play(chart(), {.song = Sounds::all().path}) { play.Start(); }

  void Run(double seconds) {
    // Rounded, so that a product just below a whole number loses no frame: 0.7 seconds are 35.
    for (int frames = int(std::lround(seconds * 50)); frames > 0; frames--) {
      play.game.step(0.02);
      MiniAudioCS::Update(0.02f);
    }
  }
  // Half a frame of tolerance ends the run at the frame nearest to sec. The sequencer must be
  // moving, or this never returns.
  void RunUntil(double sec) {
    while (view.Sequencer->Sec() < sec - 0.01) Run(0.02);
  }
  // How far the song that is heard lies off the clock. None: silence.
  std::optional<double> Off() {
    Audio::rendered();
    // Taken before the frames run, because the place heard is that at which this stretch of sound
    // began.
    double clock = view.AudioSyncSec();
    Run(0.1);
    auto heard = Sounds::all().heard();
    if (heard == "silence") return std::nullopt;
    // The place is heard in samples, 44100 to the second. A positive result means that the song is
    // ahead.
    return std::stod(heard) / 44100 - clock;
  }
};

}  // namespace

TEST(Song, soundsAtTheClocksSecond) {
  using Step = void (*)(PlayWithSong&);
  // The game ends the sound engine before it tells the scene, and starts it again before the scene comes back.
  Step suspend = [](PlayWithSong& test) {
    MiniAudioCS::TerminateMina();
    test.view.AppSuspend();
  };
  Step comeBack = [](PlayWithSong& test) {
    MiniAudioCS::InitMina();
    test.view.AppResume();
    test.view.Resume();
    // Back before the song's first second, nothing may sound yet. The measuring itself takes
    // another tenth of a second.
    if (test.view.Sequencer->Sec() < test.start) EXPECT_FALSE(test.Off());
  };
  Step nothing = [](PlayWithSong&) {}, pause = [](PlayWithSong& test) { test.view.Pause(); },
       resume = [](PlayWithSong& test) { test.view.Resume(); },
       interrupt = [](PlayWithSong&) { SystemControl::OnAudioInterruptBeginCallback(); },
       interruptPaused =
           [](PlayWithSong& test) {
             test.view.Pause();
             SystemControl::OnAudioInterruptBeginCallback();
             test.Run(0.1);
             test.view.Resume();  // in silence
           },
       resumeInTheCall =
           [](PlayWithSong& test) {  // by the menu, which the interruption has opened
             // The play goes on while the interruption lasts, so the song has to join it later at
             // the clock's place, not where it broke off.
             test.view.Resume();
             test.Run(0.4);
             SystemControl::OnAudioInterruptEndCallback();
           },
       endInterruption = [](PlayWithSong&) { SystemControl::OnAudioInterruptEndCallback(); },
       goOn = [](PlayWithSong& test) {
         SystemControl::OnAudioInterruptEndCallback();
         test.view.Resume();
       };
  struct Case {
    const char* what;
    double at;  // second of the chart
    Step leave, comeBack;
  } cases[] = {
      {"nothing happens",                          1.2, nothing,         nothing        },
      {"paused",                                   1.2, pause,           resume         },
      {"in the background",                        1.2, suspend,         comeBack       },
      {"in the background before it began",        0.5, suspend,         comeBack       },
      {"interrupted",                              1.2, interrupt,       goOn           },
      {"interrupted, and resumed",                 1.2, interrupt,       resumeInTheCall},
      {"interrupted before it began, and resumed", 0.8, interrupt,       resumeInTheCall},
      {"interrupted in a pause, and resumed",      1.2, interruptPaused, endInterruption},
  };
  for (auto& c : cases) {
    PlayWithSong test;
    test.RunUntil(c.at);
    c.leave(test);
    test.Run(0.7);
    c.comeBack(test);
    test.RunUntil(2.2);
    auto off = test.Off();
    // Silence must end the test here, as the next line reads the value.
    ASSERT_TRUE(off) << c.what;
    EXPECT_NEAR(*off, 0, 0.001) << c.what;
  }
}

TEST(Song, beginsEarlierForSlowEarphones) {
  RhythmPorts::IsBluetooth = [] { return true; };
  RhythmPorts::BluetoothEarphonesDelayTime = [] { return 0.3f; };
  {
    PlayWithSong test;
    test.view.ResyncNotes();  // the calibration does so as it begins
    test.RunUntil(1.5);
    // The song starts at second 1 and is brought forward by the delay of 0.3, so its clock is 1 -
    // 0.3 = 0.7 behind the chart's.
    EXPECT_NEAR(test.view.AudioSyncSec(), test.view.Sequencer->Sec() - 0.7, 1e-4);
    EXPECT_NEAR(test.Off().value_or(-1), 0, 0.001);
  }
  // The ports are global. They are put back after the block, when the play that asks them is gone.
  RhythmPorts::IsBluetooth = nullptr;
  RhythmPorts::BluetoothEarphonesDelayTime = nullptr;
}
