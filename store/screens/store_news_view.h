#pragma once
#include "content/types.h"
#include "ui/list/carousel.h"

// The banners of the store's first page. A touch leads to the menu that the banner is about.
class StoreNewsCellView : public ListCell {
 public:
  void SetItem(const Shared<DownloadPath>&, std::function<void()> touched);
  void OnPage() { touched_(); }

  Ref<RawImage> image;
  FIELDS(StoreNewsCellView, ListCell, image, OnPage)

 private:
  std::function<void()> touched_;
};

class StoreNewsView : public Carousel {
 public:
  struct Param {
    Shared<DownloadPath> dataList;  // the picture
    int16_t code = -1;              // of the menu; -1: it leads nowhere
  };
  void SetNews(std::vector<Param>, double refreshTime);  // seconds that a banner stands
  std::function<void(int16_t code)> MoveStore;           // a banner was touched

  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<StoreNewsCellView> cellViewTemplate;
  FIELDS(StoreNewsView, Carousel, cellViewTemplate)

 private:
  std::vector<Param> paramList_;
};
