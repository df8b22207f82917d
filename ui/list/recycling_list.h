#pragma once
#include "ui/list/cell_row.h"
#include "ui/managed_component.h"

class RecyclingList;

// Base of what shows one entry of a RecyclingList.
class ListCell : public ManagedComponent {
 public:
  int cellIndex = -1;  // its place in the row; differs from dataIndex where a list loops
  int dataIndex = -1;  // the entry that it shows
  Ref<ListCell> cellTemplate;

  virtual void RefreshCellView() {}  // its entry has changed
  FIELDS(ListCell, ManagedComponent)
};

// Who knows the entries of a list and fills its cells.
struct ListSource {
  virtual ~ListSource() = default;
  virtual int GetNumberOfCells(RecyclingList&) = 0;
  virtual double GetCellViewSize(RecyclingList&, int dataIndex) = 0;  // along the list
  // Fills one from TakeCell. None: its space stays empty.
  virtual Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) = 0;
};

// A scroll view over any number of entries that has cells only for those in view: what leaves it on one side is filled
// anew and comes back on the other. It scrolls across when the scroll view beside it does, else upright.
//
//   songs  use=list size=400,500  RecyclingList spacing=8
//
// Below it stands "Container". Its first and last child are spacers, and those between them the visible cells in their
// order, each named with its dataIndex.
//
// The source, a cell or `done` may call the list at any time: what they ask for follows when the list has finished what
// it was doing.
class RecyclingList : public ManagedComponent {
 public:
  struct Padding {
    double left = 0, right = 0, top = 0, bottom = 0;
    GROUP_FIELDS(Padding, left, right, top, bottom)
  };
  // Where a cell comes to lie, and how it gets there.
  struct Settings {
    double offset = 0;          // this place in the view, from its start 0 to its end 1,
    double point = 0;           // meets this one in the cell
    bool countSpacing = false;  // half of the space to either neighbour belongs to the cell
    Ease ease = Ease::Out;
    double time = 0.3;
    GROUP_FIELDS(Settings, offset, point, countSpacing, ease, time)
  };
  enum Direction { Nearest, Next, Previous };

  Ref<ListSource> source;  // its entries are asked for by Reload
  Padding padding;         // these two count from the next Reload on
  double spacing = 0;
  bool loop = false;      // the entries repeat without end in both directions
  bool snapping = false;  // after a drag the list comes to rest on a cell, by snapSettings, and tells `snapped`
  Delegate<void(RecyclingList&, int cellIndex, int dataIndex)> snapped;
  Settings snapSettings, pageSettings;  // the latter for callers of JumpTo

  void Reload(double position = 0);  // asks for everything again, and shows the start 0, the end 1 or what lies between
  void RefreshVisible();             // tells the visible cells that their entries have changed
  void DiscardCells();               // the list stays empty until Reload makes new ones
  template <std::derived_from<ListCell> Cell>
  Ref<Cell> TakeCell(Ref<Cell> cellTemplate) {  // in GetCellView: a used one or a new copy, named and numbered
    return Take(cellTemplate).template as<Cell>();
  }

  double ScrollPosition() const;  // units from the start
  void SetScrollPosition(double);
  // `done` is called once: on arrival, or when a finger or another call moves the list before that. The direction
  // matters only where the list loops.
  void JumpTo(int dataIndex, const Settings&, double time, Action done = {}, Direction = Nearest);

  int Count() const { return row_.Count(); }  // of entries
  int FirstVisible() const;                   // dataIndex; -1 when there is none
  int LastVisible() const;
  double VisibleSize() const;  // along the list
  double ContentSize() const { return row_.Length(); }
  bool IsPressed() const;  // a finger lies on it, or drags it
  Ref<ScrollView> GetScrollView();

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  void eachFrameLate() override;
  bool pointer(const PointerEvent&) override;
  FIELDS(RecyclingList, ManagedComponent, padding, spacing, loop, snapping, snapSettings, pageSettings)

 private:
  struct Glide {
    double from, to, time;
    Ease ease;
    Action done;
    int snapsTo = -1;  // a dataIndex
    double passed = 0;
  };

  Ref<ScrollView> scroll_;
  Ref<Object> container_;
  Ref<Object> spareCells_;  // inactive, so that its children are
  bool isAcross_ = false;
  CellRow row_;
  double origin_ = 0;                 // of the row, in the container: one that repeats needs room before it
  std::vector<Ref<ListCell>> cells_;  // the visible ones; empty where the source gave none
  int first_ = 0;                     // cellIndex of cells_[0]
  std::vector<Ref<ListCell>> spares_, taken_;
  int asked_ = 0;  // cellIndex that the source is giving a cell for
  double shownSize_ = 0;
  std::optional<Glide> glide_;
  bool isReleased_ = false;  // by a finger, and not yet at rest
  bool isBusy_ = false;
  std::vector<std::function<void()>> later_;

  void Prepare();
  void Do(std::function<void()> work);
  void Follow(Vec2);

  Vec2 ContainerAt(double position) const;
  void ScrollTo(double position);
  double Within(double position) const;
  double PlaceOf(int dataIndex, const Settings&, double from, Direction) const;
  void Begin(Glide);
  void GoOn(double seconds);
  void CutShort();
  void Snap();

  void Measure();
  void FillView();
  void TurnBack();
  Ref<ListCell> Ask(int cellIndex);
  Ref<ListCell> Take(Ref<ListCell> cellTemplate);
  void Place(ListCell&, int cellIndex) const;
  void PutAway(Ref<ListCell>);
  void DropSpares();
};
