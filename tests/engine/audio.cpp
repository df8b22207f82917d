/*
 * Pushes known samples into streams, steps the game, and compares what Audio rendered with what
 * was pushed. tone() makes a signal in which each short piece can be found again, and heard()
 * turns a rendered block into the frame where it begins. Audio::rendered() covers what was mixed
 * since it was last asked, so the tests call it once to drop a block they don't care about. The
 * last test runs against the real clock instead, in a process of its own.
 */
#include "engine/audio.h"

#include <cstdlib>

#include "engine/core.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

using namespace std::literals;

namespace {

// Left and right differ, and no two samples nearby are equal.
std::vector<int16_t> tone(int frames, double seconds = 0) {
  std::vector<int16_t> samples;
  for (int i = int(seconds * 44100); frames > 0; ++i, --frames) {
    samples.push_back(int16_t(12000 * std::sin(i * 0.05)));
    // 7 and 20000 share no factor, so this channel repeats after 20000 frames and no sooner, which
    // makes the place of a match certain.
    samples.push_back(int16_t(i * 7 % 20000 - 10000));
  }
  return samples;
}

// "silence", or at which sample of `played` it begins; the last bit may differ.
std::string heard(std::span<const int16_t> played) {
  auto samples = Audio::rendered();
  auto same = [](int a, int b) { return std::abs(a - b) <= 1; };
  // Comes before the search, and an empty block counts as silence too.
  if (std::all_of(samples.begin(), samples.end(), [&](int s) { return same(s, 0); })) return "silence";
  auto found = std::search(played.begin(), played.end(), samples.begin(), samples.end(), same);
  // Two samples make a frame, so a match at sample 8820 is reported as 4410.
  return found == played.end() ? "something else" : fmt::format("{}", (found - played.begin()) / 2);
}

}  // namespace

TEST(Audio, eachStepRendersItsTime) {
  Headless game;
  game.step();
  ASSERT_TRUE(Audio::open());
  auto stream = AudioStream::open(44100, 2);
  auto played = tone(44100);
  stream->push(played);
  int frames = 0;
  for (int i = 1; i <= 40; ++i) {
    EXPECT_EQ(std::lround(stream->played() * 44100), frames);
    game.step(1.0 / 90);
    EXPECT_EQ(heard(played), fmt::format("{}", frames));
    // Where the next step must begin: 490 after the first step, 19600 after the last, well within
    // the 44100 frames pushed.
    frames = 44100 * i / 90;
  }
}

TEST(Audio, streamGoesOnWhereItWas) {
  Headless game;
  auto stream = AudioStream::open(44100, 2);
  auto played = tone(44100);
  auto push = [&](int from, int to) {
    stream->push(std::span(played).subspan(size_t(from) * 2, size_t(to - from) * 2));
  };
  // A step of 0.1 s is 4410 frames; the answer is where the block began and how many frames have
  // been played in all.
  auto step = [&] {
    game.step(0.1);
    return fmt::format("{} {}", heard(played), std::lround(stream->played() * 44100));
  };
  push(0, 5000);
  // The seam at 5000 lies within the second audible step, 4410 to 8820, which must run across it
  // without a gap.
  push(5000, 13230);
  EXPECT_EQ(step(), "0 4410");
  stream->setPaused(true);
  game.step();  // over which a change of the volume is spread
  Audio::rendered();
  EXPECT_EQ(step(), "silence 4410");
  stream->setPaused(false);
  EXPECT_EQ(step(), "4410 8820");
  // With the output closed the stream stands still, and goes on from 8820 once it is open again.
  Audio::close();
  EXPECT_EQ(step(), "silence 8820");
  ASSERT_TRUE(Audio::open());
  EXPECT_EQ(step(), "8820 13230");
  EXPECT_EQ(step(), "silence 13230");  // it has run dry
  push(13230, 17640);
  EXPECT_EQ(step(), "13230 17640");
  EXPECT_EQ(step(), "silence 17640");
  stream->setPaused(true);
  push(17640, 30870);
  EXPECT_EQ(step(), "silence 17640");
  stream->setPaused(false);
  EXPECT_EQ(step(), "17640 22050");
  // The first round clears a running stream, the second a paused one with samples waiting; both
  // must count from 0 again.
  for (int i = 0; i < 2; ++i) {
    stream->clear();
    EXPECT_EQ(step(), "silence 0");
    stream->setPaused(true);
    push(4410, 8820);  // never heard
  }
  stream->clear();
  stream->setPaused(false);
  push(0, 8820);
  EXPECT_EQ(step(), "0 4410");
}

TEST(Audio, tellsWhatWasHeardLast) {
  Headless game;
  auto stream = AudioStream::open(44100, 2);
  auto played = tone(44100);
  std::vector<float> last(1500);
  auto expectAt = [&](int frame) {
    stream->heard(last);
    for (int i = 0; i < 1500; ++i) {
      int at = frame - 1500 + i;
      // The mean of left and right, scaled to lie within -1 and 1: dividing by 2 and by 32768 is
      // dividing by 65536. Places before the start are 0.
      float expected = at < 0 ? 0 : float(played[size_t(at) * 2] + played[size_t(at) * 2 + 1]) / 65536;
      ASSERT_NEAR(last[size_t(i)], expected, 1e-6) << "sample " << i << " at " << frame;
    }
  };
  expectAt(0);
  // heard() tells the samples as they were pushed, so the volume must not matter.
  stream->setVolume(0);
  for (int frame = 0; frame < 8820; frame += 441) {  // in pieces, of which the heard ones are given back
    stream->push(std::span(played).subspan(size_t(frame) * 2, 441 * 2));
    game.step(0.01);
    expectAt(frame + 441);
  }
  stream->clear();
  expectAt(0);
}

TEST(Audio, formatsAndVolume) {
  Headless game;
  auto mono = AudioStream::open(22050, 1);
  mono->setVolume(0.5f);
  mono->push(std::vector<int16_t>(22050, 8000));
  game.step(0.5);
  EXPECT_NEAR(mono->played(), 0.5, 1e-4);
  auto samples = Audio::rendered();
  ASSERT_EQ(samples.size(), 44100u);
  // The left and right sample of frame 10000: mono goes to both sides, and 8000 at half volume is
  // 4000.
  for (size_t i : {20000u, 20001u}) EXPECT_NEAR(samples[i], 4000, 2);
  EXPECT_FALSE(AudioStream::open(44100, 3));
}

TEST(Audio, hoursInTheBackgroundAreNotMixed) {
  Headless game;
  ASSERT_TRUE(Audio::open());
  game.step();
  Audio::rendered();
  // Of the 7200 seconds at most ten are mixed.
  game.step(2 * 3600);
  EXPECT_EQ(Audio::rendered().size(), 2 * 10 * 44100u);
}

// Whatever the machine has, a stream is a clock.
TEST(Audio, playsInRealTime) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a fresh process each: the library looks for cards once
  for (auto drivers : {"none", "null"}) {          // no sound card at all; one that nobody hears
    SCOPED_TRACE(drivers);
    // The child answers through its exit code: 0 if 0.3 s of sound took about that long, a device
    // could be opened where there is one, and an unknown name was refused.
    EXPECT_EXIT(
        {
          setenv("ALSOFT_DRIVERS", drivers, 1);
          Folder home;
          Core::begin({.home = home.path});
          Core::frame();
          auto began = std::chrono::steady_clock::now();
          auto stream = AudioStream::open(44100, 2);
          stream->push(tone(44100));
          while (stream->played() < 0.3) {
            std::this_thread::sleep_for(5ms);
            Core::frame();
          }
          auto took = std::chrono::steady_clock::now() - began;
          bool another = Audio::devices().empty() || Audio::open(Audio::devices()[0]);
          stream.reset();
          Core::end();
          std::exit(took > 299ms && took < 2s && another && !Audio::open("no such device") ? 0 : 1);
        },
        testing::ExitedWithCode(0), "");
  }
}
