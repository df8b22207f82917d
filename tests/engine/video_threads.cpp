/*
 * Writes small films with known pictures and sound, plays them through VideoPlayer and checks what
 * is seen, heard and told. Each picture of most films carries its own number in black and white
 * blocks, so a test can read back exactly which one is showing, while the sound has a tone that
 * starts at a known time. Film describes such a film, write() puts it into the cache folder, and
 * Player wraps a VideoPlayer and collects its events as text. Except in the last test, time moves
 * only by the steps of a Headless game, so picture numbers can be worked out in advance.
 */
#include <cstdlib>
#include <fstream>

#include "engine/audio.h"
#include "engine/core.h"
#include "engine/video.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"
#include "tools/demo/video.h"

namespace fs = std::filesystem;
using namespace std::literals;

namespace {

// --- Films whose pictures carry their number: of eight blocks from the left, the white ones are its bits.

constexpr int block = 16;

// The rows are 8 * 16 = 128 pixels wide, so the index alone gives the block and every row looks
// the same. Number 5 is binary 101: blocks 0 and 2 are white. Eight blocks hold numbers up to 255.
void paintNumber(int number, std::span<Color32> pixels) {
  for (size_t i = 0; i < pixels.size(); ++i) {
    uint8_t light = number >> (i / block % 8) & 1 ? 255 : 0;
    pixels[i] = {light, light, light, 255};
  }
}

// Reads the middle of each block, away from edges that compression blurs, and takes anything above
// 127 as white. Without a picture the result is -1, which no painted number can equal.
int numberOn(const Shared<Texture>& picture) {
  if (!picture) return -1;
  int number = 0;
  for (int i = 0; i < 8; ++i) number |= (picture->pixel(i * block + block / 2, block / 2).g > 127) << i;
  return number;
}

// On the left silent in the first half of every second, on the right the same all the time.
std::array<float, 2> beat(double second) {
  // This is about 477 Hz at half of full scale, so 16-bit samples peak near 16384, well above the
  // limits used by secondsUntilLoud() and longestSilence().
  auto tone = 0.5f * float(std::sin(second * 3000));
  return {std::fmod(second, 1) < 0.5 ? 0 : tone, tone};
}

// The length follows from pictures divided by rate: the defaults give one second, and 120 pictures
// at 60 give two.
struct Film {
  std::string file = "film.webm";
  int rate = 60, pictures = 60;
  bool hasSound = true;
  std::string_view pictureCodec = "", soundCodec = "";
};

// A film with the same file name replaces the earlier one in the cache folder. Without sound,
// plan.sound stays unset.
fs::path write(const Film& film) {
  auto path = Paths::cache() / film.file;
  VideoPlan plan{.width = 8 * block, .height = block, .rate = film.rate, .pictures = film.pictures};
  plan.paint = paintNumber;
  if (film.hasSound) plan.sound = beat;
  plan.pictureCodec = film.pictureCodec;
  plan.soundCodec = film.soundCodec;
  writeVideo(path, plan);
  return path;
}

// --- What was heard.

std::vector<int16_t> sideOf(const std::vector<int16_t>& stereo, size_t side) {
  std::vector<int16_t> samples;
  // The samples of both sides alternate: side 0 takes the left ones at 0, 2, 4 and side 1 the
  // right ones at 1, 3, 5.
  for (size_t i = side; i < stereo.size(); i += 2) samples.push_back(stereo[i]);
  return samples;
}

// If nothing is loud, this is the length of the whole recording, so an expected start still fails
// to match. A first loud sample at 22050 gives 0.5.
double secondsUntilLoud(const std::vector<int16_t>& samples) {
  auto loud = std::find_if(samples.begin(), samples.end(), [](int s) { return std::abs(s) > 6000; });
  return double(loud - samples.begin()) / 44100;
}

double longestSilence(const std::vector<int16_t>& samples) {
  int now = 0, longest = 0;
  // The inner assignment counts the quiet samples in a row and falls back to 0 at a loud one. Even
  // a steady tone is below 2000 for about 0.08 ms whenever it crosses zero, so the result is small
  // but not 0.
  for (int s : samples) longest = std::max(longest, now = std::abs(s) < 2000 ? now + 1 : 0);
  return longest / 44100.0;
}

// ---

struct Player {
  Ref<VideoPlayer> video = Object::create("player")->add<VideoPlayer>();
  std::string events;
  Player() {
    video->told.add([this](Ref<VideoPlayer> teller, VideoPlayer::What what) {
      // Indexed by the value of What, so the order must be that of the enum.
      constexpr std::string_view names[] = {"prepared", "ready", "finished", "error", "looped"};
      EXPECT_EQ(teller, video);
      events += fmt::format("{} ", names[what]);
    });
  }
  // The listener holds the address of this Player, and a copy would still have its events written
  // into the old one.
  Player(const Player&) = delete;
  // Destroys the object at once, so that no later step tells events to a Player that is gone.
  ~Player() { video->object()->destroyNow(); }
  int number() const { return numberOn(video->texture); }
};

}  // namespace

TEST(Video, everyStepShowsItsPictureAndSoundsRight) {
  Headless game;
  Film films[] = {
      {.file = "a.webm"},
      {.file = "b.webm", .pictureCodec = "libvpx", .soundCodec = "libopus"},
      {.file = "c.mp4"},
      {.file = "d.mp4", .rate = 30, .pictures = 30},
      {.file = "e.webm", .hasSound = false},
  };
  for (auto& film : films) {
    SCOPED_TRACE(film.file);
    Player player;
    player.video->open(write(film), true);
    // It counts as playing from open() on, although the events and the first picture come only
    // with the next step.
    EXPECT_TRUE(player.video->isPlaying());
    EXPECT_EQ(player.events, "");
    game.step();
    EXPECT_EQ(player.events, "prepared ready ");
    EXPECT_EQ(player.video->frameSize(), Vec2(8 * block, block));
    EXPECT_NEAR(player.video->duration(), 1, 0.01);
    // Drops the sound rendered so far, so that the recording taken after the loop begins at time 0
    // of the film.
    Audio::rendered();
    for (int i = 0; i < 60; ++i) {
      // A step lasts 1/60 s, and the first one after open() shows time 0. At 30 pictures a second
      // each picture stays for two steps: steps 6 and 7 both show number 3.
      EXPECT_EQ(player.number(), i * film.rate / 60);
      EXPECT_NEAR(player.video->time(), i / 60.0, 1e-4);
      game.step();
    }
    EXPECT_EQ(player.events, "prepared ready finished ");
    EXPECT_FALSE(player.video->isPlaying());
    EXPECT_EQ(player.number(), film.pictures - 1);
    if (film.hasSound) EXPECT_NEAR(secondsUntilLoud(sideOf(Audio::rendered(), 0)), 0.5, 0.01);

    // Playing after the end starts from the beginning. Of the two steps of 0.5 s the first only
    // shows time 0, so the second stands at 0.5 s, which is picture 30 of 60. The step of 1 s then
    // passes the end.
    player.video->play();  // once more
    game.step(0.5);
    game.step(0.5);
    EXPECT_EQ(player.number(), film.rate / 2);
    game.step(1);
    EXPECT_EQ(player.events, "prepared ready finished finished ");
  }
}

TEST(Video, thePlanDecidesEveryByte) {
  Headless game;
  for (auto& film : {Film{.file = "a.webm"}, Film{.file = "b.mp4"}}) {
    std::string bytes[2];
    for (auto& each : bytes) {
      // Both rounds write to the same path, so the bytes must be read before the next round
      // replaces the file.
      std::ifstream file(write(film), std::ios::binary);
      each = {std::istreambuf_iterator<char>(file), {}};
    }
    EXPECT_FALSE(bytes[0].empty());
    // A plain comparison inside EXPECT_TRUE keeps a failure from printing two whole films.
    EXPECT_TRUE(bytes[0] == bytes[1]) << film.file;
  }
}

// Also where the rows are no multiple of what processors like.
TEST(Video, coloursAndPlaces) {
  Headless game;
  struct Part {
    int x, y;
    Color32 color;
  } parts[] = {
      {0, 0, {200, 30, 40, 255} },
      {1, 0, {20, 180, 60, 255} },
      {0, 1, {30, 40, 210, 255} },
      {1, 1, {240, 230, 20, 255}}
  };
  constexpr int width = 70, height = 34;
  for (auto file : {"a.webm", "b.mp4"}) {
    SCOPED_TRACE(file);
    writeVideo(Paths::cache() / file, {.width = width, .height = height, .pictures = 2, .paint = [&](int, auto pixels) {
                                         // The index follows the order of parts: x = 40, y = 20 is
                                         // right of 35 and above 17, which gives 1 * 2 + 1 = 3.
                                         for (int y = 0; y < height; ++y)
                                           for (int x = 0; x < width; ++x)
                                             pixels[size_t(y * width + x)] =
                                                 parts[(y >= height / 2) * 2 + (x >= width / 2)].color;
                                       }});
    Player player;
    player.video->open(Paths::cache() / file, false);
    game.step();
    for (auto& part : parts)
      for (int y : {0, 13})
        for (int x : {0, 1, 30}) {
          // Measures from the outer edges inwards, mirrored for the right and upper parts: x = 30
          // becomes 69 - 30 = 39 and y = 13 becomes 20. The outermost rows and columns are
          // included, while the seams between the colours, where they mix, are kept at a distance.
          auto seen = player.video->texture->pixel(part.x ? width - 1 - x : x, part.y ? height - 1 - y : y);
          for (auto channel : {&Color32::r, &Color32::g, &Color32::b, &Color32::a})
            EXPECT_NEAR(seen.*channel, part.color.*channel, 12) << x << " " << y;
        }
  }
}

TEST(Video, seeksToThePictureOfThatTime) {
  Headless game;
  for (auto& film : {Film{.file = "a.webm"}, Film{.file = "b.mp4"}}) {
    SCOPED_TRACE(film.file);
    Player player;
    player.video->open(write(film), false);
    game.step();
    // The order covers one picture back, both ends, and long jumps either way, so that reading on
    // from the current place is not enough.
    for (int number : {30, 29, 0, 59, 31, 1, 15, 44}) {
      player.video->seek(number / 60.0);
      game.step();
      EXPECT_EQ(player.number(), number);
      game.run(0.1);
      EXPECT_EQ(player.number(), number);  // it is paused
      EXPECT_DOUBLE_EQ(player.video->time(), number / 60.0);
    }
    player.video->play();
    game.run(0.1);
    // Six steps on from picture 44, the last one sought.
    EXPECT_EQ(player.number(), 50);
    player.video->seek(0.25);  // goes on playing
    game.step();
    Audio::rendered();
    game.run(0.5);
    // 0.25 s is picture 15, and 30 steps later it is 45. The left side becomes loud at 0.5 s of
    // the film, thus 0.25 s after the recording was emptied.
    EXPECT_EQ(player.number(), 45);
    EXPECT_NEAR(secondsUntilLoud(sideOf(Audio::rendered(), 0)), 0.25, 0.01);
    // Rewinding also pauses: the picture stays at 0 while time passes.
    player.video->rewind();
    game.run(0.1);
    EXPECT_EQ(player.number(), 0);
    EXPECT_FALSE(player.video->isPlaying());
    // A time past the end shows the last picture. As the player is paused, "finished" is told only
    // once play() is called and a step follows.
    player.video->seek(7);
    game.run(0.1);
    EXPECT_EQ(player.number(), 59);
    EXPECT_EQ(player.events, "prepared ready ");
    player.video->play();
    game.step();
    EXPECT_EQ(player.events, "prepared ready finished ");
    player.video->loop = true;
    player.video->seek(1e6);
    player.video->play();
    game.run(0.2);
    // With loop set, playing from the end starts over: of the 12 steps the first shows picture 0,
    // so the last shows about 11.
    EXPECT_NEAR(player.number(), 11, 1);
  }
}

TEST(Video, loopsWithoutGap) {
  Headless game;
  for (auto& film : {
           Film{.file = "a.webm"},
           Film{.file = "b.mp4"},
           Film{.file = "c.webm", .hasSound = false}
  }) {
    SCOPED_TRACE(film.file);
    Player player;
    player.video->open(write(film), true);
    player.video->loop = true;
    game.step();
    Audio::rendered();
    for (int i = 0; i < 150; ++i) {
      // The picture may be one off from i modulo 60. As 181 is 3 * 60 + 1, an exact match gives 1
      // and one off gives 0 or 2; the three extra rounds keep the sum positive up to i = 149. For
      // i = 60 and number 59 it is 180 % 60 = 0.
      EXPECT_LE((player.number() - i + 181) % 60, 2) << i;  // WebM rounds the length too
      game.step();
    }
    // The right side sounds all the time, so any gap at the seam counts as silence there; 0.001 s
    // is 44 samples.
    if (film.hasSound) EXPECT_LT(longestSilence(sideOf(Audio::rendered(), 1)), 0.001);
    EXPECT_EQ(player.events, "prepared ready looped looped ");
    player.video->loop = false;
    // The 150 steps end about halfway through the third round, so 0.6 s is enough to reach its
    // end.
    game.run(0.6);
    EXPECT_EQ(player.events, "prepared ready looped looped finished ");
    EXPECT_EQ(player.number(), 59);
  }
}

TEST(Video, volume) {
  Headless game;
  Player player;
  // Two seconds of film, so that the three measurements of 8 steps each stay far from the end.
  player.video->open(write({.pictures = 120}), true);
  auto loudest = [&] {
    game.step();
    game.step();  // over which a change is spread
    Audio::rendered();
    game.run(0.1);
    auto heard = sideOf(Audio::rendered(), 1);
    return *std::max_element(heard.begin(), heard.end());
  };
  int full = loudest();
  EXPECT_NEAR(full, 16384, 2000);
  player.video->volume = 0.25f;
  // The volume scales the samples directly: a quarter of 16384 is 4096.
  EXPECT_NEAR(loudest(), full / 4, 200);
  player.video->muted = true;
  EXPECT_LE(loudest(), 1);
  // Three calls of loudest() make 24 steps, and the first of them only showed time 0.
  EXPECT_NEAR(player.video->time(), 24 / 60.0 - 1 / 60.0, 1e-4);  // its clock goes on
}

TEST(Video, standsStillWhenPausedOrHidden) {
  Headless game;
  for (bool hasSound : {true, false}) {
    Player player;
    auto screen = Object::create("screen");
    // Under a parent, the film can also be held by switching off or moving the parent alone.
    player.video->object()->setParent(screen);
    player.video->open(write({.hasSound = hasSound}), true);
    game.step();
    game.run(0.2);
    // The cases go on with one film, so each starts from the number the last one reached, and
    // their order matters. After a pause, 0.1 s brings 6 pictures (12 to 18). The others bring 5,
    // as one step goes into starting again, and the move away lets one more picture through (28 to
    // 29) before it holds.
    struct Case {
      std::string name;
      std::function<void(bool)> hold;
      int held, afterwards;  // the numbers that are seen
    } cases[] = {
        {"paused",            [&](bool held) { held ? player.video->pause() : player.video->play(); },      12, 18},
        {"disabled",          [&](bool held) { player.video->setEnabled(!held); },                          18, 23},
        {"inactive",          [&](bool held) { screen->setActive(!held); },                                 23, 28},
        {"moved away",        [&](bool held) { screen->setLocalPosition({0, held ? 1'100'000.0 : 0, 0}); }, 29, 34},
        {"in the background", [&](bool held) { game.setPaused(held); },                                     34, 39},
    };
    for (auto& c : cases) {
      SCOPED_TRACE(c.name);
      c.hold(true);
      // Were the film not held, it would move on by 30 pictures here.
      game.run(0.5);
      EXPECT_EQ(player.number(), c.held);
      c.hold(false);
      game.run(0.1);
      EXPECT_EQ(player.number(), c.afterwards);
    }
  }
}

TEST(Video, whatCannotBePlayed) {
  Headless game;
  auto whole = write({.file = "whole.mp4"});
  auto put = [&](std::string name, std::string_view text) {
    // The temporary stream closes at the end of this statement, so the text is in the file before
    // the path is returned.
    std::ofstream(Paths::cache() / name) << text;
    return Paths::cache() / name;
  };
  fs::copy(whole, Paths::cache() / "half.mp4");
  fs::resize_file(Paths::cache() / "half.mp4", fs::file_size(whole) / 2);
  fs::path files[] = {
      Paths::cache() / "missing.webm",
      Paths::cache() / "half.mp4",
      put("text.webm", "This is no video."),
      put("empty.mp4", ""),
      // Play lists in disguise: a downloaded file must not reach others.
      put("list.webm", "ffconcat version 1.0\nfile whole.mp4\n"),
      put("stream.mp4", "#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nwhole.mp4\n#EXT-X-ENDLIST\n"),
  };
  for (auto& file : files) {
    SCOPED_TRACE(file);
    Player player;
    player.video->open(file, true);
    game.run(0.1);
    EXPECT_EQ(player.events, "error ");
    EXPECT_FALSE(player.video->isPlaying());
    EXPECT_FALSE(player.video->texture);
    // The same player must recover from an error: a good file opened next plays, and its events
    // follow the old one.
    player.video->open(whole, true);
    game.run(0.1);
    EXPECT_EQ(player.events, "error prepared ready ");
  }
  // A film that can't be played is told as an event and not recorded as an error of the game.
  EXPECT_TRUE(game.errors().empty());
}

// It would ask for gigabytes of silence.
TEST(Video, soundOfADamagedRateIsLeftOut) {
  Headless game;
  auto path = write({.file = "film.webm", .soundCodec = "libvorbis"});
  std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
  // Reading through the buffer iterators sets no end-of-file flag on the stream, so it can still
  // be written to afterwards.
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  auto head = bytes.find("\x01vorbis");
  ASSERT_NE(head, bytes.npos);
  // After the 7 bytes of the mark come 4 of version and 1 of channels, then the rate, lowest byte
  // first. 0x0f in its highest byte makes it more than 251 million samples a second.
  file.seekp(std::streamoff(head + 12 + 3));  // the highest byte of the rate
  file.put('\x0f');
  file.close();

  Player player;
  player.video->open(path, true);
  game.step();
  Audio::rendered();
  game.run(1);
  // The pictures keep their pace without the sound: film and events end as usual.
  EXPECT_EQ(player.events, "prepared ready finished ");
  EXPECT_EQ(player.number(), 59);
  for (int sample : Audio::rendered()) ASSERT_EQ(sample, 0);
}

TEST(Video, tellsOnlyOfTheLastOpen) {
  Headless game;
  auto first = write({.file = "a.webm"}), second = write({.file = "b.mp4", .rate = 30, .pictures = 15});
  Player player;
  player.video->open(first, true);
  player.video->close();  // still opening
  game.step();
  EXPECT_EQ(player.events, "");
  // The second open() replaces the first before a step has passed, so the missing file's error is
  // never told.
  player.video->open("missing.webm", true);
  player.video->open(first, true);
  game.run(0.5);
  EXPECT_EQ(player.events, "prepared ready ");
  // Closing in the middle of a film tells nothing, not even "finished", and sets the duration back
  // to 0.
  player.video->close();
  game.run(1);
  EXPECT_EQ(player.events, "prepared ready ");
  EXPECT_EQ(player.video->duration(), 0);

  // From inside an event: the next file, then none, then not even a player.
  player.events = "";
  int count = 0;
  player.video->told.add([&](Ref<VideoPlayer> video, VideoPlayer::What what) {
    // Opening the next file from inside the event drops the first film, so its "ready" never
    // comes: the two "prepared" belong to two films and the one "ready" to the second.
    if (what == VideoPlayer::Prepared && ++count == 1) return video->open(second, false);
    if (what == VideoPlayer::Prepared) {
      // rewind() pauses, so play() must come after it. The second film was opened without playing.
      video->rewind();
      video->play();
    }
    if (what == VideoPlayer::FinishedPlaying) video->close();
  });
  player.video->open(first, true);
  game.run(1);
  EXPECT_EQ(player.events, "prepared prepared ready finished ");
  EXPECT_FALSE(player.video->texture);
}

// In a window, on a device that nobody hears. While the game loads something, the sound goes on.
TEST(Video, keepsPlayingWhileAFrameLasts) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a fresh process: the library looks for sound cards once
  // The child's own checks would not reach this process, so it prints its findings to stderr,
  // where the pattern looks for them. After the film has reached 0.2 s no frame runs for 600 ms,
  // yet the time must be past 0.55 s. The Player's block ends before Core::end(), so its object is
  // destroyed while the engine still runs.
  EXPECT_EXIT(
      {
        setenv("ALSOFT_DRIVERS", "null", 1);
        Folder home;
        Core::begin({.home = home.path});
        std::string seen;
        {
          Player player;
          player.video->open(write({.pictures = 120}), true);
          bool isInStep = false;
          auto runUntil = [&](double second) {
            // The second condition ends runUntil(9), since this film lasts only two seconds.
            while (player.video->time() < second && player.video->isPlaying()) {
              std::this_thread::sleep_for(5ms);
              Core::frame();
              // One frame in which the picture is less than 8 numbers (0.13 s) from the clock is
              // enough; later ones can't undo it.
              isInStep |= std::abs(player.number() - player.video->time() * 60) < 8;
            }
          };
          runUntil(0.2);
          std::this_thread::sleep_for(600ms);
          Core::frame();
          bool goesOn = player.video->time() > 0.55;  // more than was ready
          isInStep = false;                           // and the pictures catch up
          runUntil(9);
          seen = fmt::format("{} {} {}", goesOn, isInStep, player.events);
        }
        Core::end();
        fmt::print(stderr, "{}\n", seen);
        std::exit(0);
      },
      testing::ExitedWithCode(0), "true true prepared ready finished");
}
