/*
 * Times the basic tools one after another: notifications, waiting tasks, sorting, the cache, small
 * files, and text as CSV, gzip and numbers with commas. Each function prepares its data outside
 * the timing and scales the seconds from Measure to one item or one frame. Tasks and Sorting
 * measure twice and subtract, to leave out the cost of an empty frame or of the copy. Only Tasks
 * needs a game.
 */
#include <unistd.h>

#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "foundation/collections/fast_array.h"
#include "foundation/collections/pool_dictionary.h"
#include "foundation/csv.h"
#include "foundation/event_bus.h"
#include "foundation/gzip.h"
#include "foundation/record.h"
#include "foundation/storage.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"

namespace {

struct Listener {
  int64_t count = 0;
  void On() { ++count; }
};

void Notifications() {
  using Bus = BroadcastTunnel<std::string, NoArgs>;
  Listener listener;
  // The bus gets a pointer to a local object, so RemoveAll must come before this function returns.
  for (int i = 0; i < 16; ++i) Bus::Add(EventKeys::Diamond, {&listener, &Listener::On});
  double notify = Measure([] {
    for (int i = 0; i < 1000; ++i) Bus::Notify(EventKeys::Diamond);
  });
  Bus::RemoveAll();
  // The closure notifies 1000 times, so 0.0002 s for it means 5 million a second.
  fmt::print("notifications with 16 receivers   {:.1f} million a second\n", 1e-3 / notify);
}

// Never ends: it is resumed, finds nothing to do and waits for the next frame, so only the waiting
// itself costs time.
Task WaitForever() {
  for (;;) co_await nextFrame();
}

void Tasks() {
  Headless game;
  Object::create("Runner")->add<CoroutineTaskManager>();
  double empty = Measure([&] { game.step(); });
  for (int i = 0; i < 10'000; ++i) CoroutineTaskManager::AddTask(WaitForever());
  fmt::print("10,000 waiting tasks              {:.2f} ms a frame\n", 1e3 * (Measure([&] { game.step(); }) - empty));
}

void Sorting() {
  Random random(1);
  FastArray<std::shared_ptr<int>> shuffled(10'000);
  for (int i = 0; i < 10'000; ++i) shuffled.Add(std::make_shared<int>(random.Range(0, INT32_MAX)));
  // Gives -1, 1 or 0, the last two from the comparison turned into a number: 3 and 7 give -1, 7
  // and 3 give 1, equal values 0.
  auto byValue = [](auto& a, auto& b) { return *a < *b ? -1 : *a > *b; };
  // Sort changes its array, so each round needs a fresh shuffled copy. The copy is timed alone
  // here and taken off below.
  double copy = Measure([&] { shuffled.Clone(); });
  double both = Measure([&] { shuffled.Clone().Sort(byValue); });
  fmt::print("sorting 10,000 references         {:.2f} ms\n", 1e3 * (both - copy));
}

void Cache() {
  auto cache = std::make_shared<PoolDictionary<std::string, int>>(256, 0);
  std::vector<std::string> urls;
  for (int i = 0; i < 256; ++i) {
    urls.push_back("https://cdn.example.com/texture/card_" + std::to_string(i) + ".png");
    cache->Add(urls.back(), i, 1, false);
  }
  // Each commit is matched by a release, so a round leaves the entries as it found them and can be
  // repeated.
  double use = Measure([&] {
    for (auto& url : urls) cache->Commit(url);
    for (auto& url : urls) cache->Decommit(url, false);
  });
  fmt::print("cache of 256, commit and release  {:.2f} us an entry\n", 1e6 * use / 256);
}

void Files() {
  // The process id in the name keeps two runs at the same time out of each other's folder.
  auto folder = std::filesystem::temp_directory_path() / ("bench_foundation." + std::to_string(getpid()));
  std::string text(4096, 'x');
  double write = Measure([&] {
    for (int i = 0; i < 1000; ++i) IO::Storage::WriteAllBytes(folder / std::to_string(i), text, nullptr, true);
  });
  std::filesystem::remove_all(folder);
  fmt::print("writing 1,000 files of 4 KB       {:.0f} ms\n", 1e3 * write);
}

struct Song {
  int32_t code = 0;
  std::string name, image;
  std::optional<int32_t> price;
  // The list is built at the first call and shared by all later ones.
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Song>({
        {"code",  &Song::code },
        {"name",  &Song::name },
        {"image", &Song::image},
        {"price", &Song::price}
    });
    return list;
  }
};

void Texts() {
  // The names contain a comma and so are quoted, and two of three rows have an empty price: rows
  // 0, 3 and 6 have one, rows 1, 2, 4 and 5 don't.
  std::string table;
  for (int i = 0; table.size() < 5'000'000; ++i)
    table += fmt::format("{},\"A song, number {}\",music/image_{}.png,{}\n", i, i, i, i % 3 ? "" : "1200");
  using Column = TypeUtility::CsvToJsonParseInfo;
  const std::vector<Column> columns = {
      {"code"},
      {"name", Column::String},
      {"image", Column::String},
      {"price"},
  };
  // Both steps are in the time, from CSV to JSON and from JSON to records.
  double read = Measure([&] { fromText<std::vector<Song>>(*TypeUtility::CsvToJson(table, columns, true, 3, 0)); });
  fmt::print("table of 5 MB into records        {:.0f} ms\n", 1e3 * read);

  // Four copies of the table, each just over 5 MB.
  std::string text;
  while (text.size() < 20'000'000) text += table;
  std::string packed = GZipCompressor::Compress(text), unpacked;
  double unpack = Measure([&] { GZipCompressor::Decompress(packed, unpacked); });
  fmt::print("unpacking 20 MB of text           {:.0f} ms\n", 1e3 * unpack);

  int32_t number = 0;
  double write = Measure([&] {
    // The number grows with each call, so the same text isn't made twice in a row.
    for (int i = 0; i < 1000; ++i) StringExtension::ToCommaSeparatedStringI(number += 12'345, 3);
  });
  // 1000 calls in 0.00005 s are 50 ns each.
  fmt::print("number with commas                {:.0f} ns\n", 1e6 * write);
}

static Bench x{"foundation", [] {
                 Notifications();
                 Tasks();
                 Sorting();
                 Cache();
                 Files();
                 Texts();
               }};

}  // namespace
