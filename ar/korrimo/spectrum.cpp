#include "ar/korrimo/spectrum.h"

extern "C" {
#include <libavutil/tx.h>
}

namespace korrimo {

struct Spectrum::Transform {
  AVTXContext* context = nullptr;
  av_tx_fn run = nullptr;
  std::vector<AVComplexFloat> sound, waves;
  std::vector<float> window, pitches;  // Blackman and Harris: its edges spill least into other pitches

  explicit Transform(size_t count) : sound(2 * count), waves(2 * count), window(2 * count), pitches(count) {
    constexpr float scale = 1;
    if (av_tx_init(&context, &run, AV_TX_FLOAT_FFT, 0, int(2 * count), &scale, AV_TX_UNALIGNED) < 0)
      throw std::invalid_argument(fmt::format("there is no spectrum of {} pitches", count));
    for (size_t i = 0; i < window.size(); ++i) {
      double turn = 2 * std::numbers::pi * double(i) / double(window.size());
      window[i] =
          float(0.35875 - 0.48829 * std::cos(turn) + 0.14128 * std::cos(2 * turn) - 0.01168 * std::cos(3 * turn));
    }
  }
  ~Transform() { av_tx_uninit(&context); }
};

Spectrum::Spectrum(size_t pitches) : transform_(std::make_unique<Transform>(pitches)) {}
Spectrum::~Spectrum() = default;

std::span<const float> Spectrum::Of(std::span<const float> samples) {
  auto& t = *transform_;
  for (size_t i = 0; i < t.sound.size(); ++i) t.sound[i] = {i < samples.size() ? samples[i] * t.window[i] : 0, 0};
  t.run(t.context, t.waves.data(), t.sound.data(), sizeof(AVComplexFloat));
  float whole = std::accumulate(t.window.begin(), t.window.end(), 0.0f) / 2;  // of a sine, half lies below zero
  for (size_t i = 0; i < t.pitches.size(); ++i) t.pitches[i] = std::hypot(t.waves[i].re, t.waves[i].im) / whole;
  return t.pitches;
}

}  // namespace korrimo
