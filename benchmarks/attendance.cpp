// The calendar, a sheet of thirty days, and a ticket for which thousands of cards are looked through.
#include "benchmarks/measure.h"
#include "events/hub/rules/ticket_cards.h"
#include "net/key_vault.h"
#include "tools/tours/gallery_popups.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// Opens each chosen popup a hundred times. Components and memory are noted after the first opening
// and after the last, so what an opening leaves behind shows as growth.
void OpenAll(Headless& game) {
  for (auto& entry : PopupGallery::All()) {
    constexpr std::string_view measured[] = {"calendar", "sheet", "no card to choose"};
    // The gallery has its own order and may hold other entries; only these names are measured.
    if (std::ranges::count(measured, entry.name) == 0) continue;
    auto start = std::chrono::steady_clock::now();
    entry.open({});
    game.step();
    // Opening and the first frame together, before the half second that lets the popup settle.
    std::chrono::duration<double, std::milli> first = std::chrono::steady_clock::now() - start;
    game.run(0.5);
    Popup::CloseAll(true);
    game.run(0.5);
    auto components = findAll<Component>().size();
    double memory = Megabytes();
    // Starts at 1, because the opening above was the first of the hundred.
    for (int i = 1; i < 100; i++) {
      entry.open({});
      game.run(0.1);
      Popup::CloseAll(true);
      game.run(0.1);
    }
    game.run(0.5);
    fmt::print("{:<20}{:5.1f} ms; components after 1 and 100 openings: {}, {}; {:.1f} and {:.1f} MB\n", entry.name,
               first.count(), components, findAll<Component>().size(), memory, Megabytes());
  }
}

void Ticket5000() {
  CardControl::DataList cards;
  GroupViewCode listed;
  for (int32_t i = 0; i < 5'000; i++) {
    auto row = std::make_shared<CardData>();
    row->code32 = i;
    // A hundred cards for each of the 50 themes.
    row->theme = i % 50;
    row->material = KeyVault::GameControlDataInfo().materialCardGroup;  // no group is looked up
    // Every seventh card from 0 on is a PRISM, 715 of them.
    row->type = i % 7 ? CardDataType::NORMAL : CardDataType::PRISM;
    cards.push_back(std::make_shared<CardControl::Data>(row));
    // Lists the themes 0 to 49, which are all that the cards have.
    if (i < 50) listed.ThemeCode.push_back(i);
  }
  double passed = Measure([&] {
    // A fresh copy for each run, since erasing shortens the list. Copying the pointers is part of
    // the time.
    auto allowed = cards;
    std::erase_if(allowed, [&](auto& card) { return !IsAllowed(ColumnType::Theme, listed, *card); });
    ByTheme(allowed);
  });
  fmt::print("a ticket over 5,000 cards of 50 themes {:.2f} ms\n", passed * 1e3);
}

Bench bench{"attendance", [] {
              Headless game;
              PopupGallery::OpenStage();
              OpenAll(game);
              Ticket5000();
            }};

}  // namespace
