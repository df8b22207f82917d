/*
 * Times the master tables on their way from packed files to lookups. Files packs the rows of a
 * demo world into one file for each table, and the same list then goes to EachTable, which parses
 * the files one by one, and to TogetherOnTwoWorkers, which shares them between two threads while a
 * game steps. Reading searches and walks the static card storage. Closing comes last, because it
 * disposes of everything tagged Asset.
 */
#include <sys/resource.h>

#include "benchmarks/measure.h"
#include "data/dispose_map.h"
#include "data/master_table.h"
#include "data/records/cards.h"
#include "engine/drive.h"
#include "foundation/gzip.h"
#include "net/cipher_simple.h"
#include "tools/demo/write.h"

namespace {

struct TableFile {
  const RecordTable* table;
  std::string bytes;
  size_t rows = 0;
};

std::vector<TableFile> Files() {
  auto world = demo::makeWorld({.scale = 20}, demo::readTexts(Resources::folder / "texts"));
  std::vector<TableFile> files;
  for (auto& table : RecordTables()) {
    auto& rows = world.rows(table.name);
    files.push_back({&table, demo::masterTableFile(table, rows), rows.size()});
  }
  // The largest file comes first, so that a long table isn't left to one worker at the end. If
  // time follows size, two workers finish sizes 9, 5, 4 at 9, but 4, 5, 9 only at 13.
  std::ranges::sort(files, std::greater(), [](auto& file) { return file.bytes.size(); });
  return files;
}

void EachTable(const std::vector<TableFile>& files) {
  for (auto& [table, bytes, rows] : files) {
    std::string json;
    GZipCompressor::Decompress(bytes, json);
    // The size is that of the unpacked and decrypted text, found outside the timing: 3 MB parsed
    // in 0.02 s shows as 150 MB/s.
    auto megabytes = double(CipherSimple::decrypt(json)->size()) / 1e6;
    double seconds = Measure([&] { ParseMasterTable(*table, bytes); });
    fmt::print("{:<26} {:6} rows  {:6.2f} MB  {:4.0f} MB/s\n", table->name, rows, megabytes, megabytes / seconds);
  }
}

// As at the title, with the game drawing on.
void TogetherOnTwoWorkers(const std::vector<TableFile>& files) {
  using Clock = std::chrono::steady_clock;
  auto since = [](Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
  };
  Headless game;
  std::atomic<size_t> next = 0, done = 0;
  auto work = [&] {
    // Taking an index is one atomic step, so no file is parsed twice. Done rises only after a
    // parse has ended. With 3 files, next ends at 5, since each worker also draws one index past
    // the end.
    for (size_t i; (i = next++) < files.size(); ++done) ParseMasterTable(*files[i].table, files[i].bytes);
  };
  auto start = Clock::now();
  double longest = 0;
  {
    std::jthread workers[] = {std::jthread(work), std::jthread(work)};
    while (done < files.size()) {
      auto frame = Clock::now();
      game.step();
      longest = std::max(longest, since(frame));
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  }
  fmt::print("all on two workers         {:.0f} ms, longest frame meanwhile {:.1f} ms\n", since(start), longest);
}

void Reading() {
  using Cards = Storage<int32_t, CardData>;
  std::vector<int32_t> codes;
  for (auto code : Cards::Keys()) codes.push_back(code);
  double find = Measure([&] {
    for (auto code : codes) Cards::Find(code);
  });
  int64_t sum = 0;
  double walk = Measure([&] {
    for (auto node = Cards::First(); node; node = node.Next()) sum += node.Key();
  });
  fmt::print("{} cards               {:.0f} ns to find one, {:.0f} ns a step of a walk\n", codes.size(),
             1e9 * find / double(codes.size()), 1e9 * walk / double(codes.size()));
}

void Closing() {
  auto start = std::chrono::steady_clock::now();
  DisposeMap::DisposeAllByTag("Asset");
  std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  // Linux gives ru_maxrss in kilobytes. It is the peak of the whole process, so the earlier
  // measurements are in it too.
  fmt::print("closing all                {:.1f} ms\npeak memory                {} MB\n", passed.count(),
             usage.ru_maxrss / 1024);
}

Bench data{"data", [] {
             auto files = Files();
             EachTable(files);
             TogetherOnTwoWorkers(files);
             Reading();
             Closing();
           }};

}  // namespace
