/*
 * Simulates and draws particles that fly straight out from the middle of their object. play()
 * starts emission here and in the systems below; after that each eachFrameLate() first ages and
 * drops what flies, then adds what the rate has brought due. paint() works out each place anew
 * from age, angle and drift. The state lives behind the cloud pointer, so the const paint() can
 * still keep the default texture there.
 */
#include <random>

#include "engine/app.h"
#include "engine/draw_list.h"
#include "engine/kinds.h"
#include "engine/particle_drift.h"

namespace engine {

COMPONENT(ParticleSystem)

struct ParticleSystem::Cloud {
  struct Particle {
    double age, angle, turned;  // seconds; flies towards `angle`, drawn turned by `turned` (radians)
    double rise = 0;            // units a second
    Vec2 drifted{};
  };
  ParticleDrift drift;
  Shared<Texture> dot;           // without a sprite
  std::vector<Particle> flying;  // oldest first
  bool emits = false;
  double since = 0, owed = 0;  // seconds of emission; particles that the last frames were too short for
  std::minstd_rand chance;

  void age(double passed, double lifetime) {
    for (auto& p : flying) {
      // Picks the sideways speed by share of lifetime: with 4 values and a lifetime of 2, age 1.1
      // gives 0.55 * 4 = 2.2, so value 2. Past the end, or without values, it is 0.
      auto point = size_t(p.age / lifetime * double(drift.sideways.size()));
      double sideways = point < drift.sideways.size() ? drift.sideways[point] : 0;
      p.drifted = p.drifted + Vec2(sideways, p.rise) * passed;
      p.age += passed;
    }
    std::erase_if(flying, [=](const Particle& p) { return p.age >= lifetime; });
  }
};

namespace {

void forEachBelow(const Object& object, auto&& visit) {
  for (auto& child : object.children()) {
    for (auto& component : child->components())
      if (auto system = component.as<ParticleSystem>()) visit(*system);
    forEachBelow(*child, visit);
  }
}

Shared<Texture> softDot() {  // what flies as long as there is no sprite
  // Weak, so that systems share one texture and it goes with its last user.
  static std::weak_ptr<Texture> kept;
  if (auto dot = kept.lock()) return dot;
  constexpr int size = 32;
  std::array<Color32, size * size> pixels;
  for (int i = 0; i < size * size; ++i) {
    double x = (i % size + 0.5) / size * 2 - 1, y = (i / size + 0.5) / size * 2 - 1;
    // Full in the middle, nothing from radius 1 outwards; halfway, 0.5 * 0.5 * (3 - 1) gives half
    // the opacity.
    double inside = std::max(0.0, 1 - std::hypot(x, y));
    pixels[size_t(i)] = {255, 255, 255, uint8_t(255 * inside * inside * (3 - 2 * inside))};
  }
  auto dot = Texture::create(size, size);
  dot->setPixels(pixels);
  kept = dot;
  return dot;
}

}  // namespace

ParticleSystem::ParticleSystem() : cloud(std::make_unique<Cloud>()) { cloud->chance.seed(uint32_t(birth)); }
ParticleSystem::~ParticleSystem() = default;

void ParticleSystem::whenEnabled() {
  Listed::whenEnabled();
  if (autoPlay) play();
}

void ParticleSystem::play() {
  // A repeated call must not restart the clock: one play() can reach a nested system several
  // times, through each system above it.
  if (!cloud->emits) cloud->since = cloud->owed = 0;
  cloud->emits = true;
  cloud->flying.reserve(size_t(std::max(most, 0)));
  forEachBelow(*object(), [](ParticleSystem& s) { s.play(); });
}

void ParticleSystem::stop(bool clear) {
  cloud->emits = false;
  if (clear) cloud->flying.clear();
  forEachBelow(*object(), [&](ParticleSystem& s) { s.stop(clear); });
}

void setDrift(ParticleSystem& system, ParticleDrift drift) { system.cloud->drift = std::move(drift); }

bool ParticleSystem::isPlaying() const { return cloud->emits || !cloud->flying.empty(); }

int ParticleSystem::count() const {
  int all = int(cloud->flying.size());
  // Adds sizes instead of calling count(): the walk already goes all the way down, and nested
  // systems would count twice.
  forEachBelow(*object(), [&](const ParticleSystem& s) { all += int(s.cloud->flying.size()); });
  return all;
}

void ParticleSystem::eachFrameLate() {
  Super::eachFrameLate();
  auto& flying = cloud->flying;
  double passed = Time::delta();
  cloud->age(passed, lifetime);
  if (!cloud->emits) return;

  // At a rate of 50, a frame of 0.03 seconds owes 1.5: one begins now, 0.5 is carried over. The
  // cap limits a long stall to one lifetime's worth.
  cloud->owed += std::min(passed, double(lifetime)) * rate;
  std::uniform_real_distribution<double> share(0, 1);
  for (; cloud->owed >= 1; --cloud->owed) {
    // A full cloud still pays off what it owes, else that would burst out once there is room.
    if (int(flying.size()) >= most) continue;
    double angle = share(cloud->chance) * 2 * std::numbers::pi;
    double turned = lerp(startRotationMin, startRotationMax, share(cloud->chance)) * std::numbers::pi / 180;
    bool rises = cloud->drift.upLeast != 0 || cloud->drift.upMost != 0;
    flying.push_back(
        {0, angle, turned, rises ? lerp(cloud->drift.upLeast, cloud->drift.upMost, share(cloud->chance)) : 0});
  }
  cloud->since += passed;
  // Only emission ends here; isPlaying() stays true until the last particle is gone.
  if (!looping && cloud->since >= lifetime) cloud->emits = false;
}

void ParticleSystem::paint(DrawList& list) const {
  if (cloud->flying.empty()) return;
  if (!sprite && !cloud->dot) cloud->dot = softDot();
  Shared<Texture> texture = sprite ? sprite->texture : cloud->dot;
  if (!texture) return;
  auto uv = corners(sprite ? sprite->uv() : Rect{0, 0, 1, 1});
  for (auto& p : cloud->flying) {
    double share = p.age / lifetime, way = speed * p.age, half = startSize / 2;
    Vec2 middle = Vec2{std::cos(p.angle) * way, std::sin(p.angle) * way} + p.drifted;
    Vec2 right{std::cos(p.turned) * half, std::sin(p.turned) * half}, up{-right.y, right.x};
    Color color = startColor;
    color.a *= float(1 - share * share);
    list.quad(texture, nullptr, {middle - right - up, middle - right + up, middle + right + up, middle + right - up},
              uv, color);
  }
}

}  // namespace engine
