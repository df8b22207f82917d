#include "rhythm/screens/perspective2d_particle.h"

#include "foundation/system.h"
#include "rhythm/screens/strip.h"

COMPONENT(Perspective2dParticle)

namespace {

using SystemExtension::RandomRange;
using SystemExtension::RandomValue;

double RandomBetween(double least, double most) { return lerp(least, most, RandomValue()); }
int32_t RandomOf(const std::vector<int32_t>& list) { return list.at(size_t(RandomRange(0, int32_t(list.size())))); }

Vec2 Blend(Vec2 a, Vec2 b, double t) { return {lerp(a.x, b.x, t), lerp(a.y, b.y, t)}; }
Color Blend(Color a, Color b, double t) {
  auto between = [&](float Color::* part) { return float(lerp(a.*part, b.*part, t)); };
  return {between(&Color::r), between(&Color::g), between(&Color::b), between(&Color::a)};
}

}  // namespace

// --- Its values.

void Perspective2dParticle::ResetFactors() {
  auto replaceNegative = [](auto& value, auto by) {
    if (value < 0) value = by;
  };
  replaceNegative(ParticleUnitCapacity, 1);
  replaceNegative(FramePerSec, 30);
  replaceNegative(GenerateRandomScale, 1);
  replaceNegative(Density, 0);
  replaceNegative(CountMin, 0);
  replaceNegative(TimeSecMin, 0);
  replaceNegative(AccelMin, 0);
  replaceNegative(DecelMin, 0);

  auto raise = [](auto& most, auto least) { most = std::max(most, least); };
  raise(DistanceMax, DistanceMin);
  raise(Z_AxisMax, Z_AxisMin);
  raise(CountMax, CountMin);
  raise(TimeSecMax, TimeSecMin);
  raise(AccelMax, AccelMin);
  raise(DecelMax, DecelMin);

  Time01CutOut = std::clamp(Time01CutOut, 0.0f, 1.0f);
  for (auto& polygon : Polygons) {
    polygon.ColorInTime01 = std::clamp(polygon.ColorInTime01, 0.0f, 1.0f);
    polygon.ColorOutTime01 = std::clamp(polygon.ColorOutTime01, 0.0f, 1.0f);
  }
}

void Perspective2dParticle::ResetSphereSetting() {
  if (Perspective2dSetting) Perspective2dSetting->Reset();
}

void Perspective2dParticle::Reset() {
  ParticlePool = {std::max(1, CountMax), std::max(1, CountMax), [this](auto&) {
                    auto particle = std::make_shared<ParticleObject>();
                    particle->Units.resize(size_t(ParticleUnitCapacity));
                    return particle;
                  }};
  if (Perspective2dSetting) CenterPos = Perspective2dSetting->Center;
  ParticleGenerateRangePerFrame = lerp(CountMin, CountMax, Density) / FramePerSec * GenerateRandomScale;
}

void Perspective2dParticle::whenCreated() {
  Super::whenCreated();
  ResetFactors();
  Reset();
}

// --- They come and go.

void Perspective2dParticle::Clear() {
  ParticlePool.Clear();
  if (PolySprite) PolySprite->Clear();
  AddCountMomentum = 0;
}

void Perspective2dParticle::StartRandom(double timeSec, double randScaleMin, double randScaleMax) {
  GenerateParticles(timeSec, randScaleMin, randScaleMax, true);
}

void Perspective2dParticle::GenerateParticles(double timeSec, double randScaleMin, double randScaleMax,
                                              bool isRandomTime) {
  if (LiveCount() >= CountMax) return;
  while (LiveCount() < CountMin) Begin(timeSec, isRandomTime);
  if (LiveCount() == CountMax) return;
  double due = AddCountMomentum + RandomBetween(randScaleMin, randScaleMax) * ParticleGenerateRangePerFrame;
  AddCountMomentum = due - std::trunc(due);
  for (int32_t count = std::min(CountMax - LiveCount(), int32_t(due)); count > 0; --count) Begin(timeSec, isRandomTime);
}

void Perspective2dParticle::Begin(double timeSec, bool isRandomTime) {
  auto& kind = Particles.at(size_t(RandomRange(0, int32_t(Particles.size()))));
  auto& arc = Perspective2dSetting->Degrees.at(size_t(RandomOf(DegreeIndexes)));
  auto& particle = *ParticlePool.Alloc();

  double near = RandomValue();  // near ones are large, and quick
  double angle = Perspective2dSphereSettings::LerpDegree(arc.DegreeStart, arc.DegreeEnd, RandomValue());
  Vec2 start = Perspective2dSphereSettings::DegreeToDirection(angle) * lerp(DistanceMax, DistanceMin, near);
  particle.PosStart = {CenterPos.x + start.x, CenterPos.y + start.y, lerp(Z_AxisMin, Z_AxisMax, near)};
  particle.Pos = particle.PosStart;
  particle.Distance = CenterPos - particle.PosStart;
  double way = length(particle.Distance);
  particle.Direction = way > 0 ? particle.Distance * (1 / way) : Vec3();

  double tint = RandomValue();
  particle.UnitCount = kind.PolyIndexes.size();
  for (size_t i = 0; i < particle.UnitCount; ++i) {
    auto& polygon = Polygons.at(size_t(kind.PolyIndexes[i]));
    particle.Units.at(i) = {&polygon, RandomOf(polygon.SpriteIndexes), Blend(polygon.SizeMin, polygon.SizeMax, near),
                            Blend(polygon.ColorMin, polygon.ColorMax, tint)};
  }

  particle.Accel = RandomBetween(AccelMin, AccelMax);
  particle.Decel = lerp(DecelMin, DecelMax, near);
  particle.TimeStartSec = timeSec;
  particle.TimeLengthSec = (1.5 - 0.5 * near) * RandomBetween(TimeSecMin, TimeSecMax);
  particle.Time01 = isRandomTime ? RandomValue() : 0;
  particle.TimeStartSec -= particle.Time01 * particle.TimeLengthSec;
}

bool Perspective2dParticle::Move(ParticleObject& particle, double timeSec) const {
  double t = (timeSec - particle.TimeStartSec) / particle.TimeLengthSec;
  particle.Time01 = t;
  if (t >= Time01CutOut) return false;
  if (particle.Accel != 1) t = std::pow(t, particle.Accel);
  if (particle.Decel != 1) t = std::pow(t, particle.Decel / t);
  particle.Time01 = t;
  particle.Pos = particle.PosStart + particle.Distance * t;
  return true;
}

void Perspective2dParticle::UpdateParticles(double timeSec, bool isGen) {
  for (int32_t i = LiveCount() - 1; i >= 0; --i)
    if (!Move(*ParticlePool[i], timeSec)) ParticlePool.RemoveAt(i);
  if (isGen) GenerateParticles(timeSec, 0, GenerateRandomScale, false);
  if (IsZ_Sorting) ParticlePool.Sort([](auto& a, auto& b) { return ParticleObject::Compare(*a, *b); });
}

int Perspective2dParticle::ParticleObject::Compare(const ParticleObject& a, const ParticleObject& b) {
  if (a.Pos.z != b.Pos.z) return a.Pos.z < b.Pos.z ? -1 : 1;
  return a.Time01 == b.Time01 ? 0 : a.Time01 > b.Time01 ? -1 : 1;
}

// --- Drawing.

Color Perspective2dParticle::ColorOf(const ParticleUnit& unit, double time01) const {
  auto& kind = *unit.Poly;
  Color color = unit.Color;
  if (time01 < kind.ColorInTime01) color = Blend(kind.ColorIn, color, time01 / kind.ColorInTime01);
  if (time01 > kind.ColorOutTime01)
    color = Blend(color, kind.ColorOut, (time01 - kind.ColorOutTime01) / (1 - kind.ColorOutTime01));
  color.a *= ForceAlpha;
  return color;
}

void Perspective2dParticle::RenderParticles() {
  int32_t order = 0;
  for (auto& particle : ParticlePool)
    for (size_t i = 0; i < particle->UnitCount; ++i) {
      auto& unit = particle->Units[i];
      // A streak that trails behind the particle and is wider there, where it is nearer.
      Vec3 p = particle->Pos, d = particle->Direction;
      double near = p.z / Z_AxisMax, tail = unit.Size.x * near;
      Vec3 end = p - d * tail;
      double half = unit.Size.y * near * 0.5, halfEnd = unit.Size.y * (near + end.z / Z_AxisMax) * 0.5;
      std::array<Vec2, 4> corners{
          {{p.x, p.y - half}, {p.x, p.y + half}, {end.x, end.y + halfEnd}, {end.x, end.y - halfEnd}}
      };
      RenderStrip(*PolySprite, order++, unit.SprIdx, corners, ColorOf(unit, particle->Time01));
    }
}
