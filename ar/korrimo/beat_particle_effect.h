#pragma once
#include "ar/korrimo/spectrum.h"
#include "engine/engine.h"

// Sparks on a member's card: one for each frame in which the film's sound is loud, as large as it is loud.
namespace korrimo {

class BeatParticleEffect : public Component {
 public:
  Ref<VideoPlayer> _videoPlayer;  // beside the card's control, which knows the member
  Ref<Object> particleEffectGO;   // a spark; copies of it appear
  int32_t particleIndex = 32, audioSample = 1024;
  std::vector<Shared<Sprite>> particleCoreTT;  // what the sparks of each member look like

  static float VolumeLimit(int32_t member);  // louder than this gives a spark
  float AveragedVolume();                    // of what is heard now
  void Beat(float volume);

  void whenCreated() override;
  void whenEnabled() override;
  void eachFrame() override;
  FIELDS(BeatParticleEffect, Component, _videoPlayer, particleEffectGO, particleIndex, audioSample, particleCoreTT)

 private:
  struct Particle {
    Ref<Object> object;
    std::vector<Ref<SpriteRenderer>> pictures;
    double left = 0;  // seconds that it is still shown
  };
  std::vector<Particle> particleList_;
  std::vector<Color> particleColorlist_;
  std::vector<float> audioData_;
  std::unique_ptr<Spectrum> spectrum_;

  int32_t Member() const;
  Particle& CreateParticle();
  void SetParticle(const Particle&, float volume);
};

}  // namespace korrimo
