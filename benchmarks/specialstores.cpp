// What it costs to sell a thousand artist packs, each with five clips in every situation.
#include "app/popups/view_control.h"
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "content/pending.h"
#include "foundation/record.h"
#include "specialstores/packs/artist_pack_assist.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_pack_view.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "tests/support/demo_tables.h"
#include "tools/tours/gallery_popups.h"
#include "wallet/user_control.h"

namespace {

constexpr int32_t count = 1000;
constexpr size_t clips = 5;

// The first row is copied by value, because Open replaces the table it comes from. The code is set
// before change runs, so change can rely on it; the codes 1 to 1,000 fit into 16 bits.
template <class Row>
void FillWith(const std::function<void(Row&)>& change) {  // copies of the first
  auto first = *Storage<int16_t, Row>::First().Value();
  std::vector<Shared<Row>> rows;
  for (int32_t code = 1; code <= count; code++) {
    rows.push_back(std::make_shared<Row>(first));
    rows.back()->code = int16_t(code);
    change(*rows.back());
  }
  Storage<int16_t, Row>::Open(rows, [](auto& row) { return row.code; });
}

void FillTables() {
  // Going through JSON reaches every list of the pack without naming its fields.
  auto text = Json::parse(toText(*Storage<int16_t, ArtistPackData>::First().Value()));
  // Lists that hold something become five copies of their first entry; empty ones and voicePreview
  // stay as they are.
  for (auto& [name, value] : *text.as<Json::Object>())
    if (auto* urls = value.as<Json::Array>(); urls && !urls->empty() && name != "voicePreview")
      *urls = Json::Array(clips, Json(urls->front()));
  auto pack = fromJson<ArtistPackData>(text);
  // This field holds its list as text, so the loop above doesn't see an array there. It borrows
  // the first clip of voiceReady, which therefore must not be empty.
  pack.voiceMusicSelect = Json(Json::Array(clips, Json(pack.voiceReady.front()))).text();
  FillWith<ArtistPackData>([&](auto& row) {
    // Assigning the pack overwrites the row's code as well, so it is kept and put back; otherwise
    // all the rows would share one.
    auto code = row.code;
    row = pack;
    row.code = code;
  });
  // Row 7 of the store sells pack 7: the three numbers are the same, which ties the two tables
  // together.
  FillWith<ArtistStoreData>([](auto& row) { row.index = row.artistPackID = row.code; });
}

void OpenTables() {
  ArtistPackDataControl::Open();
  ArtistStoreDataControl::Open();
  // Forgets the paths made so far, so that each run has to make them again.
  AssetControl::ClearDownloadPaths();
}

void MeasurePacks() {
  standin::Server server({.content = DemoTables::folder()});
  Headless game;
  PopupGallery::OpenStage();
  DemoTables tables(server);
  UserControl::Open({});
  ArtistPackDataControl::IsOnArtistPack = true;
  StoreMenuControl::Open();
  // Read before the tables are filled, but still right afterwards: every copy keeps the first
  // row's menu, so all thousand packs are sold in this one.
  auto menu = Storage<int16_t, ArtistStoreData>::First().Value()->storeMenuID;

  double before = Megabytes();
  FillTables();
  fmt::print("opening tables of {} packs       {:.1f} ms\n", count, 1e3 * Measure(&OpenTables));
  fmt::print("filling their cells                {:.1f} ms\n",
             1e3 * Measure([&] { ArtistPackAssist::SetParams(menu, {}, {}, {}); }));
  // The paths are asked for right after the tables open, so this figure contains the opening too.
  auto all = Measure([] {
    OpenTables();
    for (auto& [code, pack] : ArtistPackDataControl::Map()) pack->VoiceResourcePathList();
  });
  fmt::print("... and the paths of all clips     {:.0f} ms, {:.0f} MB more than before\n", 1e3 * all,
             Megabytes() - before);
  // The popup gets the menu's code to open on the packs; the 30 frames let its view appear before
  // findAll looks for it.
  auto params = std::make_shared<StorePopup::Params>();
  params->code = StoreMenuCode(menu);
  Frames opening{game}, scrolling{game};
  auto store = ViewControl::OpenPopup("Custom/Popup_Store", params);
  opening.run(30);
  auto view = findAll<ArtistPackView>().front();
  // Sorting comes before the rows are counted, so the loop covers the list as it is shown.
  view->SortHaveItem(ArtistPackView::SORT_EVENT::None);
  int rows = view->GetNumberOfCells(*view->list);
  for (int row = 0; row < rows; row++) {
    // Moves down one row a frame: with a space of 200, row 3 is at 600.
    scrolling.run(1, [&] { view->list->SetScrollPosition(view->space * row); });
  }
  fmt::print("scrolling through {} rows         {:.2f} ms a frame, the longest {:.1f} ms, {:.0f} MB\n", rows,
             scrolling.sum / scrolling.count, scrolling.longest, Megabytes());
  store->Close();
  UserControl::Close();
}

Bench specialStores{"specialstores", &MeasurePacks};

}  // namespace
