#include "tools/demo/media.h"

#include <numbers>

#include "tools/demo/stage_lights.h"
#include "tools/demo/video.h"

namespace demo {

namespace {

constexpr int rate = 30;  // the writer counts sound in pictures, too

double wave(double hertz, double seconds) { return std::sin(2 * std::numbers::pi * hertz * seconds); }

std::array<float, 2> sampleOf(const Tune& tune, double seconds) {
  double beat = beatOf(tune, seconds + tune.from);
  int number = int(beat), note = int(beat * 2);
  double now = secondOf(tune, beat), since = now - secondOf(tune, number), half = now - secondOf(tune, note / 2.);

  double kick = wave(50 + 90 * std::exp(-since * 40), since) * std::exp(-since * 9);
  uint32_t noise = uint32_t(seconds * 44100) * 2654435761u;
  double hat = (double(noise >> 8) / (1 << 23) - 1) * std::exp(-half * 60) * 0.15;
  int bar = number / 4;
  double bass = wave(frequencyOf((tune.number + bar * 3) % 5) / 2, since) * std::exp(-since * 3) * 0.5;
  double melody = wave(frequencyOf(pitchOf(tune, note) + 5), half) * std::exp(-half * 6) * 0.35;

  double both = kick * 0.5 + bass * 0.5;
  return {float((both + hat + melody * 0.6) * 0.6), float((both - hat + melody) * 0.6)};
}

}  // namespace

double frequencyOf(int step) {
  constexpr int scale[] = {0, 2, 4, 7, 9};
  return 220 * std::exp2((step / 5 * 12 + scale[step % 5]) / 12.);
}

double secondOf(const Tune& tune, double beat) {
  double before = std::min(beat, double(tune.turn));
  return before * 60 / tune.beatsPerMinute + (beat - before) * 60 / tune.beatsPerMinuteAfter;
}

double beatOf(const Tune& tune, double second) {
  double turn = secondOf(tune, tune.turn);
  return second < turn ? second * tune.beatsPerMinute / 60
                       : tune.turn + (second - turn) * tune.beatsPerMinuteAfter / 60;
}

int pitchOf(const Tune& tune, int note) {
  int bar = note / 8;
  return (tune.number * 7 + note * (2 + bar % 3) + bar) % pitches;
}

File soundFile(std::string description, double seconds, std::function<std::array<float, 2>(double)> sample) {
  return {std::move(description), [=](const std::filesystem::path& path) {
            auto ogg = path.string() + ".ogg";  // its writer goes by the ending
            writeVideo(ogg, {.rate = rate, .pictures = int(std::lround(seconds * rate)), .sound = sample});
            std::filesystem::rename(ogg, path);
          }};
}

File songFile(const Tune& tune) {
  auto description = fmt::format("song {} {} {} {} {} {}", tune.number, tune.beatsPerMinute, tune.seconds, tune.from,
                                 tune.turn, tune.beatsPerMinuteAfter);
  return soundFile(description, tune.seconds, [tune](double seconds) { return sampleOf(tune, seconds); });
}

std::string song(World& world, const std::string& name, const Tune& tune) {
  return world.file(name + ".ogg", songFile(tune));
}

std::string tone(World& world, const std::string& name, int pitch) {
  return world.file(name + ".ogg", soundFile(fmt::format("tone {}", pitch), 0.6, [pitch](double seconds) {
                      double since = std::fmod(seconds, 0.3);
                      int step = pitch % 15 + (seconds < 0.3 ? 0 : 2);
                      auto value = float(wave(frequencyOf(step), since) * std::exp(-since * 8) * 0.5);
                      return std::array{value, value};
                    }));
}

std::string film(World& world, const std::string& name, const std::string& description, int width, int height,
                 std::optional<int> tune, std::function<void(double, std::span<Color32>)> paint) {
  return world.file(name, {description, [=](const std::filesystem::path& path) {
                             VideoPlan plan{.width = width, .height = height, .rate = 10, .pictures = 30};
                             plan.paint = [&](int number, std::span<Color32> pixels) {
                               paint(2 * std::numbers::pi * number / plan.pictures, pixels);
                             };
                             if (tune) plan.sound = [tune](double s) { return sampleOf({.number = *tune}, s); };
                             writeVideo(path, plan);
                           }});
}

std::string loop(World& world, const std::string& name, int width, int height, int look, bool isHeard) {
  auto paint = [=](double turn, std::span<Color32> pixels) { paintStageLights(width, height, look, turn, pixels); };
  auto description = fmt::format("stage lights, {}x{} {}{}", width, height, look, isHeard ? " with sound" : "");
  return film(world, name, description, width, height, isHeard ? std::optional(look) : std::nullopt, paint);
}

}  // namespace demo
