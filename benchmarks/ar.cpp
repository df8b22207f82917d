// What the AR stage costs: finding pictures, on a thread of its own, and what the frame does with it.
#include "ar/tracking/camera.h"
#include "ar/tracking/pose.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "tools/demo/tracking_picture.h"

namespace {

constexpr int size = 512, pictures = 27;

struct Art {
  Shared<const Pixels> pixels;
  Matching::Grey grey;
  Matching::Known known;
};

Art Make(uint32_t seed) {
  auto colors = demo::trackingPicture(size, seed, "");
  auto grey = Matching::ToGrey(size, size, colors);
  auto known = Matching::Learn(grey);
  return {std::make_shared<Pixels>(Pixels{size, size, std::move(colors)}), std::move(grey), std::move(known)};
}

void Print() {
  std::vector<Art> all;
  for (uint32_t seed = 1; seed <= pictures; ++seed) all.push_back(Make(seed));
  fmt::print("preparing a picture       {:.1f} ms\n", 1e3 * Measure([&] { Matching::Learn(all[0].grey); }));

  std::vector<Color32> frame(size_t(PhoneCamera::width) * PhoneCamera::height);
  auto look = [&](const Art& art, double share, double turn, double tilt) {
    Pose pose{
        {0,    0, PhoneCamera::focalLength / (share * PhoneCamera::height)},
        Quat::degrees({tilt, 0, 0                                                       }
        ) * Quat::degrees({0,    0, turn                                                    }
        )
    };
    auto outline = OutlineOf(pose, {1, 1});
    PhoneCamera::Paint({art.pixels, outline}, frame);
    return outline;
  };
  auto corners = [&] { return Matching::CornersIn(Matching::ToGrey(PhoneCamera::width, PhoneCamera::height, frame)); };
  look(all[0], 0.8, 6, 14);
  for (size_t count : {1, 6, 27})
    fmt::print("a frame with {:2} pictures  {:.1f} ms\n", count, 1e3 * Measure([&] {
                                                                   auto seen = corners();
                                                                   for (size_t i = 0; i < count; ++i)
                                                                     Matching::Find(all[i].known, seen);
                                                                 }));

  fmt::print("height tilt   found  corners off by\n");
  for (double share : {0.9, 0.7, 0.5, 0.33})
    for (double tilt : {0, 20, 35, 45}) {
      int found = 0, tried = 0;
      double off = 0;
      for (double turn = 0; turn < 360; turn += 15, ++tried) {
        auto& art = all[size_t(tried * 5) % all.size()];
        auto outline = look(art, share, turn, tilt);
        auto seen = Matching::Find(art.known, corners());
        if (!seen) continue;
        ++found;
        for (size_t i = 0; i < 4; ++i) off += std::hypot((*seen)[i].x - outline[i].x, (*seen)[i].y - outline[i].y) / 4;
      }
      fmt::print("{:4.0f}%  {:3.0f}°  {:2}/{}  {:.1f} pixels\n", share * 100, tilt, found, tried,
                 off / std::max(found, 1));
    }
}

Bench bench{"ar", Print};

}  // namespace
