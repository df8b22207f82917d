/*
 * Checks which boxes a ray through a pixel meets, from which distance, and which boxes overlap.
 * The helper box places a collider, and namesOf turns hits into a string in the order they came,
 * nearest first, so a wrong order fails like a wrong hit.
 */
#include "tests/support/test.h"

namespace {

Ref<BoxCollider> box(std::string_view name, Vec3 at, Vec3 size, Vec3 turned = {}) {
  auto object = Object::create(name);
  object->setPosition(at);
  object->setRotation(Quat::degrees(turned));
  auto collider = object->add<BoxCollider>();
  collider->boxSize = size;
  return collider;
}

// A space follows each name, the last one too, so expected strings end with one.
std::string namesOf(const std::vector<RayHit>& hits) {
  std::string names;
  for (auto& hit : hits) names += hit.object->name + " ";
  return names;
}

}  // namespace

TEST(Rays, whatLiesUnderAPixel) {
  Headless game;
  auto camera = Object::create("camera")->add<Camera>();
  camera->object()->setPosition({0, 0, -10});
  auto far = box("far", {0, 0, 50}, {100, 100, 10}), flat = box("flat", {30, 0, 20}, {100, 100, 0});
  // Turned by 45 degrees it reaches 70.7 along the axes: {65, 0} hits it, while {45, 45} misses,
  // though it would hit the box unturned.
  auto turned = box("turned", {0, 0, 0}, {100, 100, 2}, {0, 0, 45});
  auto squashed = box("squashed", {0, -200, 5}, {100, 100, 1});
  // A scale of 0 can't be inverted, yet the box must still be found, as a flat one.
  squashed->object()->setLocalScale({1, 1, 0});
  turned->object()->layer = 4;

  std::vector<RayHit> hits;
  // The hits are replaced in each call, so a test must read them before the next. A range of 0
  // means no limit.
  auto under = [&](Vec2 fromMiddle, uint32_t layers = ~0u, double range = 0) {
    raycastAll(hits, *camera, {568 + fromMiddle.x, 320 + fromMiddle.y}, layers, range);
    return namesOf(hits);
  };
  EXPECT_EQ(under({0, 0}), "turned flat far ");
  EXPECT_EQ(hits[1].point, (Vec3{0, 0, 20}));
  // The ray starts 1000 behind the camera, at z -1010, and 20 + 1010 = 1030. The range of 1031
  // below thus just includes flat and leaves out far, whose front is at 45.
  EXPECT_EQ(hits[1].distance, 1030);  // from the camera's nearest plane
  EXPECT_EQ(under({45, 45}), "flat far ");
  EXPECT_EQ(under({65, 0}), "turned flat ");
  EXPECT_EQ(under({0, -200}), "squashed ");
  EXPECT_EQ(under({0, 0}, ~(1u << 4)), "flat far ");
  EXPECT_EQ(under({0, 0}, ~0u, 1031), "turned flat ");
  EXPECT_EQ(under({300, 0}), "");

  flat->setEnabled(false);
  turned->object()->setPosition({0, 0, 500000000});  // how panels take what they clip out of reach
  EXPECT_EQ(raycast(*camera, {568, 320})->object, far->object());
  far->object()->destroyNow();
  EXPECT_FALSE(raycast(*camera, {568, 320}));
}

TEST(Rays, inPerspective) {
  Headless game;
  auto camera = Object::create("camera")->add<Camera>();
  camera->orthographic = false;
  camera->fieldOfView = 90;
  camera->nearPlane = 1;
  box("room", {0, 0, 0}, {200, 200, 200});
  auto door = box("door", {50, 0, 80}, {20, 20, 2});
  // The ray starts within the room, and a box isn't hit from its inside; otherwise the room would
  // hide the door.
  EXPECT_EQ(raycast(*camera, camera->toScreen({50, 0, 80}))->object, door->object()) << "seen from inside the room";
  EXPECT_FALSE(raycast(*camera, {568, 320}));
}

TEST(Rays, boxesThatOverlap) {
  // Turned by 45 degrees, the second box reaches 7.07 to the left of 11, to 3.93, which is inside
  // the first one's 5. At {11, 11} their extents along x and y still overlap; only along the
  // second box's own axis is there a gap: 15.56 between the middles against 7.07 + 5.
  struct Case {
    std::string_view what;
    Vec3 at, size, turned;
    bool overlaps;
  } cases[] = {
      {"inside",                 {0, 0, 0},   {2, 2, 2},    {},         true },
      {"beside",                 {11, 0, 0},  {10, 10, 10}, {},         false},
      {"beside, but turned",     {11, 0, 0},  {10, 10, 10}, {0, 0, 45}, true },
      {"corner beyond a corner", {11, 11, 0}, {10, 10, 10}, {0, 0, 45}, false},
      {"flat, through it",       {0, 0, 3},   {50, 50, 0},  {},         true },
      {"flat, behind it",        {0, 0, 6},   {50, 50, 0},  {},         false},
  };
  for (auto& c : cases) {
    Headless game;
    auto first = box("first", {}, {10, 10, 10}), second = box("second", c.at, c.size, c.turned);
    EXPECT_EQ(first->overlaps(*second), c.overlaps) << c.what;
    // Asked the other way round as well, since the turned box is then the one that asks.
    EXPECT_EQ(second->overlaps(*first), c.overlaps) << c.what;
  }
}
