#include "tools/demo/media.h"

#include <numbers>

#include "tools/demo/music/effects.h"
#include "tools/demo/stage_lights.h"
#include "tools/demo/video.h"

namespace demo {

void writeSound(const std::filesystem::path& path, const Sound& sound, int bitsPerSecond) {
  auto ogg = path.string() + ".ogg";  // its writer goes by the ending
  VideoPlan plan{.rate = soundRate, .pictures = int(sound.size()), .soundBitsPerSecond = bitsPerSecond};
  plan.sound = [&](double seconds) { return sound[size_t(std::lround(seconds * soundRate))]; };
  writeVideo(ogg, plan);
  std::filesystem::rename(ogg, path);
}

File soundFile(Shared<const Score> score) {
  return {fmt::format("{} by {}", File{score->source, {}}.version(), rendererVersion()),
          [=](const std::filesystem::path& path) { writeSound(path, render(*score)); }};
}

File previewFile(Shared<const Score> score) {
  constexpr double length = 15;
  constexpr int bitsPerSecond = 64'000;  // each player downloads all of them first
  return {fmt::format("preview of {} by {} at {}", File{score->source, {}}.version(), rendererVersion(), bitsPerSecond),
          [=](const std::filesystem::path& path) {
            writeSound(path, excerptOf(*score, score->preview, length), bitsPerSecond);
          }};
}

std::string hum(World& world, const std::string& name, int artist, std::string_view moment) {
  return world.file(name + ".ogg", soundFile(effects().hummed(artist, moment)));
}

namespace {

float drumAt(size_t sample) {  // a skin that rings low, and the rattle below it, 80 times a minute
  double since = std::fmod(double(sample) / soundRate, 0.75);
  double skin = 0.35 * std::exp(-14 * since) * std::sin(2 * std::numbers::pi * 70 * since);
  auto chance = uint32_t(sample) * 2654435761u;
  chance = (chance ^ chance >> 15) * 2246822519u;
  double rattle = 0.6 * std::exp(-12 * since) * (double(chance >> 8) / (1 << 23) - 1);
  return float(skin + rattle);
}

}  // namespace

std::string film(World& world, const std::string& name, const std::string& description, int width, int height,
                 std::optional<int> artist, std::function<void(double, std::span<Color32>)> paint, int turns,
                 bool hasBeat) {
  auto voice = artist ? effects().hummed(*artist, "film") : nullptr;
  auto heard = voice ? fmt::format(" with {}", soundFile(voice).version()) : "";
  auto length = turns == 1 ? "" : fmt::format(", {} times", turns);
  auto beat = hasBeat ? ", with louder drums" : "";
  return world.file(name, {description + heard + length + beat, [=](const std::filesystem::path& path) {
                             constexpr int pictures = 30;
                             VideoPlan plan{.width = width, .height = height, .rate = 10, .pictures = pictures * turns};
                             if (turns > 1) plan.bitsPerSecond = 300'000;  // long ones are many
                             std::vector<std::vector<Color32>> painted(turns == 1 ? 0 : pictures);
                             plan.paint = [&](int number, std::span<Color32> pixels) {
                               double turn = 2 * std::numbers::pi * (number % pictures) / pictures;
                               if (turns == 1) return paint(turn, pixels);
                               auto& picture = painted[size_t(number % pictures)];
                               if (picture.empty()) paint(turn, picture = {pixels.begin(), pixels.end()});
                               std::ranges::copy(picture, pixels.begin());
                             };
                             auto sound = voice ? render(*voice) : Sound();
                             if (voice)
                               plan.sound = [&](double seconds) {
                                 auto at = size_t(std::lround(std::fmod(seconds, 3) * soundRate));
                                 auto heard = at < sound.size() ? sound[at] : std::array{0.f, 0.f};
                                 for (auto& side : heard) side = hasBeat ? 0.6f * side + drumAt(at) : side;
                                 return heard;
                               };
                             writeVideo(path, plan);
                           }});
}

std::string loop(World& world, const std::string& name, int width, int height, int look, bool isHeard) {
  auto paint = [=](double turn, std::span<Color32> pixels) { paintStageLights(width, height, look, turn, pixels); };
  auto description = fmt::format("stage lights, {}x{} {}{}", width, height, look, isHeard ? " with sound" : "");
  return film(world, name, description, width, height, isHeard ? std::optional(look) : std::nullopt, paint);
}

}  // namespace demo
