/*
 * Tests picture recognition without a game. Art draws a picture and learns it, Held gives a pose,
 * OutlineOf projects it, and Seen paints the camera frame and takes its corners, which
 * Matching::Find compares with what was learned. PoseOf closes the circle by turning an outline
 * back into a pose.
 */
#include "ar/tracking/camera.h"
#include "ar/tracking/pose.h"
#include "tests/support/test.h"
#include "tools/demo/tracking_picture.h"

namespace {

constexpr int size = 384;

// A drawn picture together with what the matcher learned of it.
struct Art {
  Shared<const Pixels> pixels;
  Matching::Known known;

  explicit Art(uint32_t seed) {
    auto colors = demo::trackingPicture(size, seed, "");
    // Learning has to come before the next line, which moves the colors away.
    known = Matching::Learn(Matching::ToGrey(size, size, colors));
    pixels = std::make_shared<Pixels>(Pixels{size, size, std::move(colors)});
  }
};

// A hand may cover that share of the picture, from its left end in the frame.
std::vector<Matching::Corner> Seen(const PhoneCamera::View& view, double covered = 0) {
  std::vector<Color32> frame(size_t(PhoneCamera::width) * PhoneCamera::height);
  PhoneCamera::Paint(view, frame);
  auto [left, right] = std::ranges::minmax(view.outline, {}, &Vec2::x);
  // With left 100, right 300 and a share of 0.2, columns 100 to 139 are covered over the frame's
  // full height. With a share of 0 the loop below does nothing.
  int from = std::max(int(left.x), 0), to = int(left.x + (right.x - left.x) * covered);
  for (int y = 0; y < PhoneCamera::height; ++y)
    for (int x = from; x < to; ++x) frame[size_t(y * PhoneCamera::width + x)] = {214, 168, 140, 255};
  return Matching::CornersIn(Matching::ToGrey(PhoneCamera::width, PhoneCamera::height, frame));
}

// The largest distance between corners of the same index. The order counts: the right outline
// begun at another corner is far off.
double Off(const Matching::Outline& a, const Matching::Outline& b) {
  double most = 0;
  for (size_t i = 0; i < 4; ++i) most = std::max(most, std::hypot(a[i].x - b[i].x, a[i].y - b[i].y));
  return most;
}

// A picture of size 1 at distance d measures focalLength / d pixels, so dividing by the wanted
// pixels gives the distance. The turn within the picture's plane is applied first, then the tilt.
Pose Held(double share, double turn, double tilt) {  // so large in the frame's height
  return {
      {0,    0, PhoneCamera::focalLength / (share * PhoneCamera::height)},
      Quat::degrees({tilt, 0, 0                                                       }
      ) * Quat::degrees({0,    0, turn                                                    }
      )
  };
}

}  // namespace

TEST(Matching, findsAPictureHoweverItIsHeld) {
  Art art(3), other(4);
  for (double share : {0.9, 0.55})
    for (double tilt : {0, 20, 40})
      for (double turn = 0; turn < 360; turn += 75) {
        SCOPED_TRACE(fmt::format("{} of the height, turned by {}, tilted by {}", share, turn, tilt));
        auto pose = Held(share, turn, tilt);
        auto outline = OutlineOf(pose, {1, 1});
        auto seen = Seen({art.pixels, outline}, 0.2);
        // The same corners must not pass for another picture.
        EXPECT_FALSE(Matching::Find(other.known, seen));
        auto found = Matching::Find(art.known, seen);
        ASSERT_TRUE(found);
        EXPECT_LT(Off(*found, outline), 8);
        auto again = PoseOf(*found, {1, 1});
        ASSERT_TRUE(again);
        // The distance follows from the outline's size, so the allowed error grows with it: 6
        // percent.
        EXPECT_LT(length(again->position - pose.position), 0.06 * pose.position.z);
      }
}

TEST(Matching, takesEachForItself) {
  std::vector<Art> all;
  for (uint32_t seed = 1; seed <= 27; ++seed) all.emplace_back(seed);
  for (size_t i = 0; i < all.size(); ++i) {
    auto seen = Seen({all[i].pixels, OutlineOf(Held(0.8, 10, 15), {1, 1})});
    // Compares every pair of the 27, so a picture that passes for another one is caught too.
    for (size_t k = 0; k < all.size(); ++k)
      EXPECT_EQ(Matching::Find(all[k].known, seen).has_value(), i == k) << k << " for " << i;
  }
  // An empty view and a drawing with a seed that was never learned must match none.
  for (auto& unknown : {Seen({}), Seen({Art(40).pixels, OutlineOf(Held(0.8, 10, 15), {1, 1})})})
    for (auto& each : all) EXPECT_FALSE(Matching::Find(each.known, unknown));
}

TEST(Matching, refusesWhatIsTooPlain) {
  std::vector<Color32> plain(size_t(size) * size, Color32{90, 90, 200, 255});
  // One even color offers no corners to recognise it by, and an empty image is refused in the same
  // way.
  EXPECT_FALSE(Matching::Learn(Matching::ToGrey(size, size, plain)).CanBeFound());
  EXPECT_FALSE(Matching::Learn({}).CanBeFound());
  EXPECT_TRUE(Art(1).known.CanBeFound());
}

TEST(Matching, posesReadBack) {
  for (Vec3 turn : {Vec3(0, 0, 0), Vec3(30, 0, 0), Vec3(0, -35, 0), Vec3(20, 10, 170), Vec3(-10, 25, -90)}) {
    Pose pose{
        {0.1, -0.05, 2},
        Quat::degrees(turn)
    };
    // No image is involved, just the projection and its inverse, so the error may be tiny. The
    // sides differ, 1 and 0.7, so that swapping them would show.
    auto read = PoseOf(OutlineOf(pose, {1, 0.7}), {1, 0.7});
    ASSERT_TRUE(read);
    EXPECT_LT(length(read->position - pose.position), 1e-6);
    // Compares turned axes and not the quaternions, because q and -q are the same rotation.
    for (Vec3 axis : {Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)})
      EXPECT_LT(length(read->rotation * axis - pose.rotation * axis), 1e-6);
  }
}
