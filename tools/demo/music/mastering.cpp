#include "tools/demo/files.h"
#include "tools/demo/music/sound.h"
#include "tools/demo/world.h"

namespace demo {

namespace {

constexpr double pi = std::numbers::pi;

// A filter of both sides.
class Filter {
 public:
  static Filter highPass(double hertz, double q) { return Filter(hertz, q, {1, -2, 1}); }
  static Filter highShelf(double hertz, double q, double decibels) {
    double k = std::tan(pi * hertz / soundRate), high = std::pow(10, decibels / 20), middle = std::sqrt(high) * k / q;
    Filter filter(hertz, q, {high + middle + k * k, 2 * (k * k - high), high - middle + k * k});
    for (double& b : filter.b_) b /= 1 + k / q + k * k;
    return filter;
  }

  std::array<double, 2> operator()(std::array<double, 2> in) {
    for (size_t side = 0; side < 2; side++) {
      auto& [one, two] = state_[side];
      double value = in[side], out = b_[0] * value + one;
      one = b_[1] * value - a_[0] * out + two;
      two = b_[2] * value - a_[1] * out;
      in[side] = out;
    }
    return in;
  }

 private:
  Filter(double hertz, double q, std::array<double, 3> b) : b_(b) {
    double k = std::tan(pi * hertz / soundRate), sum = 1 + k / q + k * k;
    a_ = {2 * (k * k - 1) / sum, (1 - k / q + k * k) / sum};
  }
  std::array<double, 3> b_;
  std::array<double, 2> a_;
  std::array<std::array<double, 2>, 2> state_{};
};

Sound withoutRumble(Sound sound) {
  auto filter = Filter::highPass(30, std::numbers::sqrt2 / 2);
  for (auto& [left, right] : sound) {
    auto heard = filter({left, right});
    left = float(heard[0]), right = float(heard[1]);
  }
  return sound;
}

size_t samplesIn(double seconds) { return size_t(std::lround(seconds * soundRate)); }

// From silence, or to it.
enum class Fade { In, Out };
void fade(Sound& sound, Fade direction, double seconds) {
  size_t count = std::min(sound.size(), samplesIn(seconds));
  for (size_t i = 0; i < count; i++)
    for (float& value : sound[direction == Fade::In ? i : sound.size() - 1 - i]) value *= float(i) / float(count);
}

// What rings on after the end is heard under the beginning.
Sound wrapped(const Sound& sound, size_t size) {
  Sound whole(size);
  for (size_t i = 0; i < sound.size(); i++)
    for (size_t side = 0; side < 2; side++) whole[i % size][side] += sound[i][side];
  return whole;
}

// The gain sinks before a peak and rises slowly after it.
Sound limited(const Sound& sound, double decibels, bool isLoop) {
  constexpr size_t block = 64;
  constexpr float ceiling = 0.76f;  // the encoder makes peaks a little higher
  auto gain = float(std::pow(10, decibels / 20));
  size_t count = (sound.size() + block - 1) / block, rounds = isLoop ? 3 : 1, middle = isLoop ? count : 0;
  std::vector<float> edges(count * rounds + 1, gain);  // between the blocks
  for (size_t i = 0; i < count * rounds; i++) {
    float peak = 1e-9f;
    for (size_t at = i % count * block; at < std::min(sound.size(), (i % count + 1) * block); at++)
      peak = std::max({peak, std::abs(sound[at][0]), std::abs(sound[at][1])});
    for (size_t edge : {i, i + 1}) edges[edge] = std::min(edges[edge], ceiling / peak);
  }
  for (size_t i = edges.size() - 1; i-- > 0;) edges[i] = std::min(edges[i], edges[i + 1] * 1.2f);
  for (size_t i = 1; i < edges.size(); i++) edges[i] = std::min(edges[i], edges[i - 1] * 1.01f);

  Sound out = sound;
  for (size_t i = 0; i < out.size(); i++) {
    auto* edge = &edges[middle + i / block];
    float now = edge[0] + (edge[1] - edge[0]) * float(i % block) / block;
    for (float& value : out[i]) value *= now;
  }
  return out;
}

}  // namespace

// By ITU-R BS.1770.
double loudnessOf(const Sound& sound) {
  constexpr size_t step = soundRate / 10, silence = 3 * step;  // before and after it, as for a short effect
  auto ear = Filter::highShelf(1681.974450955533, 0.7071752369554196, 3.999843853973347);
  auto rumble = Filter::highPass(38.13547087602444, 0.5003270373238773);
  std::vector<double> powers(silence / step + sound.size() / step + 1 + silence / step);
  for (size_t i = 0; i < sound.size(); i++) {
    auto [left, right] = rumble(ear({sound[i][0], sound[i][1]}));
    powers[(i + silence) / step] += (left * left + right * right) / step;
  }
  std::vector<double> blocks;  // of 0.4 s
  for (size_t i = 0; i + 4 <= powers.size(); i++) blocks.push_back(std::accumulate(&powers[i], &powers[i] + 4, 0.) / 4);
  auto level = [](double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); };
  auto levelAbove = [&](double gate) {
    double sum = 0, count = 0;
    for (double power : blocks)
      if (level(power) > gate) sum += power, count++;
    return level(sum / std::max(count, 1.));
  };
  return levelAbove(std::max(levelAbove(-70) - 10, -70.));
}

Sound master(const Sound& sound, double loudness, bool isLoop) {
  double gain = loudness - loudnessOf(sound);
  Sound mastered;
  for (int i = 0; i < 3; i++) {  // the limiter takes some loudness, which is given back
    mastered = limited(sound, gain, isLoop);
    gain += loudness - loudnessOf(mastered);
  }
  return mastered;
}

Sound render(const Score& score) {
  constexpr int beatsToRingOut = 16;
  if (score.isLoop) {
    auto sound = withoutRumble(synthesize(score, 0, score.secondOf(score.end + beatsToRingOut * Score::ticksPerBeat)));
    return master(wrapped(sound, samplesIn(score.seconds)), score.loudness, true);
  }
  auto sound = withoutRumble(synthesize(score, 0, score.seconds));
  fade(sound, Fade::Out, score.fade);
  return master(sound, score.loudness, false);
}

Sound excerptOf(const Score& score, double from, double seconds) {
  auto sound = withoutRumble(synthesize(score, from, seconds));
  fade(sound, Fade::In, 0.3);
  fade(sound, Fade::Out, 1.5);
  constexpr double softer = 7;  // than the song: as loud as the music of other screens, so that buttons are heard
  return master(sound, score.loudness - softer, false);
}

std::string rendererVersion() {
  static const auto version = [] {
    std::string code;
    std::set<std::filesystem::path> files;
    for (auto& file : std::filesystem::directory_iterator(Paths::project() / "tools/demo/music")) files.insert(file);
    for (auto& file : files) code += read(file);
    return File{code, {}}.version();
  }();
  return version;
}

}  // namespace demo
