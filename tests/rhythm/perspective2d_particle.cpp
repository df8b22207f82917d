/*
 * Checks the geometry of the sphere settings and the life of the particles that use them. Ring
 * builds both on an inactive object; a test changes the fields it needs, calls Create and then
 * passes times to UpdateParticles itself, without waiting for a clock. Particles begin far from
 * the centre, move towards it and are dropped shortly before they arrive.
 */
#include "rhythm/screens/perspective2d_particle.h"

#include "tests/support/test.h"

using Sphere = Perspective2dSphereSettings;

TEST(SphereSettings, degrees) {
  EXPECT_EQ(Sphere::NormalizeDegree(-30), 330);
  EXPECT_EQ(Sphere::NormalizeDegree(725), 5);
  // Goes towards rising degrees, through 360 if need be: from 350 to 10 is 20 degrees, and half of
  // that ends at 360, which is 0. From 10 to 350 it is 340 degrees, so 10 + 170 = 180.
  EXPECT_EQ(Sphere::LerpDegree(350, 10, 0.5), 0);
  EXPECT_EQ(Sphere::LerpDegree(10, 350, 0.5), 180);
}

TEST(SphereSettings, withoutArcsTheWholeCircleIsOne) {
  Sphere sphere;
  sphere.Center = {10, 0};
  sphere.Radius = 5;
  sphere.Reset();
  ASSERT_EQ(sphere.Count(), 1);
  EXPECT_EQ(sphere.Degrees[0].DegreeCenter, 180);
  // 359.99 degrees in radians, a little less than a full turn.
  EXPECT_NEAR(sphere.Degrees[0].ThetaEnd, 6.2830105, 1e-6);
  EXPECT_NEAR(sphere.Degrees[0].PosCenter.x, 5, 1e-6);
}

namespace {

struct Ring {
  Headless game;
  Ref<Perspective2dParticle> field;

  Ring() {
    auto object = Object::create("field");
    // Activation waits for Create, so that the components start with the fields a test has set.
    object->setActive(false);
    auto sphere = object->add<Sphere>();
    sphere->Center = {0, 100};
    field = object->add<Perspective2dParticle>();
    field->Perspective2dSetting = sphere;
    field->DegreeIndexes = {0};
    field->Polygons.resize(1);
    field->Polygons[0].SpriteIndexes = {0};
    field->Particles = {{{0}}};
  }
  void Create() { field->object()->setActive(true); }
};

}  // namespace

TEST(Particles, comeLittleByLittle) {
  Ring f;
  f.Create();
  EXPECT_EQ(f.field->GenerateRangePerFrame(), 0.25);
  for (int frame = 0; frame < 80; ++frame) f.field->UpdateParticles(frame / 60.0, true);
  EXPECT_GT(f.field->LiveCount(), 4);  // one in eight frames, by chance
  EXPECT_LT(f.field->LiveCount(), 17);
  f.field->Clear();
  EXPECT_EQ(f.field->LiveCount(), 0);
}

TEST(Particles, flyToTheCentreAndDisappearBeforeIt) {
  Ring f;
  f.field->CountMin = f.field->CountMax = 1;
  f.field->TimeSecMin = f.field->TimeSecMax = 2;
  f.Create();
  f.field->GenerateParticles(0, 0, 0, false);
  ASSERT_EQ(f.field->LiveCount(), 1);
  auto& particle = f.field->Live(0);
  // Measured in the particle's own depth, because z changes on the way too.
  auto fromCentre = [&] { return length(particle.Pos - Vec3(0, 100, particle.Pos.z)); };
  EXPECT_NEAR(fromCentre(), 2048, 0.01);
  f.field->UpdateParticles(particle.TimeLengthSec / 2, false);
  EXPECT_NEAR(fromCentre(), 1024, 0.01);
  EXPECT_NEAR(particle.Pos.z, 1024, 0.01);
  f.field->UpdateParticles(particle.TimeLengthSec * 0.94, false);
  // The end lies close to 0.95 of the particle's time: at 0.94 it is still there, at 0.951 it is
  // gone.
  EXPECT_EQ(f.field->LiveCount(), 1);
  f.field->UpdateParticles(particle.TimeLengthSec * 0.951, false);
  EXPECT_EQ(f.field->LiveCount(), 0);
}

TEST(Particles, aStartFillsTheFieldWithSomeOnTheirWay) {
  Ring f;
  f.field->Density = 1;
  f.field->IsZ_Sorting = true;
  f.Create();
  f.field->StartRandom(5, 100, 100);
  ASSERT_EQ(f.field->LiveCount(), 30);
  f.field->UpdateParticles(5, false);
  ASSERT_GT(f.field->LiveCount(), 20);
  for (int i = 1; i < f.field->LiveCount(); ++i) EXPECT_LE(f.field->Live(i - 1).Pos.z, f.field->Live(i).Pos.z);
}

TEST(Particles, valuesAreBroughtIntoTheirRanges) {
  Ring f;
  f.field->FramePerSec = -1;
  f.field->CountMin = 40;
  f.field->Time01CutOut = 3;
  f.field->Polygons[0].ColorOutTime01 = -1;
  // A frame rate below zero falls back to 30, a maximum below the minimum is raised to it, and the
  // times are held between 0 and 1.
  f.field->ResetFactors();
  EXPECT_EQ(f.field->FramePerSec, 30);
  EXPECT_EQ(f.field->CountMax, 40);
  EXPECT_EQ(f.field->Time01CutOut, 1);
  EXPECT_EQ(f.field->Polygons[0].ColorOutTime01, 0);
}
