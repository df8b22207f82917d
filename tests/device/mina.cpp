/*
 * Drives the mina_ functions on a game without a display and compares what is rendered, and where
 * a play says it is, with frame numbers. An Engine starts the library with 8 buffers and 4 plays
 * and ends it again after the test. Time passes when a test steps the game, and mina_update
 * refills the streams, so a test can name exact frames or let a stream run dry. The reference
 * sound has 44100 frames a second and lasts two seconds: 0.5 is frame 22050 and the end is frame
 * 88200.
 */
#include "device/native/mina.h"

#include <AL/al.h>

#include <fstream>

#include "tests/device/sounds.h"
#include "tests/support/allocations.h"

namespace {

// The order matters: game is built first and stepped once before mina_init, and mina_terminate
// runs in the destructor body, before the members go.
struct Engine {
  Headless game;
  const Sounds& sounds = Sounds::all();
  Engine() {
    game.step();
    EXPECT_EQ(mina_init(8, 4, 0.04f), MINA_OK);
  }
  ~Engine() { mina_terminate(); }

  // The length handed over counts the closing zero, hence the plus one. A stream is asked for with
  // 4 pieces of 0.25 s, so one second at most lies ready. The result is a buffer id for a whole
  // sound but a play id for a stream.
  int32_t open(bool isStream) {
    auto& path = sounds.path;
    auto length = int32_t(path.size()) + 1;
    return isStream ? mina_buffer_load_from_ov_streaming_from_uri(path.c_str(), length, 4, 2, 0.25f)
                    : mina_buffer_load_from_ov_oneshot_from_uri(path.c_str(), length);
  }
  // Opens the sound anew on each call, so a whole sound uses up a buffer as well as a play, while
  // a stream is started under the id it was opened with.
  int32_t play(bool isStream, bool loop = false, float from = 0) {
    int32_t id = open(isStream);
    return isStream ? mina_streaming_play(id, loop, 1, from) : mina_play_advanced(id, loop, 1, from, 0.5f);
  }
  void step(double seconds) {
    // Subtracting 0.1 again and again leaves a rounding rest, which the 1e-9 keeps from becoming
    // one more step. 1.75 makes 17 steps of 0.1 and one of 0.05. The small steps let mina_update
    // refill a stream well before its one second is used up.
    for (; seconds > 1e-9; seconds -= 0.1) {
      game.step(std::min(seconds, 0.1));
      mina_update(0.1f);
    }
  }
  // What is heard in a tenth of a second, and the position behind it, in frames.
  std::string next(int32_t play) {
    // What was rendered earlier is taken out and dropped, so that heard covers just the step that
    // follows.
    Audio::rendered();
    step(0.1);
    auto heard = sounds.heard();
    float position = mina_get_sec_time(play);
    // A negative position is an error code and is printed as it is. Otherwise seconds become
    // frames, rounded because a float is not exact: 1.1 s gives 48510.
    return fmt::format("{} {}", heard, position < 0 ? int32_t(position) : std::lround(position * 44100));
  }
};

}  // namespace

// False plays the sound decoded whole, true plays it as a stream; the same frames are expected of
// both.
class MinaSound : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(, MinaSound, testing::Values(false, true),
                         [](auto& info) { return info.param ? "stream" : "whole"; });

TEST_P(MinaSound, isHeardFromWhereItShould) {
  Engine engine;
  // Starts at frame 22050. The half second stepped next brings it to 44100, and a tenth of a
  // second is 4410 frames, so the first call of next ends at 48510.
  int32_t play = engine.play(GetParam(), false, 0.5f);
  engine.step(0.5);  // it fades in
  EXPECT_EQ(engine.next(play), "44100 48510");
  EXPECT_EQ(engine.next(play), "48510 52920");

  EXPECT_EQ(mina_pause(play), MINA_OK);
  engine.next(play);  // over which the end is faded
  // The fade does not move the position: it stays at 52920, where the pause was asked for.
  EXPECT_EQ(engine.next(play), "silence 52920");
  // Seeks made during a pause keep it paused, and the last one counts: 1.5 s is frame 66150.
  EXPECT_EQ(mina_set_sec_time(play, 0), MINA_OK);
  EXPECT_EQ(mina_set_sec_time(play, 1.5f), MINA_OK);
  EXPECT_EQ(engine.next(play), "silence 66150");
  EXPECT_EQ(mina_resume(play), MINA_OK);
  EXPECT_EQ(engine.next(play), "66150 70560");
  EXPECT_EQ(mina_set_sec_time(play, 0.25f), MINA_OK);
  EXPECT_EQ(engine.next(play), "11025 15435");

  // 0.95 of two seconds is 1.9 s, frame 83790, which leaves one tenth to hear. The play is over
  // when next asks for its position, so an error code stands in its place.
  EXPECT_EQ(mina_set_normalized_time(play, 0.95f), MINA_OK);
  EXPECT_EQ(engine.next(play), fmt::format("83790 {}", MINA_ERR_PLAY_NOT_PLAYING));  // the end
  EXPECT_EQ(mina_get_state(play), MINA_FINISHED);
}

TEST_P(MinaSound, loops) {
  Engine engine;
  int32_t play = engine.play(GetParam(), true);
  engine.step(1.9);
  // 83790 + 4410 = 88200 is the whole length, reported as 0 because the loop has begun again.
  EXPECT_EQ(engine.next(play), "83790 0");
  EXPECT_EQ(engine.next(play), "0 4410");
  // 0.1 s has been played since the wrap, so 1.75 more make 1.85 s, frame 81585, and the next
  // tenth ends at 1.95 s. Switching the loop off this near to the end must still finish the play
  // at 2 s.
  engine.step(1.75);
  EXPECT_EQ(engine.next(play), "81585 85995");
  EXPECT_EQ(mina_is_loop(play), MINA_OK);
  EXPECT_EQ(mina_set_loop(play, false), MINA_OK);  // its beginning waits already
  engine.step(0.1);
  EXPECT_EQ(mina_get_state(play), MINA_FINISHED);
  engine.next(play);
  EXPECT_EQ(engine.next(play), fmt::format("silence {}", MINA_ERR_PLAY_NOT_PLAYING));

  // The other way round, a loop switched on at 1.5 s still catches the end: 1.5 + 0.9 = 2.4 s
  // wraps to 0.4 s, frame 17640.
  play = engine.play(GetParam());
  engine.step(1.5);
  mina_set_loop(play, true);
  engine.step(0.9);
  EXPECT_EQ(engine.next(play), "17640 22050");
}

TEST_P(MinaSound, startsWhereItIsSane) {
  constexpr float none = std::numeric_limits<float>::quiet_NaN();
  // A start that is negative or NaN becomes frame 0. A negative volume is silent, though the
  // position still moves to 4410. A start at or past the end gives a valid play id, but the play
  // is over when its position is asked for, hence -10205. 1e9 s would be 4.41e13 frames, more than
  // 32 bits hold.
  struct {
    float from, volume;
    const char* heard;
  } cases[] = {
      {-1,   1,  "0 4410"        },
      {none, 2,  "0 4410"        },
      {0,    -1, "silence 4410"  },
      {2,    1,  "silence -10205"},
      {1e9f, 1,  "silence -10205"}
  };
  Engine engine;
  for (auto& c : cases) {
    SCOPED_TRACE(c.from);
    int32_t id = engine.open(GetParam());
    int32_t play = GetParam() ? mina_streaming_play(id, false, c.volume, c.from)
                              : mina_play_advanced(id, false, c.volume, c.from, 0.5f);
    EXPECT_GE(play, 0);
    EXPECT_EQ(engine.next(play), c.heard);
    mina_stop(play);
    engine.next(play);  // over which the end is faded
    mina_buffer_release_all();
  }
}

TEST(Mina, monoSoundsMove) {
  Engine engine;
  auto path = Paths::cache() / "mono.ogg";
  // A sine of 0.4 of full scale peaks near 0.4 * 32767 = 13107, hence the 13100 below. At 3000
  // radians a second it runs through some 95 periods in 0.2 s, so its peak is met.
  writeVideo(path, {.pictures = 60,
                    .sound = [](double at) { return std::array{float(0.4 * std::sin(at * 3000)), 0.f}; },
                    .isMono = true});
  int32_t buffer = mina_buffer_load_from_ov_oneshot_from_uri(path.c_str(), int32_t(path.string().size()) + 1);
  struct {
    float pan;
    int left, right;
  } cases[] = {
      {0,    13100, 0    },
      {0.5f, 13100, 13100},
      {1,    0,     13100},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.pan);
    int32_t play = mina_play_advanced(buffer, 0, 1, 0, c.pan);
    // The first 0.2 s holds the fade-in and is thrown away; the second is measured.
    engine.step(0.2);
    Audio::rendered();
    engine.step(0.2);
    std::array<int, 2> peaks{};
    auto heard = Audio::rendered();
    // Samples alternate between left and right, so even indices are the left side.
    for (size_t i = 0; i < heard.size(); i++) peaks[i % 2] = std::max(peaks[i % 2], std::abs(int(heard[i])));
    EXPECT_NEAR(peaks[0], c.left, 300);
    EXPECT_NEAR(peaks[1], c.right, 300);
    mina_stop(play);
  }
}

TEST(Mina, streamThatRunsDryGoesOn) {
  Engine engine;
  int32_t play = engine.play(true);
  mina_update(0);         // one second is ready
  // The game is stepped without mina_update, so nothing refills the stream: it plays its one
  // second and stands at 1 although 1.5 s have passed.
  engine.game.step(1.5);  // the program was busy
  EXPECT_EQ(mina_get_state(play), MINA_STATE_STREAMING_BUFFER_EMPTY);
  EXPECT_EQ(mina_get_sec_time(play), 1);
  // Pausing and resuming are accepted while the stream is empty. After the refill it goes on at
  // frame 44100, so the gap delays the sound but skips none of it.
  EXPECT_EQ(mina_pause(play), MINA_OK);
  EXPECT_EQ(mina_resume(play), MINA_OK);
  mina_update(0);
  EXPECT_EQ(engine.next(play), "44100 48510");
}

// As whole sounds and as a stream, whose owner hears when it is done with them.
TEST(Mina, soundsFromMemory) {
  Engine engine;
  std::ifstream in(engine.sounds.path, std::ios::binary);
  std::string ogg(std::istreambuf_iterator<char>(in), {});
  auto size = int32_t(ogg.size());
  auto& samples = engine.sounds.samples;
  auto pcmSize = int32_t(samples.size() * sizeof(int16_t));
  // The tag comes back as it was given, here the address of released. The bytes behind a stream
  // must stay alive until this call.
  auto note = [](int32_t play, void* tag) { static_cast<std::vector<int32_t>*>(tag)->push_back(play); };
  std::vector<int32_t> released;
  auto stream = [&](const void* ov, int32_t pieces) {
    return mina_buffer_load_from_ov_streaming(ov, size, note, &released, pieces, 2, 0.25f);
  };

  int32_t whole = mina_play(mina_buffer_load(samples.data(), pcmSize, AL_FORMAT_STEREO16, 44100), 0, 1);
  int32_t decoded = mina_play(mina_buffer_load_from_ov_oneshot(ogg.data(), size), 0, 1);
  int32_t streamed = mina_streaming_play(stream(ogg.data(), 4), 0, 1, 0);
  // All three would sound at once and mix, so they are paused together and resumed one by one.
  // Each is then at 22050 after half a second, however late its turn comes.
  mina_pause_all(true);
  for (int32_t play : {whole, decoded, streamed}) {
    mina_resume(play);
    engine.step(0.5);
    EXPECT_EQ(engine.next(play), "22050 26460");
    EXPECT_TRUE(released.empty());
    mina_stop(play);
    engine.next(play);  // over which the end is faded
  }
  // The stream alone reports, with its play id; the two whole sounds were given no callback.
  EXPECT_EQ(released, std::vector{streamed});

  // Four one-byte samples at 4 a second last one second.
  uint8_t narrow[] = {0, 128, 255, 128};
  EXPECT_EQ(mina_buffer_info(mina_buffer_load(narrow, 4, AL_FORMAT_MONO8, 4))->secTimeLength, 1);
  // The calls run from top to bottom while the table is built. In the last row the bytes are no
  // Ogg either, so its code shows that the missing callback is noticed before the content is
  // judged.
  struct {
    int32_t code, expected;
  } cases[] = {
      {mina_buffer_load(narrow, 4, AL_FORMAT_MONO8, 0), MINA_ERR_IO_NOT_SUPPORT},
      {mina_buffer_load(narrow, 4, 7, 44100), MINA_ERR_IO_NOT_SUPPORT},
      {mina_buffer_load(nullptr, 4, AL_FORMAT_MONO8, 44100), MINA_ERR_IO_BUFFER_IS_NULL},
      {mina_buffer_load_from_ov_oneshot(nullptr, 4), MINA_ERR_IO_BUFFER_IS_NULL},
      {mina_buffer_load_from_ov_oneshot(narrow, 4), MINA_ERR_OV_FAIL},
      {stream(nullptr, 4), MINA_ERR_IO_BUFFER_IS_NULL},
      {stream(ogg.data(), 33), MINA_ERR_STREAMING_TOO_MANY_COUNT},
      {mina_buffer_load_from_ov_streaming(narrow, 4, nullptr, nullptr, 4, 2, 1), MINA_ERR_STREAMING_INVALID_CALLBACK},
  };
  for (auto& c : cases) EXPECT_EQ(c.code, c.expected);
  EXPECT_EQ(released.size(), 1u);  // what fails leaves the bytes with their owner
}

TEST(Mina, tellsOfItself) {
  Engine engine;
  int32_t stream = engine.play(true);
  MINAUDIO_STREAMING_ADVANCED_INFO info;
  EXPECT_EQ(mina_streaming_debug_dump(stream, &info), MINA_OK);
  EXPECT_NE(info.streamingBuffers[1], 0);
  // Of the 4 pieces asked for, 2 are loaded when the play starts and 2 wait for an update. The
  // limit of 32 is why soundsFromMemory has 33 pieces refused.
  EXPECT_EQ(
      (std::vector<int>{info.streamingBufferCountFixed, info.streamingBufferCount, info.streamingBufferForceLoadCount,
                        info.streamingBufferNeedFillCount, info.streamingBufferLimit, info.streamingBufferCountDebug}),
      (std::vector{4, 2, 2, 2, 32, 2}));
  EXPECT_EQ(mina_streaming_debug_dump(engine.play(false), &info), MINA_ERR_STREAMING_NOT_STREAMING);

  // The master volume mutes the output without touching the play: its own volume stays 1, and two
  // steps of 0.1 s bring it to frame 8820.
  mina_volume_master(0);
  engine.step(0.1);
  EXPECT_EQ(engine.next(stream), "silence 8820");
  EXPECT_EQ(mina_get_volume(stream), 1);
  mina_volume_master(1);

  uint64_t before = mina_time_ms();
  mina_sleep(1);  // no time for the game, which is stepped
  engine.step(0.5);
  EXPECT_EQ(mina_time_ms(), before + 500);
  EXPECT_FLOAT_EQ(mina_get_async_framerate(), 0.04f);
  EXPECT_FALSE(mina_is_updating());
  EXPECT_EQ(mina_update_async_start_waiting(), MINA_INVALID_ID);  // there is no thread without a display
  EXPECT_TRUE(mina_device_selected_name());
  EXPECT_GT(mina_device_selected_play_limit_mono(), 32);
  EXPECT_GE(mina_device_selected_play_limit_stereo(), 0);
  mina_device_info_load();
  mina_device_info_close();
  EXPECT_EQ(mina_device_get_count(), 0);
}

TEST(Mina, codes) {
  Engine engine;
  auto load = [](bool isStream, const std::string& uri) {
    auto size = int32_t(uri.size()) + 1;
    return isStream ? mina_buffer_load_from_ov_streaming_from_uri(uri.c_str(), size, 4, 2, 0.25f)
                    : mina_buffer_load_from_ov_oneshot_from_uri(uri.c_str(), size);
  };
  Folder folder;
  auto file = [&](const char* name, std::string_view content) {
    std::ofstream(folder.path / name, std::ios::binary) << content;
    return (folder.path / name).string();
  };
  std::ifstream in(engine.sounds.path, std::ios::binary);
  std::string whole(std::istreambuf_iterator<char>(in), {});
  // An opened sound has an id of 0 or more, which std::min turns into 0, while a failure keeps its
  // negative code. A folder and an empty file do exist, so they fail as sounds and not as missing
  // files.
  struct {
    std::string uri;
    int32_t code;  // 0: it opens
  } files[] = {
      {engine.sounds.path, 0},
      {"file://" + engine.sounds.path, 0},
      {"jar:soundfx/easy.a.bytes", 0},
      {"nothing", MINA_ERR_IO_NOT_FOUND},
      {"", MINA_ERR_IO_NOT_FOUND},
      {folder.path, MINA_ERR_OV_FAIL},
      {file("empty", ""), MINA_ERR_OV_FAIL},
      {file("text", std::string(9999, 'x')), MINA_ERR_OV_FAIL},
      {file("headers", whole.substr(0, 4200)), MINA_ERR_OV_FAIL},
      {file("cut", whole.substr(0, whole.size() * 3 / 4)), 0},
  };
  for (auto& f : files)
    for (bool isStream : {false, true}) {
      SCOPED_TRACE(f.uri);
      int32_t id = load(isStream, f.uri);
      EXPECT_EQ(std::min(id, 0), f.code);
      // A stream's id is a play and is stopped, a whole sound's is a buffer and is released.
      // Otherwise the four streams that open would hold all 4 plays, and engine.open(true) below
      // would fail.
      if (id >= 0) isStream ? mina_stop(id) : mina_buffer_release(id);
    }

  int32_t waits = engine.open(true), buffer = engine.open(false), stopped = mina_play_advanced(buffer, 0, 1, 0, 0.5f);
  mina_stop(stopped);
  // The rows are a stream opened but not started, a play that is over, and two ids that were not
  // given out. The pause column also serves for resuming, and volume for seeking, position,
  // looping and panning.
  struct {
    int32_t play, state, pause, volume, valid;
  } plays[] = {
      {waits,   MINA_ERR_STREAMING_NOT_PLAYING, MINA_ERR_STREAMING_NOT_PLAYING, MINA_OK,                   MINA_OK                   },
      {stopped, MINA_FINISHED,                  MINA_ERR_PLAY_NOT_PLAYING,      MINA_ERR_PLAY_NOT_PLAYING, MINA_ERR_PLAY_INVALID_PLAY},
      {-1,      MINA_ERR_PLAY_INVALID_PLAY,     MINA_ERR_PLAY_NOT_PLAYING,      MINA_ERR_PLAY_NOT_PLAYING,
       MINA_ERR_PLAY_INVALID_PLAY                                                                                                    },
      {1 << 30, MINA_ERR_PLAY_INVALID_PLAY,     MINA_ERR_PLAY_NOT_PLAYING,      MINA_ERR_PLAY_NOT_PLAYING,
       MINA_ERR_PLAY_INVALID_PLAY                                                                                                    },
  };
  // In the second round the library is down, so the same ids must all be invalid. mina_terminate
  // is then called again, and once more by ~Engine, so it has to bear repetition.
  for (bool isUp : {true, false}) {
    for (auto& p : plays) {
      SCOPED_TRACE(fmt::format("{} {}", p.play, isUp));
      auto expected = [&](int32_t code) { return isUp ? code : MINA_ERR_PLAY_INVALID_PLAY; };
      EXPECT_EQ(mina_get_state(p.play), expected(p.state));
      EXPECT_EQ(mina_pause(p.play), expected(p.pause));
      EXPECT_EQ(mina_resume(p.play), expected(p.pause));
      EXPECT_EQ(mina_volume(p.play, 1), expected(p.volume));
      EXPECT_EQ(mina_set_sec_time(p.play, 0), expected(p.volume));
      // The position is a float that also carries error codes. For the waiting stream the seek
      // just above makes it 0, which is MINA_OK.
      EXPECT_EQ(int32_t(mina_get_sec_time(p.play)), expected(p.volume));
      EXPECT_EQ(mina_set_loop(p.play, 1), expected(p.volume));
      EXPECT_EQ(mina_panning(p.play, 0), expected(p.volume));
      // The key that fits a play is its id shifted right by 8.
      EXPECT_EQ(mina_is_valid(p.play, p.play >> 8), expected(p.valid));
    }
    EXPECT_EQ(mina_is_activated(), isUp);
    if (isUp) EXPECT_EQ(mina_init(8, 4, 0.04f), MINA_ERR_INIT_ALREADY);
    mina_terminate();
  }
  for (bool isStream : {false, true}) EXPECT_EQ(engine.open(isStream), MINA_ERR_LOAD_AL_NOT_INIT);
  EXPECT_EQ(mina_init_advanced(7, 8, 4, 0.04f), MINA_ERR_INIT_INVALID_DEVICE_ID);
}

TEST(Mina, aStoppedStreamFreesItsBuffers) {
  Engine engine;
  auto buffers = [] {
    int count = 0;
    for (ALuint name = 1; name < 1000; ++name) count += alIsBuffer(name);
    return count;
  };
  int before = buffers();
  int32_t play = engine.play(true);
  EXPECT_GT(buffers(), before);
  // No update comes between this and the second count, so mina_stop itself has to free the
  // buffers.
  mina_stop(play);
  EXPECT_EQ(buffers(), before);
}

// The file goes while its stream waits.
TEST(Mina, streamThatCantBeRead) {
  Engine engine;
  auto path = Paths::cache() / "sound.ogg";
  // 900 pictures make 30 s. Noise compresses badly, which keeps the file large, and a start at 20
  // s needs data far from its head. The file is emptied after opening, so the failure shows when
  // mina_streaming_play has to read.
  writeVideo(path, {.pictures = 30 * 30, .sound = [](double at) {
                      auto noise = float(std::fmod(at * 12345.678, 1) - 0.5);
                      return std::array{noise, -noise};
                    }});
  int32_t stream =
      mina_buffer_load_from_ov_streaming_from_uri(path.c_str(), int32_t(path.string().size()) + 1, 4, 2, 0.25f);
  EXPECT_EQ(mina_get_sec_time_total(stream), 30);
  std::filesystem::resize_file(path, 0);
  EXPECT_EQ(mina_streaming_play(stream, 0, 1, 20), MINA_ERR_STREAMING_LOAD_FAILED);
  EXPECT_EQ(mina_get_state(stream), MINA_FINISHED);
}

TEST(Mina, fullTables) {
  Engine engine;  // 8 buffers, 4 plays
  std::vector<int32_t> buffers;
  while (buffers.empty() || buffers.back() >= 0) buffers.push_back(engine.open(false));
  // Eight ids and the refusal that ended the loop.
  EXPECT_EQ(buffers.size(), 9u);
  EXPECT_EQ(buffers.back(), MINA_ERR_LOAD_BUFFER_FULL);

  // A stream takes a play and no buffer, so it opens although the buffers are full. With the three
  // plays below, all 4 places are used.
  EXPECT_GE(engine.open(true), 0);
  for (int i = 0; i < 3; i++) EXPECT_GE(mina_play_advanced(buffers[0], 0, 1, 0, 0.5f), 0);
  EXPECT_EQ(mina_query_idle_count(), 0);
  EXPECT_EQ(mina_play_advanced(buffers[1], 0, 1, 0, 0.5f), MINA_ERR_PLAY_FULL);
  EXPECT_EQ(engine.open(true), MINA_ERR_PLAY_FULL);
  EXPECT_EQ(mina_buffer_release(buffers[0]), MINA_OK);  // with its plays
  // The stream is left; the three plays went with their buffer.
  EXPECT_EQ(mina_get_play_count(), 1);
  EXPECT_EQ(mina_buffer_release(buffers[0]), MINA_ERR_LOAD_INVALID_BUFFER);
}

TEST(Mina, idsNeverComeAgain) {
  Engine engine;
  // Plays and streams go into one set because their ids must differ from each other too. The
  // restart at the end of a round must not start the numbering over, or an old id could name a new
  // sound.
  std::set<int32_t> buffers, plays;
  for (int i = 0; i < 5; i++) {
    int32_t buffer = engine.open(false), play = mina_play_advanced(buffer, 0, 1, 0, 0.5f), stream = engine.open(true);
    EXPECT_TRUE(buffers.insert(buffer).second);
    EXPECT_TRUE(plays.insert(play).second);
    EXPECT_TRUE(plays.insert(stream).second);
    EXPECT_EQ(mina_is_valid(stream, mina_get_unique_key(play)), MINA_ERR_PLAY_INVALID_PLAY);
    mina_terminate();
    mina_init(8, 4, 0.04f);
  }
}

TEST(Mina, quietFramesAllocateNothing) {
  Headless game;
  game.step();
  mina_init(8, 32, 0.04f);
  auto& path = Sounds::all().path;
  int32_t buffer = mina_buffer_load_from_ov_oneshot_from_uri(path.c_str(), int32_t(path.size()) + 1);
  // 31 looping plays, started up to 30/32 s into the sound, leave one of the 32 places for the
  // effect below.
  for (int i = 0; i < 31; i++) mina_play_advanced(buffer, 1, 1, float(i) / 32, 0.5f);
  // What a first update may allocate is kept out of the count.
  mina_update(0);
  int64_t before = allocations();
  for (int i = 0; i < 1000; i++) mina_update(0);
  mina_stop(mina_play_advanced(buffer, 0, 1, 0, 0.5f));  // an effect of the play
  EXPECT_EQ(allocations(), before);
  EXPECT_EQ(mina_get_play_count(), 31);
  mina_terminate();
}
