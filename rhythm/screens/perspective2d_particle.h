#pragma once
#include "foundation/collections/pools.h"
#include "rhythm/screens/perspective2d_sphere_settings.h"
#include "widgets/ui_batch_poly_sprite.h"

// Lights that stream from a ring towards its centre, as if they came out of the depth. They are made once and used
// again; its owner moves and draws them:
//
//   field->PolySprite->BeginUpdate();
//   field->UpdateParticles(now, true);
//   field->RenderParticles();
//   field->PolySprite->EndUpdate(sorter->UpdateRenderingOrder());
class Perspective2dParticle : public Component {
 public:
  struct PolyInfo {                      // a kind of streak
    std::vector<int32_t> SpriteIndexes;  // one of them, of the batch
    Vec2 SizeMin, SizeMax;
    Color ColorMin, ColorMax;
    // It begins in one colour, has its own from this share of its life on, and ends in another one.
    float ColorInTime01 = 0, ColorOutTime01 = 1;
    Color ColorIn, ColorOut;
    GROUP_FIELDS(PolyInfo, SpriteIndexes, SizeMin, SizeMax, ColorMin, ColorMax, ColorInTime01, ColorOutTime01, ColorIn,
                 ColorOut)
  };
  struct ParticleInfo {  // a kind of particle: streaks that fly together
    std::vector<int32_t> PolyIndexes;
    GROUP_FIELDS(ParticleInfo, PolyIndexes)
  };

  struct ParticleUnit {
    const PolyInfo* Poly = nullptr;
    int32_t SprIdx = 0;
    Vec2 Size;
    engine::Color Color;
  };
  struct ParticleObject {
    std::vector<ParticleUnit> Units;
    size_t UnitCount = 0;
    Vec3 PosStart, Pos, Distance, Direction;  // x and y, and its depth
    double Accel = 1, Decel = 1;
    double TimeStartSec = 0, TimeLengthSec = 0, Time01 = 0;
    static int Compare(const ParticleObject&, const ParticleObject&);  // the deeper one is drawn first
  };

  Ref<Perspective2dSphereSettings> Perspective2dSetting;  // where they begin
  Vec3 CenterPos;                                         // where they go; the circle's centre, if there is a circle
  Ref<UIBatchPolySprite> PolySprite;
  std::vector<PolyInfo> Polygons;
  std::vector<ParticleInfo> Particles;
  int32_t ParticleUnitCapacity = 2;    // the most streaks of a particle
  std::vector<int32_t> DegreeIndexes;  // the arcs in use

  // --- How many there are.
  float FramePerSec = 60, GenerateRandomScale = 1;
  float Density = 0.5f;  // between the two counts
  int32_t CountMin = 0, CountMax = 30;

  // --- Between which values each of them lies.
  float DistanceMin = 2048, DistanceMax = 2048, Z_AxisMin = 2048, Z_AxisMax = 2048;
  float TimeSecMin = 2, TimeSecMax = 5;
  float Time01CutOut = 0.95f;                                    // the share of its way after which it disappears
  float AccelMin = 1, AccelMax = 1, DecelMin = 1, DecelMax = 1;  // exponents of its speed

  float ForceAlpha = 1;  // all are as much fainter
  bool IsZ_Sorting = false;

  void Reset();         // after a change of the values above
  void ResetFactors();  // brings them into their ranges
  void ResetSphereSetting();

  void Clear();
  void StartRandom(double timeSec, double randScaleMin,
                   double randScaleMax);  // adds some that are on their way already
  void GenerateParticles(double timeSec, double randScaleMin, double randScaleMax, bool isRandomTime);
  void UpdateParticles(double timeSec, bool isGen);
  void RenderParticles();
  int32_t LiveCount() const { return ParticlePool.Count(); }
  const ParticleObject& Live(int32_t index) const { return *ParticlePool[index]; }
  double GenerateRangePerFrame() const { return ParticleGenerateRangePerFrame; }

  void whenCreated() override;
  FIELDS(Perspective2dParticle, Component, Perspective2dSetting, CenterPos, PolySprite, Polygons, Particles,
         ParticleUnitCapacity, DegreeIndexes, FramePerSec, GenerateRandomScale, Density, CountMin, CountMax,
         DistanceMin, DistanceMax, Z_AxisMin, Z_AxisMax, TimeSecMin, TimeSecMax, Time01CutOut, AccelMin, AccelMax,
         DecelMin, DecelMax, ForceAlpha, IsZ_Sorting)

 private:
  Ext::Collection::AntiGC::FixedPool<Shared<ParticleObject>> ParticlePool;
  double ParticleGenerateRangePerFrame = 0;
  double AddCountMomentum = 0;  // the part of a particle that is due already

  void Begin(double timeSec, bool isRandomTime);
  bool Move(ParticleObject&, double timeSec) const;  // false: it is at its end
  Color ColorOf(const ParticleUnit&, double time01) const;
};
