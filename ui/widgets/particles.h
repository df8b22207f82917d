#pragma once
#include "ui/pool/pool.h"

// Pictures that fly out of an area of a popup or screen, and fade. Counts in real time, so that it goes on while the
// game stands still; only the time between two particles is game time.

// One particle, and how its kinds differ.
class ParticleCache : public ImageCache {
 public:
  struct Info {
    float fadeInTime = 0, fadeOutTime = 0;  // seconds, as all times
    float minLifeTime = 1, maxLifeTime = 5;
    float minFlashTime = 0, maxFlashTime = 0;
    float minRadius = 0, maxRadius = 0;  // from the middle to the start
    float minSpeed = 1, maxSpeed = 5;    // units a frame
    float minSize = 1, maxSize = 2;
    float minRotateSpeed = 0, maxRotateSpeed = 0;  // degrees a frame
    int probability = 100;                         // its weight among the kinds
    Shared<Sprite> sprite = {};
    GROUP_FIELDS(Info, fadeInTime, fadeOutTime, minLifeTime, maxLifeTime, minFlashTime, maxFlashTime, minRadius,
                 maxRadius, minSpeed, maxSpeed, minSize, maxSize, minRotateSpeed, maxRotateSpeed, probability, sprite)
  };
  Ref<CanvasGroup> canvasGroup;  // fades it

  // With a parent it starts inside it and stays behind when the parent moves on. Beyond `showLimitRect`, counted from
  // the middle, it disappears; zero: no limit. `area` bounds the start when there is no parent.
  void Play(Ref<Object> parent, const Info*, Vec2 showLimitRect, Ref<Object> area = {});

  void eachFrame() override;
  FIELDS(ParticleCache, ImageCache, canvasGroup)

 private:
  Ref<Object> parent_;
  Vec3 startPosition_;
  Vec2 distance_, showLimitRect_;
  double startLifeTime_ = 0, lifeTime_ = 0;
  double startFadeInTime_ = 0, fadeInTime_ = 0, startFadeOutTime_ = 0, fadeOutTime_ = 0;
  double startFlashTime_ = 0, flashTime_ = 0;
  bool isFadeIn_ = false, isFadeOut_ = false, isFlash_ = false;
  double rotate_ = 0, rotateSpeed_ = 0;

  void FadeIn(double now);
  void FadeOut(double now);
  void UpdateFlash(double now);
};

class ParticleEngine : public Pool {
 public:
  enum SPACE : int { World, Local };  // World: particles stay behind when the area moves
  float emissionRate = 100;           // particles a second
  float duration = 5;                 // of one cycle
  Vec2 showLimitRect;
  std::vector<ParticleCache::Info> particleInfo;
  bool looping = true, autoPlay = true;
  SPACE space = World;
  Ref<Object> targetRectTransform;  // where they start; none: its own object

  void Play(bool isForcePlay);
  void Stop(bool isHide);  // without isHide those in flight end by themselves
  bool IsPlaying() const { return isPlaying_; }
  const ParticleCache::Info* GetParticleInfo() const;  // by weight; null when no kind has any
  virtual void OnClose() {}                            // each frame after the last one has gone

  void whenFirstFrame() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(ParticleEngine, Pool, emissionRate, duration, showLimitRect, particleInfo, looping, autoPlay, space,
         targetRectTransform)

 private:
  bool isPlaying_ = false;
  double startDuration_ = 0;
  std::optional<TaskHandle> task_;
  static Task Emit(Ref<ParticleEngine>);
  void EmitOne();
  void RemoveTask();
};

// Turns the particles of an engine's system with a screen that is upside down.
class RotateParticle180 : public Component {
 public:
  void whenFirstFrame() override;
  FIELDS(RotateParticle180, Component)
};

// Drives a material that dissolves one picture into the next. A clip writes `power` from 0 to 1.
class DissolveComponent : public ManagedComponent {
 public:
  Shared<Material> material;
  float power = 0;

  void SetTextures(Shared<Texture> previous, Shared<Texture> next);

  void eachFrameLate() override;  // after the clip
  void whenDestroyed() override;
  FIELDS(DissolveComponent, ManagedComponent, material, power)
};
