#pragma once
#include "device/native/vorbis_file.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"
#include "tools/demo/video.h"

// Sounds in which no two places are alike, so that what was rendered tells its place.
struct Sounds {
  static constexpr double seconds = 2;
  Folder folder;
  std::string path = folder.path / "sound.a.bytes";
  std::vector<int16_t> samples;  // as it decodes: stereo

  Sounds() {
    auto ogg = folder.path / "sound.ogg";
    VideoPlan plan{.rate = 10, .pictures = int(seconds * 10)};
    plan.sound = [](double at) {
      double slide = 200 * at + 300 * at * at;
      return std::array{float(0.4 * std::sin(6.283 * slide)), float(0.4 * std::sin(6.283 * (1000 * at - slide)))};
    };
    writeVideo(ogg, plan);
    std::filesystem::rename(ogg, path);
    auto file = std::get<std::unique_ptr<VorbisFile>>(VorbisFile::Open(path));
    samples.resize(size_t(file->Frames()) * 2);
    samples.resize(file->Read(samples));
  }

  static const Sounds& all() {
    static const Sounds sounds;
    return sounds;
  }

  // What the last steps rendered: "silence", or at which frame of the sound it begins. The last bit may differ.
  std::string heard(int loudness = 1) const {
    auto played = Audio::rendered();
    auto same = [&](int a, int b) { return std::abs(a - b) <= loudness; };
    if (std::ranges::all_of(played, [&](int s) { return same(s, 0); })) return "silence";
    auto twice = samples;  // a loop goes on with the beginning
    twice.insert(twice.end(), samples.begin(), samples.end());
    auto found = std::ranges::search(twice, played, same);
    return found.empty() ? "something else" : fmt::format("{}", (found.begin() - twice.begin()) / 2);
  }
};
