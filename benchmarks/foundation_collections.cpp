/*
 * Runs through notifications, waiting tasks, sorting, the cache and file writing in a single
 * function. Each part sets up its data, hands the work to Measure and prints before the next
 * begins. Most of the data lives until the end of Print, but the game has a block of its own, so
 * its 10,000 tasks don't burden the later parts.
 */
#include <unistd.h>

#include <random>

#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/collections/fast_array.h"
#include "foundation/collections/pool_dictionary.h"
#include "foundation/event_bus.h"
#include "foundation/storage.h"
#include "foundation/task_manager.h"

namespace {

struct Listener {
  int64_t count = 0;
  void On() { ++count; }
};

Task WaitForever() {
  for (;;) co_await nextFrame();
}

void Print() {
  using Bus = BroadcastTunnel<std::string, NoArgs>;
  Listener listener;
  // The same object is registered 16 times, so one notification raises its count by 16.
  for (int i = 0; i < 16; ++i) Bus::Add(EventKeys::Diamond, {&listener, &Listener::On});
  double notify = Measure([] {
    for (int i = 0; i < 1000; ++i) Bus::Notify(EventKeys::Diamond);
  });
  fmt::print("notifications with 16 receivers   {:.1f} million a second\n", 1e-3 / notify);

  {
    Headless game;
    Object::create("Runner")->add<CoroutineTaskManager>();
    // The frame without tasks, to be taken off the frame with them: 0.5 ms less 0.1 ms gives 0.4
    // ms for the tasks.
    double empty = Measure([&] { game.step(); });
    for (int i = 0; i < 10'000; ++i) CoroutineTaskManager::AddTask(WaitForever());
    fmt::print("10,000 waiting tasks              {:.2f} ms a frame\n", 1e3 * (Measure([&] { game.step(); }) - empty));
  }

  // With a fixed seed each run sorts the same sequence.
  std::mt19937 random(1);
  FastArray<std::shared_ptr<int>> shuffled(10'000);
  for (int i = 0; i < 10'000; ++i) shuffled.Add(std::make_shared<int>(random()));
  auto byValue = [](auto& a, auto& b) { return *a < *b ? -1 : *a > *b; };
  double copy = Measure([&] { shuffled.Clone(); });
  // The clone is needed because Sort works in place, and its own cost is subtracted.
  fmt::print("sorting 10,000 references         {:.2f} ms\n",
             1e3 * (Measure([&] { shuffled.Clone().Sort(byValue); }) - copy));

  auto cache = std::make_shared<PoolDictionary<std::string, int>>(256, 0);
  std::vector<std::string> urls;
  for (int i = 0; i < 256; ++i) {
    urls.push_back("https://cdn.example.com/texture/card_" + std::to_string(i) + ".png");
    cache->Add(urls.back(), i, 1, false);
  }
  double use = Measure([&] {
    for (auto& url : urls) cache->Commit(url);
    for (auto& url : urls) cache->Decommit(url, false);
  });
  // An entry's time is that of one commit and one release together.
  fmt::print("cache of 256, commit and release  {:.2f} us an entry\n", 1e6 * use / 256);

  auto folder = std::filesystem::temp_directory_path() / ("bench_foundation." + std::to_string(getpid()));
  std::string text(4096, 'x');
  double write = Measure([&] {
    for (int i = 0; i < 1000; ++i) IO::Storage::WriteAllBytes(folder / std::to_string(i), text, nullptr, true);
  });
  // Removed after the timing, so that deleting isn't counted as writing.
  std::filesystem::remove_all(folder);
  fmt::print("writing 1,000 files of 4 KB       {:.0f} ms\n", 1e3 * write);
}

static Bench x{"foundation", Print};

}  // namespace
