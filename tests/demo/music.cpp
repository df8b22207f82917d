#include "device/native/vorbis_file.h"
#include "rhythm/seq/chart_reader.h"
#include "tests/demo/scores.h"
#include "tests/support/test.h"
#include "tools/demo/charts.h"
#include "tools/demo/media.h"

namespace {

std::vector<int16_t> samplesOf(const std::filesystem::path& path) {
  auto file = std::get<std::unique_ptr<VorbisFile>>(VorbisFile::Open(path.string()));
  std::vector<int16_t> samples(size_t(file->Frames()) * 2);
  samples.resize(file->Read(samples));
  return samples;
}

// Where the sound breaks out of the quiet around that second.
double strokeNear(std::span<const int16_t> samples, double second) {
  auto frame = [&](double at) { return size_t(at * demo::soundRate); };
  auto loudness = [&](size_t at) { return std::abs(samples[at * 2]) + std::abs(samples[at * 2 + 1]); };
  int most = 0;
  for (size_t at = frame(second - 0.03); at < frame(second + 0.03); at++) most = std::max(most, loudness(at));
  size_t at = frame(second - 0.03);
  while (loudness(at) < most / 5) at++;
  return double(at) / demo::soundRate;
}

}  // namespace

TEST(DemoMusic, notesLieOnTheirStrokes) {
  const std::string bar = "4c5! 3c5! 5c5! 4c5!";
  std::string bars = bar;
  for (int i = 1; i < 40; i++) bars += " | " + bar;
  auto score = std::make_shared<demo::Score>(scoreWith(bars, "tempo 118 then 147 from bar 20\nloudness -24\n"));
  Folder folder;
  demo::soundFile(score).write(folder.path / "song");
  auto samples = samplesOf(folder.path / "song");
  EXPECT_NEAR(double(samples.size()) / 2 / demo::soundRate, score->seconds, 0.002);

  auto chart = ReadChart(WriteChart(demo::chartOf(*score, demo::Level::Hard)));
  EXPECT_EQ(chart->info.tempoCount, 2);
  double least = 1, most = -1;
  for (auto& event : chart->events) {
    if (event.channelId > 12) continue;
    double off = strokeNear(samples, event.sec) - event.sec;
    least = std::min(least, off);
    most = std::max(most, off);
  }
  EXPECT_GT(least, -0.002);
  EXPECT_LT(most, 0.002);
  RecordProperty("range", fmt::format("{:.2f} to {:.2f} ms", least * 1000, most * 1000));
}

TEST(DemoMusic, theSameEachTime) {
  auto score = scoreWith("4c5 4e5 4g5>4c5");
  EXPECT_EQ(demo::render(score), demo::render(score));
}

TEST(DemoMusic, isAsLoudAsItsScoreSays) {
  auto rendered = [](int loudness) {
    return demo::render(scoreWith("4c5 4e5 8g5 | 4c5! 4c5 4c5 4c5", fmt::format("tempo 120\nloudness {}\n", loudness)));
  };
  EXPECT_NEAR(demo::loudnessOf(rendered(-24)), -24, 0.1);
  float peak = 0;  // so loud, a few strokes would go beyond the full range
  for (auto& sides : rendered(-10)) peak = std::max({peak, std::abs(sides[0]), std::abs(sides[1])});
  EXPECT_NEAR(peak, 0.76, 0.01);

  demo::Sound tone(60 * demo::soundRate);  // by definition this one has -3.01 LUFS
  for (size_t i = 0; i < tone.size(); i++)
    tone[i][0] = float(std::sin(2 * std::numbers::pi * 997 * double(i) / demo::soundRate));
  EXPECT_NEAR(demo::loudnessOf(tone), -3.01, 0.05);
}

// The music of the screens, as the game gets it.
TEST(DemoMusic, loopsGoRoundWithoutAClick) {
  int files = 0;
  for (auto& file : std::filesystem::recursive_directory_iterator(Paths::build() / "demo/shipped/bgm")) {
    if (!file.is_regular_file()) continue;
    files++;
    auto samples = samplesOf(file);
    size_t frames = samples.size() / 2, near = demo::soundRate / 20;
    int atSeam = 0, around = 0;
    for (size_t i = frames - near; i < frames + near; i++)
      for (size_t side = 0; side < 2; side++) {
        int step = std::abs(samples[(i + 1) % frames * 2 + side] - samples[i % frames * 2 + side]);
        auto& most = i + 1 == frames ? atSeam : around;
        most = std::max(most, step);
      }
    EXPECT_LE(atSeam, std::max(around, 30)) << file.path();
  }
  EXPECT_EQ(files, 6);
}

TEST(DemoMusic, mistakesAreToldWithTheirLine) {
  const std::string head =
      "tempo 120\nvoice lead 80\npattern beat\n  kick x...\nsection all 2\n  chords C | Am\n  play lead\n";
  struct Case {
    std::string text, mistake;
  } cases[] = {
      {"tempo fast\n",                                               ":1: the tempo is a whole number from 40 to 240, not 'fast'"   },
      {"tempo 120\n\nvolume 9\n",
       ":3: 'volume' is none of title, tempo, beats, steps, loop, loudness, voice, drums, pattern, section, order, "
       "preview"                                                                                                                    },
      {"  lead 4c5\n",                                               ":1: an indented line belongs under a 'pattern' or a 'section'"},
      {head + "  bell 4c5\n",                                        ":8: there is no voice 'bell'; there are lead"                 },
      {head + "  lead 4c5 4h5 8r\norder all\n",
       ":8: '4h5' is no note; write its length and its name, like 4c5, 2f#4, 4r or 8_"                                              },
      {head + "  lead 16r | 8c5\norder all\n",                       ":8: a bar of 'lead' in 'all' has 8 steps, not 16: 8c5"        },
      {head + "  lead 16r | 16r | 16r\norder all\n",                 ":8: 3 bars do not fill the 2 bars of 'all' evenly"            },
      {head + "  lead 1.9.\norder all\n",                            ":8: '9' is no step of a figure: x X 1 to 8 - and ."           },
      {head + "  lead x..\norder all\n",                             ":8: a row of 3 steps does not fill a bar of 16 evenly"        },
      {head + "  drums march\norder all\n",                          ":8: there is no pattern 'march'; there are beat"              },
      {head + "section two 1\n  chords H\n  play lead\norder two\n",
       ":9: 'H' is no chord that is known; write it like Am, F#m7, Bbmaj7 or C/E"                                                   },
      {head + "order some\n",                                        ":8: there is no section 'some'; there are all"                },
      {head,                                                         ": there is no line 'order'"                                   },
  };
  for (auto& c : cases) try {
      scoreFrom(c.text);
      ADD_FAILURE() << c.text;
    } catch (const std::runtime_error& error) {
      EXPECT_EQ(error.what(), "small.song" + c.mistake);
    }
}
