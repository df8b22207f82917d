/*
 * Measures three parts of the interface without a window: a list that recycles its cells, a culler
 * over moving rows, and boxes that show numbers as digit pictures. Each function builds its own
 * scene, then times a change followed by one game step, so the printed figure is the cost of both
 * together. For the list, Rows supplies the count, the heights and the cells, and the reload is
 * timed apart from the scrolling.
 */
#include "benchmarks/element.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "ui/list/rect_culling.h"
#include "ui/list/recycling_list.h"
#include "ui/widgets/number_box.h"

namespace {

class Rows : public ManagedComponent, public ListSource {
 public:
  int count = 0;
  Ref<ListCell> row;
  int GetNumberOfCells(RecyclingList&) override { return count; }
  // Heights repeat as 60, 70, 80, 90 and 100, so the list can't count on equal rows; 1,000 rows
  // add up to 80,000.
  double GetCellViewSize(RecyclingList&, int dataIndex) override { return 60 + dataIndex % 5 * 10; }
  Ref<ListCell> GetCellView(RecyclingList& list, int dataIndex, int) override {
    auto cell = list.TakeCell(row);
    cell->object()->getInChildren<Label>()->text = fmt::format("row {}", dataIndex);
    return cell;
  }
  FIELDS(Rows, ManagedComponent)
};
COMPONENT(Rows)

void Lists() {
  for (int count : {100, 1000, 10'000}) {
    Headless game;
    auto rows = MakeElement({}, {}, {600, 600})->add<Rows>();
    rows->count = count;
    rows->row = MakeElement({}, {}, {580, 60})->add<ListCell>();
    rows->row->object()->add<Image>();
    MakeElement(rows->row->object(), {}, {500, 50})->add<Label>();
    // This row is only the pattern for the cells, so it is switched off itself.
    rows->row->object()->setActive(false);
    auto list = rows->object()->add<RecyclingList>();
    // A plain pointer to a component on the list's own object; it has to be set before Reload asks
    // it for rows.
    list->source = rows.get();
    double reload = Measure([&] { list->Reload(); });

    // A slot can be used again, so the generation is kept with it: the size of the set is the
    // number of different cells seen over all frames.
    std::set<std::pair<uint32_t, uint32_t>> cells;
    double speed = 3000;  // a quick finger's
    double frame = Measure([&] {
      // The direction turns at both ends, and the speed is set anew in each frame, so the list
      // keeps moving however long the measurement lasts.
      if (list->ScrollPosition() <= 0) speed = 3000;
      if (list->ScrollPosition() >= list->ContentSize() - list->VisibleSize()) speed = -3000;
      list->GetScrollView()->velocity = {0, speed};
      game.step();
      for (auto& cell : list->object()->allInChildren<ListCell>(true)) cells.emplace(cell->slot(), cell->generation());
    });
    fmt::print("list of {:>6} rows          {:.2f} ms to reload, {:.3f} ms a scrolled frame, {} cells made\n", count,
               1e3 * reload, 1e3 * frame, cells.size());
  }
}

void Culling() {
  Headless game;
  auto content = MakeElement({}, {}, {1000, 18'000});
  auto culler = content->add<RectCulling>();
  culler->cullRectTrans = MakeElement({}, {}, {1136, 640});
  for (int i = 0; i < 300; ++i) {
    // 300 rows at 60 apart fill the 18,000 of the content, from -9000 to 8940.
    auto row = MakeElement(content, {0, i * 60 - 9000.0}, {900, 55});
    row->add<Image>();
    culler->Add(row);
  }
  double place = 0;
  double frame = Measure([&] {
    // Swings the content 8000 to either side, at most about 80 a frame, so rows keep entering and
    // leaving the view.
    content->setAnchoredPosition({0, std::sin(place += 0.01) * 8000});
    game.step();
  });
  fmt::print("300 culled elements, moving    {:.2f} ms a frame\n", 1e3 * frame);
}

void Numbers() {
  Headless game;
  auto sprites = Object::create("Digits")->add<SpritesComponent>();
  for (int i = 0; i < 10; ++i) sprites->sprites.push_back(SpriteCache::FromText(fmt::format("dev/digits/{}", i)));
  std::vector<Ref<NumberBox>> boxes;
  for (int i = 0; i < 50; ++i) {
    // Five columns and ten lines around the middle: x from -400 to 400, y from -270 to 270.
    auto box = MakeElement({}, {i % 5 * 200 - 400.0, i / 5 * 60 - 270.0}, {190, 40})->add<NumberBox>();
    box->sprites = sprites;
    box->alignBase = MakeElement(box->object(), {}, {0, 40});
    for (int slot = 0; slot < 6; ++slot) {
      // Slot 0 is the rightmost digit; each further one lies 28 to the left, down to -140.
      auto digit = MakeElement(box->alignBase, {-28.0 * slot, 0}, {28, 40});
      digit->add<Image>();
      box->elems.push_back(UICache(digit));
    }
    boxes.push_back(box);
  }
  uint32_t value = 0;
  double frame = Measure([&] {
    ++value;
    // Steps of 37 move the last digit by 7, so the picture changes in each frame: 37, 74, 111.
    for (auto& box : boxes) box->SetValue(value * 37);
    game.step();
  });
  fmt::print("50 number boxes that change    {:.2f} ms a frame\n", 1e3 * frame);
}

Bench bench{"ui", [] {
              Lists();
              Culling();
              Numbers();
            }};

}  // namespace
