#include "device/native/mina.h"

#include "tests/device/sounds.h"

namespace {

struct Engine {
  Headless game;
  const Sounds& sounds = Sounds::all();
  Engine() {
    game.step();
    EXPECT_EQ(mina_init(8, 4, 0.04f), MINA_OK);
  }
  ~Engine() { mina_terminate(); }

  int32_t open(bool isStream) {
    auto& path = sounds.path;
    auto length = int32_t(path.size()) + 1;
    return isStream ? mina_buffer_load_from_ov_streaming_from_uri(path.c_str(), length, 4, 2, 0.25f)
                    : mina_buffer_load_from_ov_oneshot_from_uri(path.c_str(), length);
  }
  int32_t play(bool isStream, bool loop = false, float from = 0) {
    int32_t id = open(isStream);
    return isStream ? mina_streaming_play(id, loop, 1, from) : mina_play_advanced(id, loop, 1, from, 0.5f);
  }
  void step(double seconds) {
    for (; seconds > 1e-9; seconds -= 0.1) {
      game.step(std::min(seconds, 0.1));
      mina_update(0.1f);
    }
  }
  // What is heard in a tenth of a second, and the position behind it, in frames.
  std::string next(int32_t play) {
    Audio::rendered();
    step(0.1);
    auto heard = sounds.heard();
    float position = mina_get_sec_time(play);
    return fmt::format("{} {}", heard, position < 0 ? int32_t(position) : std::lround(position * 44100));
  }
};

}  // namespace

class MinaSound : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(, MinaSound, testing::Values(false, true),
                         [](auto& info) { return info.param ? "stream" : "whole"; });

TEST_P(MinaSound, isHeardFromWhereItShould) {
  Engine engine;
  int32_t play = engine.play(GetParam(), false, 0.5f);
  engine.step(0.5);  // it fades in
  EXPECT_EQ(engine.next(play), "44100 48510");
  EXPECT_EQ(engine.next(play), "48510 52920");

  EXPECT_EQ(mina_pause(play), MINA_OK);
  engine.next(play);  // over which the end is faded
  EXPECT_EQ(engine.next(play), "silence 52920");
  EXPECT_EQ(mina_set_sec_time(play, 1.5f), MINA_OK);
  EXPECT_EQ(engine.next(play), "silence 66150");
  EXPECT_EQ(mina_resume(play), MINA_OK);
  EXPECT_EQ(engine.next(play), "66150 70560");
  EXPECT_EQ(mina_set_sec_time(play, 0.25f), MINA_OK);
  EXPECT_EQ(engine.next(play), "11025 15435");

  EXPECT_EQ(mina_set_normalized_time(play, 0.95f), MINA_OK);
  EXPECT_EQ(engine.next(play), fmt::format("83790 {}", MINA_ERR_PLAY_NOT_PLAYING));  // the end
  EXPECT_EQ(mina_get_state(play), MINA_FINISHED);
}
