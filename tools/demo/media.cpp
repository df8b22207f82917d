#include "tools/demo/media.h"

#include <numbers>

#include "tools/demo/music/effects.h"
#include "tools/demo/stage_lights.h"
#include "tools/demo/video.h"

namespace demo {

void writeSound(const std::filesystem::path& path, const Sound& sound) {
  auto ogg = path.string() + ".ogg";  // its writer goes by the ending
  VideoPlan plan{.rate = soundRate, .pictures = int(sound.size())};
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
  return {fmt::format("preview of {} by {}", File{score->source, {}}.version(), rendererVersion()),
          [=](const std::filesystem::path& path) { writeSound(path, excerptOf(*score, score->preview, length)); }};
}

std::string hum(World& world, const std::string& name, int artist, std::string_view moment) {
  return world.file(name + ".ogg", soundFile(effects().hummed(artist, moment)));
}

std::string film(World& world, const std::string& name, const std::string& description, int width, int height,
                 std::optional<int> artist, std::function<void(double, std::span<Color32>)> paint, int turns) {
  auto voice = artist ? effects().hummed(*artist, "film") : nullptr;
  auto heard = voice ? fmt::format(" with {}", soundFile(voice).version()) : "";
  auto length = turns == 1 ? "" : fmt::format(", {} times", turns);
  return world.file(name, {description + heard + length, [=](const std::filesystem::path& path) {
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
                                 return at < sound.size() ? sound[at] : std::array{0.f, 0.f};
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
