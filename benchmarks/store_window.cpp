// What it costs to open the store's window, to go through its menus, and to scroll a long list.
#include "app/popups/view_control.h"
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "benchmarks/store.h"
#include "store/products/currency_store_control.h"
#include "store/screens/store_areas.h"
#include "store/store_popup.h"
#include "tests/support/demo_tables.h"
#include "tools/tours/gallery_popups.h"
#include "wallet/user_control.h"

namespace {

// Replaces the stored products with count copies of the first one, so the storage must already
// hold a row. The codes run from 1 to count and serve as the index too; both are int16_t, so count
// has to stay at or below 32,767.
void FillShelf(int32_t count) {
  auto first = *Storage<int16_t, RhythmPointStoreData>::First().Value();
  std::vector<Shared<RhythmPointStoreData>> rows;
  for (int32_t code = 1; code <= count; code++) {
    rows.push_back(std::make_shared<RhythmPointStoreData>(first));
    rows.back()->code = rows.back()->index = int16_t(code);
    rows.back()->sizeType = 2;
  }
  Storage<int16_t, RhythmPointStoreData>::Open(rows, [](auto& row) { return row.code; });
  // Opened again after the storage, because the rows beneath it have been replaced.
  RhythmPointStoreControl::Open();
}

}  // namespace

void MeasureStoreWindow() {
  standin::Server server({.content = DemoTables::folder()});
  Headless game;
  PopupGallery::OpenStage();
  DemoTables tables(server);
  UserControl::Open({});
  StoreMenuControl::Open();

  auto params = std::make_shared<StorePopup::Params>();
  Ref<StorePopup> store;
  // Puts the new popup into store, so the one before has to be closed first, and hands back the
  // times of the ten frames.
  auto open = [&] {
    Frames opening{game};
    opening.run(10, [&] { store = ViewControl::OpenPopup("Custom/Popup_Store", params).as<StorePopup>(); });
    return opening;
  };
  open();  // brings its pictures
  store->Close();
  game.run(1);
  auto opening = open();
  fmt::print("opening the window                 {:.1f} ms, the longest frame {:.1f} ms\n", opening.sum,
             opening.longest);

  // One frame is counted for each menu, so sum divided by count is the cost of one change.
  Frames turning{game};
  double before = Megabytes();
  for (int round = 0; round < 100; round++)
    for (auto& menu : StoreMenuControl::DisplayListAll()) {
      turning.run(1, [&] { store->SetState(menu); });
    }
  fmt::print("going through all menus 100 times  {:.1f} ms a menu, {:.0f} MB before, {:.0f} after\n",
             turning.sum / turning.count, before, Megabytes());

  store->Close();
  game.run(1);
  before = Megabytes();
  for (int visit = 0; visit < 120; visit++) {
    open();
    // Only the memory is read from this loop; the times in turning were printed above.
    for (auto& menu : StoreMenuControl::DisplayListAll()) turning.run(5, [&] { store->SetState(menu); });
    store->Close();
    game.run(1);  // until nothing of it is kept
  }
  fmt::print("an evening of 120 visits           {:.0f} MB before, {:.0f} after\n", before, Megabytes());

  open();
  // The rows are in place before the menu is chosen, so the area is set with all 500 there.
  FillShelf(500);
  store->SetState(StorePopup::TYPE::RhythmPoint);
  game.run(1);
  Frames scrolling{game};
  auto strip = store->menus[size_t(StorePopup::POPUP_TYPE::CommonScroll)].as<StoreProductsArea>()->strip;
  int columns = strip->GetNumberOfCells(*strip->list);
  // Each frame jumps one column further, so the printed number of frames is that of the columns
  // and not of the products.
  for (int column = 0; column < columns; column++) {
    scrolling.run(1, [&] { strip->JumpToDataIndex(column, false); });
  }
  fmt::print("scrolling 500 products             {:.1f} ms in each of {} frames, the longest {:.1f} ms\n",
             scrolling.sum / scrolling.count, columns, scrolling.longest);
  store->Close();
  UserControl::Close();
}
