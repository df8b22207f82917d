/*
 * Emits pooled particles at a steady rate and moves, turns and fades each until its life ends or
 * it leaves its limit. Play() on the engine starts a task that takes a free particle from the
 * pool, draws a kind by weight and starts it; from then on the particle runs by its own
 * eachFrame() and hands itself back to the pool. The engine's eachFrame() times the cycle, and
 * stops or restarts it. The last two components turn a particle system with the screen and feed a
 * dissolving material.
 */
#include "ui/widgets/particles.h"

#include "foundation/system.h"
#include "foundation/task_manager.h"
#include "ui/ui_extension.h"

// --- ParticleCache

COMPONENT(ParticleCache)

static double between(float least, float most) {
  // An empty or reversed range gives its lower value.
  return least < most ? least + (most - least) * SystemExtension::RandomValue() : least;
}
// A time of zero counts as already over, which also avoids dividing by zero.
static double share(double passed, double whole) { return whole > 0 ? clamp01(passed / whole) : 1; }

void ParticleCache::Play(Ref<Object> parent, const Info* info, Vec2 limit, Ref<Object> area) {
  static const Info plain{.minLifeTime = 1,
                          .maxLifeTime = 1,
                          .minSpeed = 1,
                          .maxSpeed = 1,
                          .minSize = 1,
                          .maxSize = 1,
                          .minRotateSpeed = 1,
                          .maxRotateSpeed = 1};
  const Info& kind = info ? *info : plain;
  double now = Time::real();
  object()->setLocalPosition({0, 0, object()->localPosition().z});
  parent_ = parent;
  if (parent) startPosition_ = parent->localPosition();

  lifeTime_ = between(kind.minLifeTime, kind.maxLifeTime);
  flashTime_ = between(kind.minFlashTime, kind.maxFlashTime);
  double radius = between(kind.minRadius, kind.maxRadius), speed = between(kind.minSpeed, kind.maxSpeed);
  double size = between(kind.minSize, kind.maxSize);
  rotate_ = 0, rotateSpeed_ = between(kind.minRotateSpeed, kind.maxRotateSpeed);
  fadeInTime_ = kind.fadeInTime, fadeOutTime_ = kind.fadeOutTime;

  isFadeIn_ = fadeInTime_ > 0, isFadeOut_ = fadeOutTime_ > 0, isFlash_ = flashTime_ > 0;
  startLifeTime_ = startFadeInTime_ = startFlashTime_ = now;
  // The fade ends together with the life: with 3 seconds to live and a fade of 1, it starts after
  // 2.
  startFadeOutTime_ = now + lifeTime_ - fadeOutTime_;
  if (canvasGroup) canvasGroup->alpha = isFadeIn_ ? 0 : 1;

  double angle = SystemExtension::RandomRange(0, 360) * std::numbers::pi / 180;
  Vec2 direction{std::cos(angle), std::sin(angle)}, start = direction * radius;
  // Start and flight share one direction, so the particle moves away from the middle unless its
  // start is mirrored below.
  distance_ = direction * speed;
  if (auto bounds = parent ? parent : area) {
    Rect room = bounds->rect();
    // A start on or beyond an edge is mirrored: in a room from 0 to 200, -30 becomes 30. The
    // flight keeps its direction.
    if (start.x <= room.xMin() || start.x >= room.xMax()) start.x = -start.x;
    if (start.y <= room.yMin() || start.y >= room.yMax()) start.y = -start.y;
  }
  showLimitRect_ = limit;
  if (!graphic) return;
  graphic->object()->setLocalPosition({start.x, start.y, 0});
  graphic->object()->setLocalScale({size, size, 0});
  if (auto image = Image(); image && kind.sprite) {
    image->sprite = kind.sprite;
    UIExtension::MakePixelPerfect(image);
  }
}

void ParticleCache::eachFrame() {
  Super::eachFrame();
  if (!Use() || !graphic) return;
  double now = Time::real();
  if (parent_) {
    // Shifts the particle against its parent's movement: when the parent has gone from 10 to 25,
    // the offset is -15.
    Vec3 moved = startPosition_ - parent_->localPosition();
    object()->setLocalPosition({moved.x, moved.y, object()->localPosition().z});
  }
  auto& image = *graphic->object();
  Vec3 at = image.localPosition() + Vec3(distance_);
  image.setLocalPosition(at);
  rotate_ += rotateSpeed_;
  if (rotate_ > 360) rotate_ -= 360;
  image.setLocalRotation(Quat::degrees({0, 0, rotate_}));

  // The squared length is compared, so a limit of practically zero counts as none.
  bool isLimited = showLimitRect_.x * showLimitRect_.x + showLimitRect_.y * showLimitRect_.y >= 1e-10;
  bool isOutside = isLimited && (std::abs(at.x) >= showLimitRect_.x || std::abs(at.y) >= showLimitRect_.y);
  // The order matters, as all three write the same alpha. The flash comes last and holds back
  // during a fade, so it can take over in the frame in which fading in ends.
  FadeIn(now);
  FadeOut(now);
  UpdateFlash(now);
  if (isOutside || share(now - startLifeTime_, lifeTime_) >= 1) OwnPool()->HideCache(Index());
}

void ParticleCache::FadeIn(double now) {
  if (!isFadeIn_) return;
  double t = share(now - startFadeInTime_, fadeInTime_);
  if (canvasGroup) canvasGroup->alpha = float(t);
  isFadeIn_ = t < 1;
}

void ParticleCache::FadeOut(double now) {
  if (!isFadeOut_ || now < startFadeOutTime_) return;
  double t = share(now - startFadeOutTime_, fadeOutTime_);
  if (canvasGroup) canvasGroup->alpha = float(1 - t);
  isFadeOut_ = t < 1;
}

void ParticleCache::UpdateFlash(double now) {
  if (flashTime_ <= 0 || isFadeIn_ || (isFadeOut_ && now >= startFadeOutTime_)) return;
  double t = share(now - startFlashTime_, flashTime_);
  // Rises from 0 to 1 in one flashTime_ and falls back in the next, as isFlash_ flips at the end
  // of each.
  if (canvasGroup) canvasGroup->alpha = float(isFlash_ ? t : 1 - t);
  if (t < 1) return;
  startFlashTime_ = now;
  isFlash_ = !isFlash_;
}

// --- ParticleEngine

COMPONENT(ParticleEngine)

void ParticleEngine::whenFirstFrame() {
  Super::whenFirstFrame();
  if (autoPlay) Play(false);
}
void ParticleEngine::whenDestroyed() {
  RemoveTask();
  Super::whenDestroyed();
}

void ParticleEngine::Play(bool isForcePlay) {
  if (isPlaying_ && !isForcePlay) return;
  // The former task has to go first, or two would emit at once.
  RemoveTask();
  HideAll();
  // Set before the task is added, because Emit() ends at once if the engine neither loops nor
  // plays.
  isPlaying_ = true;
  startDuration_ = Time::real();
  task_ = CoroutineTaskManager::AddTask(Emit(this));
}

void ParticleEngine::Stop(bool isHide) {
  isPlaying_ = false;
  if (isHide) HideAll();
  RemoveTask();
}

void ParticleEngine::RemoveTask() {
  if (task_) CoroutineTaskManager::RemoveTask(std::exchange(task_, std::nullopt));
}

Task ParticleEngine::Emit(Ref<ParticleEngine> self) {
  // The reference is tested after each wait, so the loop ends once the engine is gone.
  while (self && (self->looping || self->isPlaying_)) {
    self->EmitOne();
    // A rate of 100 waits 0.01 seconds. The lower bound keeps a rate of zero from dividing by
    // zero; it waits 1000 seconds.
    co_await seconds(1 / std::max(self->emissionRate, 1e-3f));
  }
}

void ParticleEngine::EmitOne() {
  // When the pool has no particle left this turn is skipped, so the pool's size also limits the
  // rate.
  if (RemainCount() < 1) return;
  if (!targetRectTransform) targetRectTransform = object();
  auto particle = ShowCache(NextIndex()).as<ParticleCache>();
  if (particle)
    particle->Play(space == World ? targetRectTransform : nullptr, GetParticleInfo(), showLimitRect,
                   targetRectTransform);
}

const ParticleCache::Info* ParticleEngine::GetParticleInfo() const {
  int total = 0;
  for (auto& kind : particleInfo) total += kind.probability;
  if (total <= 0) return nullptr;
  // With weights 30, 50 and 20, a draw of 60 falls to 30 and then to -20, which picks the second
  // kind. A kind of weight 0 is passed over.
  int drawn = SystemExtension::RandomRange(0, total);
  for (auto& kind : particleInfo)
    if ((drawn -= kind.probability) < 0) return &kind;
  return nullptr;
}

void ParticleEngine::eachFrame() {
  Super::eachFrame();
  if (!isPlaying_) {
    // This also holds before the first Play(), so an override has to bear repeated calls.
    if (VisibledCount() == 0) OnClose();
    return;
  }
  double now = Time::real();
  if (share(now - startDuration_, duration) < 1) return;
  if (looping)
    startDuration_ = now;
  else
    Stop(false);
}

// --- RotateParticle180

COMPONENT(RotateParticle180)

void RotateParticle180::whenFirstFrame() {
  Super::whenFirstFrame();
  auto particles = object()->get<ParticleSystem>();
  if (!particles || Screen::orientation() != Orientation::LandscapeRight) return;
  // Both ends move by the same half turn, so the spread of the rotation stays.
  particles->startRotationMin += 180;
  particles->startRotationMax += 180;
}

// --- DissolveComponent

COMPONENT(DissolveComponent)

void DissolveComponent::SetTextures(Shared<Texture> previous, Shared<Texture> next) {
  if (!material) return;
  // Starts again at the previous picture, so the new pair doesn't appear half dissolved.
  power = 0;
  material->values["_1stTex"] = std::move(previous);
  material->values["_2ndTex"] = std::move(next);
  material->values["_DissolvePow"] = power;
}
void DissolveComponent::eachFrameLate() {
  Super::eachFrameLate();
  if (material) material->values["_DissolvePow"] = power;
}
void DissolveComponent::whenDestroyed() {
  // Emptying both entries releases the textures, which the material would otherwise keep alive.
  if (material) {  // others may still use it
    material->values["_1stTex"] = Shared<Texture>();
    material->values["_2ndTex"] = Shared<Texture>();
    material->values["_DissolvePow"] = power;
  }
  Super::whenDestroyed();
}
