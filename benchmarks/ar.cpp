// What the AR stage costs: finding pictures, on a thread of its own, and what the frame does with it. In time of the
// processor, so that other programs don't count.
#include <ctime>

#include "ar/tracking/camera.h"
#include "ar/tracking/pose.h"
#include "ar/tracking/tracking.h"
#include "engine/drive.h"
#include "foundation/task_manager.h"
#include "tools/demo/tracking_picture.h"

namespace {

// The number of pictures must not be below the largest count that Print tries, since it indexes
// them up to there.
constexpr int size = 512, pictures = 27;

// The mean of the runs in milliseconds. Sleep and the work of other threads don't count. A reading
// of 2 s and 500,000,000 ns becomes 2,500.
double ProcessorMs(const std::function<void()>& run, int runs = 20) {  // of this thread, for one
  auto now = [] {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
  };
  double start = now();
  for (int i = 0; i < runs; ++i) run();
  return (now() - start) / runs;
}

// One picture in the three forms the measurements need: colours to paint, grey to learn from, and
// what was learnt to search with.
struct Art {
  Shared<const Pixels> pixels;
  Matching::Grey grey;
  Matching::Known known;
};

// The grey picture and what is learnt from it are made before the moves in the last line empty
// their sources.
Art Make(uint32_t seed) {
  auto colors = demo::trackingPicture(size, seed, "");
  auto grey = Matching::ToGrey(size, size, colors);
  auto known = Matching::Learn(grey);
  return {std::make_shared<Pixels>(Pixels{size, size, std::move(colors)}), std::move(grey), std::move(known)};
}

// What a frame of the game costs more while a picture is followed.
double OfTheFrame() {
  // At a thirtieth of a second for a step, 20 seconds of game time.
  constexpr int frames = 600;
  Headless game;
  auto root = Object::create("scene");
  root->add<CoroutineTaskManager>();
  auto run = root->add<TrackingRun>();
  auto tracker = Object::create("origin", root)->add<PictureTracker>();
  tracker->run = run;
  tracker->pattern = Object::create("pattern", root);
  tracker->library = tracker->CreateLibrary();
  auto texture = Texture::create(size, size);
  texture->setPixels(demo::trackingPicture(size, 1, ""));
  auto job = tracker->library->Add(texture, "1", 1);
  // The first measurement must not begin while the picture is still being prepared.
  game.runUntil([&] { return job->IsDone(); });
  double before = ProcessorMs([&] { game.step(1.0 / 30); }, frames);
  run->Reset();
  tracker->setEnabled(false), tracker->setEnabled(true);  // it knows its run by now
  PhoneCamera::Hold(texture);
  // A second for finding the picture, so that the search for it stays out of the second
  // measurement.
  game.run(1);
  double with = ProcessorMs([&] { game.step(1.0 / 30); }, frames);
  // Had the picture not been followed, the difference would tell the cost of something else.
  if (run->State() != RunState::Tracking) throw std::runtime_error("the picture isn't found");
  PhoneCamera::TakeAway();
  return with - before;
}

void Print() {
  std::vector<Art> all;
  // Seeds begin at 1, so the picture of seed 1 is at index 0.
  for (uint32_t seed = 1; seed <= pictures; ++seed) all.push_back(Make(seed));
  fmt::print("preparing a picture       {:.1f} ms\n", ProcessorMs([&] { Matching::Learn(all[0].grey); }));
  fmt::print("the game's own frame      {:.2f} ms\n", OfTheFrame());

  std::vector<Color32> frame(size_t(PhoneCamera::width) * PhoneCamera::height);
  // Paints the picture into the shared frame, over what was there, and returns its true corners.
  // The distance follows from the share: a picture of height 1 at focalLength / (0.5 * height)
  // appears half as high as the camera's image when it isn't tilted or turned.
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
  // Works on whatever look painted last, so look has to come first.
  auto corners = [&] { return Matching::CornersIn(Matching::ToGrey(PhoneCamera::width, PhoneCamera::height, frame)); };
  look(all[0], 0.8, 6, 14);
  // The corners are taken once for a frame and then compared with each known picture, so the times
  // have a fixed part and one that grows with the count.
  for (size_t count : {1, 6, 27}) {
    double ms = ProcessorMs([&] {
      auto seen = corners();
      for (size_t i = 0; i < count; ++i) Matching::Find(all[i].known, seen);
    });
    fmt::print("a frame with {:2} pictures  {:.1f} ms\n", count, ms);
  }

  fmt::print("height tilt   found  corners off by\n");
  for (double share : {0.9, 0.7, 0.5, 0.33})
    for (double tilt : {0, 20, 35, 45}) {
      int found = 0, tried = 0;
      double off = 0;
      // 24 turns of 15 degrees. Steps of 5 through 27 pictures repeat none of them within the 24:
      // 0, 5, 10, 15, 20, 25, 3 and so on. The count stands in the loop's head so that a picture
      // that isn't found is counted too.
      for (double turn = 0; turn < 360; turn += 15, ++tried) {
        auto& art = all[size_t(tried * 5) % all.size()];
        auto outline = look(art, share, turn, tilt);
        auto seen = Matching::Find(art.known, corners());
        if (!seen) continue;
        ++found;
        // Adds the mean distance of the four corners. Both outlines must list them in the same
        // order, or a turned match would look far off.
        for (size_t i = 0; i < 4; ++i) off += std::hypot((*seen)[i].x - outline[i].x, (*seen)[i].y - outline[i].y) / 4;
      }
      // With nothing found the divisor is 1 and the sum 0, so 0.0 is printed.
      fmt::print("{:4.0f}%  {:3.0f}°  {:2}/{}  {:.1f} pixels\n", share * 100, tilt, found, tried,
                 off / std::max(found, 1));
    }
}

Bench bench{"ar", Print};

}  // namespace
