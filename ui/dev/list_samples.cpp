/*
 * Samples for lists, pickers and scroll views. The two list samples are the source of their own
 * list: they register themselves, call Reload, and from then on answer its questions about the
 * number, size and content of cells. Both fill their cells through one numbered cell type. The
 * picker and the scroll sample instead hand over callbacks and write what they hear to a label.
 */
#include "ui/list/picker_view.h"
#include "ui/list/recycling_list.h"
#include "ui/list/scroll_rect.h"

namespace {

class NumberedCell : public ListCell {
 public:
  Ref<Label> title;
  std::string format = "{}";

  // Data counts from 0 and titles from 1, so index 9 shows as 10. The format is a field and not
  // known to the compiler, hence fmt::runtime; a malformed one throws here.
  void RefreshCellView() override { title->text = fmt::format(fmt::runtime(format), dataIndex + 1); }
  FIELDS(NumberedCell, ListCell, title, format)
};
COMPONENT(NumberedCell)

// A long list. Every tenth of its rows is a heading.
class RowsSample : public ManagedComponent, public ListSource {
 public:
  Ref<RecyclingList> rows;
  Ref<NumberedCell> row, heading;
  int count = 1000;

  void whenCreated() override {
    Super::whenCreated();
    // The source has to be set before Reload, which needs it to learn about the cells.
    rows->source = this;
    rows->Reload();
  }
  int GetNumberOfCells(RecyclingList&) override { return count; }
  double GetCellViewSize(RecyclingList&, int dataIndex) override {
    // Measured on the template, because the list may ask for the size of a row that has no cell.
    return TemplateOf(dataIndex)->object()->rect().height;
  }
  Ref<ListCell> GetCellView(RecyclingList& list, int dataIndex, int) override {
    auto cell = list.TakeCell(TemplateOf(dataIndex));
    // Filled on every request, so a cell that showed another row before doesn't keep its old
    // title.
    cell->RefreshCellView();
    return cell;
  }
  void OnJump(int dataIndex) { rows->JumpTo(dataIndex, rows->pageSettings, rows->pageSettings.time); }
  FIELDS(RowsSample, ManagedComponent, rows, row, heading, count, OnJump)

 private:
  // Indices 0, 10, 20 are headings, which read 1, 11, 21. Size and cell both ask here, so they
  // can't disagree about a row.
  Ref<NumberedCell> TemplateOf(int dataIndex) const { return dataIndex % 10 == 0 ? heading : row; }
};
COMPONENT(RowsSample)

// Pages that follow one another without end.
class BannerSample : public ManagedComponent, public ListSource {
 public:
  Ref<RecyclingList> pages;
  Ref<NumberedCell> page;
  Ref<Label> told;

  void whenCreated() override {
    Super::whenCreated();
    pages->source = this;
    // Keeps the label and shown_ in step when a page comes to rest after a drag, so the next
    // OnTurn starts from the page in view.
    pages->snapped = [this](RecyclingList&, int, int dataIndex) { Tell(dataIndex); };
    pages->Reload();
  }
  int GetNumberOfCells(RecyclingList&) override { return 5; }
  // Each page fills the visible part of the list.
  double GetCellViewSize(RecyclingList& list, int) override { return list.VisibleSize(); }
  Ref<ListCell> GetCellView(RecyclingList& list, int dataIndex, int) override {
    // One colour for each of the five pages. The 5 is repeated in GetNumberOfCells, OnTurn and
    // Tell, and all must change together.
    static const Color colors[] = {
        {0.24f, 0.48f, 1    },
        {1,     0.36f, 0.54f},
        {0.2f,  0.7f,  0.5f },
        {0.9f,  0.6f,  0.1f },
        {0.5f,  0.4f,  0.9f }
    };
    auto cell = list.TakeCell(page);
    cell->object()->get<Image>()->color = colors[dataIndex];
    cell->RefreshCellView();
    return cell;
  }
  void OnTurn(int way) {
    // The added 5 keeps the result from going negative: from page 0 with way -1 it is 4 % 5 = 4,
    // the last page.
    shown_ = (shown_ + way + 5) % 5;
    // The direction is given along with the target, since from index 4 to 0 the short way is
    // onward and not back over the pages between.
    pages->JumpTo(
        shown_, pages->pageSettings, pages->pageSettings.time, [this] { Tell(shown_); },
        way > 0 ? RecyclingList::Next : RecyclingList::Previous);
  }
  FIELDS(BannerSample, ManagedComponent, pages, page, told, OnTurn)

 private:
  int shown_ = 0;
  void Tell(int dataIndex) {
    shown_ = dataIndex;
    told->text = fmt::format("page {} of 5", dataIndex + 1);
  }
};
COMPONENT(BannerSample)

class PickerSample : public ManagedComponent {
 public:
  Ref<PickerView> picker;
  Ref<Label> told;

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    std::vector<std::string> years;
    // 25 years, 1990 to 2014.
    for (int year = 1990; year < 2015; ++year) years.push_back(fmt::format("{}", year));
    // Hands over the years and the first choice, but no callback yet; Open adds that.
    picker->Refresh(years, {}, "2000", "choose");
    Open();
  }
  void OnChoose() {
    // The picker is closed and set up again at once, so the sample can be used any number of
    // times.
    picker->OnClose(1);
    Open();
  }
  FIELDS(PickerSample, ManagedComponent, picker, told, OnChoose)

 private:
  void Open() {
    // Passes only the callback and the button's text; the years were given in the first frame.
    picker->Refresh({}, [this](const std::string& year) { told->text = "born in " + year; }, {}, "choose");
  }
};
COMPONENT(PickerSample)

// Content that stops short of its end, and what a scroll view tells its owners.
class ScrollSample : public ManagedComponent, public ScrollerDragDelegate {
 public:
  Ref<ScrollRectExt> scroll;
  Ref<Label> told;

  void whenCreated() override {
    Super::whenCreated();
    // The scroll view's object must carry a ScrollRectListener, too, which reports the drags to
    // this sample.
    scroll->object()->get<ScrollRectListener>()->scrollDelegate = this;
    // The place is a fraction: 0.42 is written as "at rest, 42 %".
    scroll->OnEndVelocityHandler = [this](float place) { told->text = fmt::format("at rest, {:.0f} %", place * 100); };
  }
  void OnBeginDrag(const PointerEvent&) override { told->text = "dragged"; }
  FIELDS(ScrollSample, ManagedComponent, scroll, told)
};
COMPONENT(ScrollSample)

}  // namespace
