#pragma once
#include "content/types.h"
#include "ui/list/recycling_list.h"
#include "ui/sprites.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// One page of the carousel: a picture that can be tapped.
class LobbyNewsCellView : public ListCell {
 public:
  using Tapped = std::function<void(Ref<Object> cell)>;
  void SetItem(const Shared<DownloadPath>&, Tapped);

  void OnPage();
  Ref<RawImage> image;
  FIELDS(LobbyNewsCellView, ListCell, image, OnPage)

 private:
  Tapped tapped_;
};

// The page that leads to the board of banners.
class LobbyNewsEventCellView : public LobbyNewsCellView {
 public:
  struct Param {
    int32_t newsIndex = -1;  // its place among the pages; -1: there is none
    Shared<DownloadPath> productPath = nullptr;
    Tapped callback = {};
    void Dispose() { *this = {}; }
  };
  using LobbyNewsCellView::SetItem;
  void SetItem(const Param&);
  FIELDS(LobbyNewsEventCellView, LobbyNewsCellView)
};

// The pictures of the news, which turn by themselves. A tap raises EVENT::Item with the cell, named after its page.
class LobbyNewsView : public View, public ListSource {
 public:
  enum class EVENT : int32_t { Item };

  LobbyNewsEventCellView::Param bannerParam;                                   // filled before SetNews
  void SetNews(const std::vector<Shared<DownloadPath>>&, double refreshTime);  // seconds that a page stands
  void JumpToDataIndex(int index);                                             // wraps at both ends
  std::function<void(int pageIndex)> PageJumpComplete;                         // the player has turned to another page

  int GetNumberOfCells(RecyclingList&) override { return int(dataList_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  void eachFrame() override;

  Ref<RecyclingList> scroller;
  Ref<LobbyNewsCellView> cellViewTemplate;
  Ref<LobbyNewsEventCellView> eventCellViewTemplate;
  float space = 0;  // width of a page
  UICache pageIndicator;
  Ref<SpritesComponent> dotSprites;  // off, on
  Ref<Image> dotTemplate;
  Color dotOffColor{1, 1, 1, 1}, dotOnColor{1, 1, 1, 1};
  FIELDS(LobbyNewsView, View, scroller, cellViewTemplate, eventCellViewTemplate, space, pageIndicator, dotSprites,
         dotTemplate, dotOffColor, dotOnColor)

 private:
  std::vector<Shared<DownloadPath>> dataList_;
  std::vector<Ref<Image>> dots_;
  int pageIndex_ = 0;
  double refreshTime_ = 0, newTime_ = 0;  // newTime_: when the next page comes

  void OnSnapped(RecyclingList&, int cellIndex, int dataIndex);
  void SetupDots(size_t count);
  void PaintDots();
};
