// What popups with many texts cost.
#include "app/popups/popup.h"
#include "app/texts/allowed_letters.h"
#include "app/viewdata/make_params.h"
#include "benchmarks/measure.h"
#include "data/open_storage.h"
#include "data/records/text.h"
#include "engine/drive.h"
#include "tools/tours/gallery_popups.h"

namespace {

void Gallery() {
  Headless game;
  PopupGallery::OpenStage();
  auto entries = PopupGallery::All();
  // Each popup gets 0.05 seconds and is closed before the next one opens, so they don't pile up.
  auto openAll = [&] {
    for (auto& entry : entries) {
      entry.open({});
      game.run(0.05);
      Popup::CloseAll(true);
      game.step();
    }
  };
  openAll();  // reads the files
  // Taken after the first pass, so that what the files need doesn't look like growth; a higher
  // figure at the end is memory kept over the 100 rounds.
  double before = Megabytes();
  constexpr int rounds = 100;
  auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < rounds; ++i) openAll();
  std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
  // The time is that of one popup: 100 rounds of 50 popups in 20,000 ms would print 4 ms.
  fmt::print("{} popups, {} times each     {:.2f} ms with its frames; {:.1f} MB before, {:.1f} MB after\n",
             entries.size(), rounds, passed.count() / rounds / double(entries.size()), before, Megabytes());
}

void TypedTexts() {
  // The bounds are hexadecimal code points: 20 to 7E is printable ASCII, AC00 to D7A3 the Korean
  // syllables. The text below has letters from both.
  std::string words, ranges = R"([{"code":1,"min":"20","max":"7E"},{"code":2,"min":"AC00","max":"D7A3"}])";
  // The x at the end keeps the words apart: without it word4 would also be found inside word42.
  for (int i = 1; i <= 5'000; ++i)
    words += fmt::format("{}{{\"code\":{},\"keyword\":\"word{}x\"}}", i > 1 ? "," : "", i, i);
  OpenStorage<int16_t, WordFilterData>("[" + words + "]", [](auto& row) { return row.code; });
  OpenStorage<int16_t, InputCharRangeData>(ranges, [](auto& row) { return row.code; });
  // The controls open only after their tables are in the storage.
  InputControl::Open();
  WordFilterControl::Open();
  std::string text = "안녕 word42x and word4999x";
  fmt::print("filter 30 characters           {:.2f} us\n", 1e6 * Measure([&] { InputControl::Filtering(text); }));
  fmt::print("mask them, 5,000 words         {:.0f} us\n", 1e6 * Measure([&] { WordFilterControl::Masking(text); }));
  InputControl::Close();
  WordFilterControl::Close();
}

void Rankings() {
  Ranking player;
  RankingItemParams shown;
  // One run is the whole 100,000 rows, and every row is written into the same params, so making
  // new ones isn't part of the cost.
  double all = Measure([&] {
    for (int i = 0; i < 100'000; ++i) ViewControl::GetRankingItemViewData(&player, {}, shown);
  });
  fmt::print("100,000 rows of a ranking      {:.0f} ms\n", 1e3 * all);
}

Bench bench{"popups", [] {
              Gallery();
              // Gallery's own game is gone by now; the two parts below need one too.
              Headless game;
              TypedTexts();
              Rankings();
            }};

}  // namespace
