#pragma once
#include "ui/list/recycling_list.h"
#include "ui/sprites.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// Pages side by side that turn by themselves, with a dot for each. Whoever derives from it fills the pages:
// GetCellView gives the cell of one.
class Carousel : public View, public ListSource {
 public:
  void SetPages(size_t count, double refreshTime);  // from the first on; refreshTime: seconds that a page stands
  void JumpToDataIndex(int index, bool isAnimated = true);  // wraps at both ends
  void TurnBy(int pages);                                   // by an arrow: the new page stands its whole time
  std::function<void(int pageIndex)> PageJumpComplete;      // the player has turned to another page
  bool tellsEveryTurn = false;                              // also those by arrows and by itself

  virtual bool IsHeld() const { return false; }  // nothing turns now

  int GetNumberOfCells(RecyclingList&) override { return int(count_); }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  void whenCreated() override;
  void eachFrame() override;

  Ref<RecyclingList> scroller;
  float space = 0;  // width of a page
  UICache pageIndicator;
  Ref<SpritesComponent> dotSprites;  // off, on
  Ref<Image> dotTemplate;
  Color dotOffColor{1, 1, 1, 1}, dotOnColor{1, 1, 1, 1};
  FIELDS(Carousel, View, scroller, space, pageIndicator, dotSprites, dotTemplate, dotOffColor, dotOnColor)

 private:
  size_t count_ = 0;
  std::vector<Ref<Image>> dots_;
  int pageIndex_ = 0;
  double refreshTime_ = 0, newTime_ = 0;  // newTime_: when the next page comes

  void OnSnapped(RecyclingList&, int cellIndex, int dataIndex);
  void SetupDots();
  void PaintDots();
};
