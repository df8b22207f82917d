#pragma once
#include "music/screens/select_music_items.h"
#include "ui/list/recycling_list.h"

// A place in the list of songs, which can show each of the three kinds.
class SelectMusicSlotCellView : public ListCell {
 public:
  enum class TYPE : int32_t { Header, Music, MusicStar };
  struct Param {
    TYPE type{};
    SelectMusicFoldingView::Param headerParams;
    SelectMusicItemView::Params itemParams;
    SelectMusicStarItemView::Params itemStarParams;
  };
  // Fills the record of an entry. False: the cell stays as it is.
  using OnEventListener = std::function<bool(int32_t dataIndex, Param&)>;

  Ref<SelectMusicFoldingView> folding;
  Ref<SelectMusicItemView> item;
  Ref<SelectMusicStarItemView> itemStar;
  Ref<Animation> appear;  // how it comes in after a new order

  void SetSlot(OnEventListener, std::function<void(int32_t dataIndex)> touched,
               std::function<void(int32_t dataIndex)> changesMusic);
  void RefreshCellView() override;

  void OnTouch(), OnChangeMusic();
  FIELDS(SelectMusicSlotCellView, ListCell, folding, item, itemStar, appear, OnTouch, OnChangeMusic)

 private:
  Param param_;  // filled anew for each entry, so that scrolling makes no new ones
  OnEventListener listener_;
  std::function<void(int32_t)> touched_, changesMusic_;
};

// The list of songs. It knows nothing of them: a cell asks for what it shows.
class SelectMusicSlotView : public View, public ListSource {
 public:
  enum class EVENT : int32_t { Slot, StarLeague, ChangeMusic };  // with the index that was touched

  Ref<RecyclingList> scroller;
  Ref<SelectMusicSlotCellView> cellViewPrefab;
  float space = 0;                            // for a cell
  float speed = 0, minRate = 0, maxTime = 0;  // a list that was thrown flies freely, and slows down with time

  void SetSlot(int32_t maxCount, SelectMusicSlotCellView::OnEventListener, EVENT eventClick);
  void Refresh() override;                                // of what is visible
  void JumpToDataIndex(int32_t dataIndex, bool isTween);  // the last two entries lie at the end
  double ScrollPosition() const { return scroller->ScrollPosition(); }
  void InitScroll();  // a thrown list stops soon

  Task PlayAppearance();  // the visible cells come in one after another
  void EndAppearance();

  int GetNumberOfCells(RecyclingList&) override { return maxCount_; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  void eachFrame() override;
  FIELDS(SelectMusicSlotView, View, scroller, cellViewPrefab, space, speed, minRate, maxTime)

 private:
  int32_t maxCount_ = 0;
  SelectMusicSlotCellView::OnEventListener listener_;
  EVENT eventClick_{};
  std::optional<double> thrown_;  // seconds since a drag began

  std::vector<Ref<SelectMusicSlotCellView>> VisibleCells() const;
};
