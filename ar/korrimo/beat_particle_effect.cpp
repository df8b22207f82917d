/*
 * In each frame it hides the sparks whose time is up, measures the film's sound as the sum of its
 * spectrum and, above the member's limit, shows one more spark at a random place. Sparks are
 * pooled: an idle one is used again, and a new one is cloned only when none is idle. The member's
 * number comes from the control beside the video player and chooses both the limit and the sprite.
 */
#include "ar/korrimo/beat_particle_effect.h"

#include "ar/korrimo/video_play_controller.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(BeatParticleEffect)

namespace {

constexpr double life = 2;             // seconds
const Vec3 cardScale{0.3, 0.5, -0.5};  // half the card, and how far before it they fly

// Spreads a random value from 0 to 1 over -half to half: with a half of 0.3, 0.75 gives 0.15.
double Around(double half) { return (2 * SystemExtension::RandomValue() - 1) * half; }
Color AnyColor() {
  auto part = [] { return float(SystemExtension::RandomValue()); };
  return {part(), part(), part(), 0.3f};
}

}  // namespace

float BeatParticleEffect::VolumeLimit(int32_t member) {
  constexpr float limits[] = {6.7f, 5.7f, 6.5f, 6.3f, 5.9f, 6.5f, 6.5f};
  // An unknown member, such as the -1 from Member(), gets an infinite limit and so never a spark.
  return member >= 0 && member < std::ssize(limits) ? limits[member] : std::numeric_limits<float>::infinity();
}

void BeatParticleEffect::whenCreated() {
  Super::whenCreated();
  // The buffer holds twice as many values as the size given to Spectrum: 2048 for the default of
  // 1024.
  audioData_.resize(2 * size_t(audioSample));
  spectrum_ = std::make_unique<Spectrum>(size_t(audioSample));
  // The colours are made only here, even if the pool grows later. SetParticle draws from them, so
  // particleIndex has to be at least 1.
  for (int32_t i = 0; i < particleIndex; ++i) {
    CreateParticle();
    particleColorlist_.push_back(AnyColor());
  }
}

void BeatParticleEffect::whenEnabled() {
  Super::whenEnabled();
  // Setting left to 0 makes sparks that were still showing count as idle again.
  for (auto& particle : particleList_) particle.object->setActive(false), particle.left = 0;
}

int32_t BeatParticleEffect::Member() const {
  auto card = _videoPlayer->object()->get<VideoPlayController>();
  return card ? card->MemberNum() : -1;
}

void BeatParticleEffect::eachFrame() {
  Super::eachFrame();
  // The first test skips idle sparks. This runs before Beat, so a spark that ends now can be used
  // again in the same frame.
  for (auto& particle : particleList_)
    if (particle.left > 0 && (particle.left -= Time::delta()) <= 0) particle.object->setActive(false);
  Beat(AveragedVolume());
}

float BeatParticleEffect::AveragedVolume() {
  if (!_videoPlayer->isPlaying() || _videoPlayer->muted) return 0;
  _videoPlayer->heard(audioData_);
  auto pitches = spectrum_->Of(audioData_);
  return std::accumulate(pitches.begin(), pitches.end(), 0.0f);
}

void BeatParticleEffect::Beat(float volume) {
  if (volume <= VolumeLimit(Member())) return;
  auto idle = std::ranges::find_if(particleList_, [](auto& each) { return each.left <= 0; });
  // CreateParticle may move the whole list in memory, so a reference to a spark from before this
  // call must not be used after it.
  auto& particle = idle == particleList_.end() ? CreateParticle() : *idle;
  particle.left = life;
  SetParticle(particle, volume);
  particle.object->setActive(true);
}

BeatParticleEffect::Particle& BeatParticleEffect::CreateParticle() {
  auto particle = particleEffectGO->clone(object());
  particle->setActive(false);
  return particleList_.emplace_back(particle, particle->allInChildren<SpriteRenderer>(true));
}

void BeatParticleEffect::SetParticle(const Particle& particle, float volume) {
  particle.object->setLocalPosition({Around(cardScale.x), Around(cardScale.y), cardScale.z});
  // A volume of 7 gives a scale of 0.7.
  double size = volume * 0.1;
  particle.object->setLocalScale({size, size, size});
  auto& color = particleColorlist_[size_t(SystemExtension::RandomRange(0, int32_t(particleColorlist_.size())))];
  for (auto& picture : particle.pictures) {
    picture->color = color;
    // A member of -1 turns into a huge size_t and fails the comparison, so the sprite stays as it
    // was.
    if (auto member = size_t(Member()); member < particleCoreTT.size()) picture->sprite = particleCoreTT[member];
  }
}

}  // namespace korrimo
