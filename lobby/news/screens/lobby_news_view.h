#pragma once
#include "content/types.h"
#include "ui/list/carousel.h"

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
class LobbyNewsView : public Carousel {
 public:
  enum class EVENT : int32_t { Item };

  LobbyNewsEventCellView::Param bannerParam;                                   // filled before SetNews
  void SetNews(const std::vector<Shared<DownloadPath>>&, double refreshTime);  // seconds that a page stands

  bool IsHeld() const override;  // under a popup
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<LobbyNewsCellView> cellViewTemplate;
  Ref<LobbyNewsEventCellView> eventCellViewTemplate;
  FIELDS(LobbyNewsView, Carousel, cellViewTemplate, eventCellViewTemplate)

 private:
  std::vector<Shared<DownloadPath>> dataList_;
};
