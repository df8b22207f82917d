#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "ui/list/carousel.h"

// One card of what is new: a picture, a heading and a text.
class UpdateNoticeCellView : public ListCell {
 public:
  struct Params {
    Shared<DownloadPath> imagePath;
    std::string header, description;
  };
  void SetItem(const Params&);

  Ref<RawImage> image;
  Ref<Label> header, description;
  FIELDS(UpdateNoticeCellView, ListCell, image, header, description)
};

class UpdateNoticePages : public Carousel {
 public:
  std::vector<UpdateNoticeCellView::Params> cells;  // filled before SetPages
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<UpdateNoticeCellView> cellTemplate;
  FIELDS(UpdateNoticePages, Carousel, cellTemplate)
};

// The cards turn by themselves, by a finger and by arrows.
class UpdateNoticePopup : public Popup {
 public:
  struct Params : Popup::Params {
    std::vector<UpdateNoticeCellView::Params> cellParams;
    float refreshTime = 0;  // seconds that a card stands
    bool todayCheckBoxActive = false;
    std::string todayCheckBoxLabel;
    std::function<void()> closeToggle;  // "not today" was touched, which closes it
    std::function<void(int pageIndex)> pageJumpComplete;
  };

  void OnBuild() override;
  void OnArrow(int32_t direction) { pages->TurnBy(direction); }
  void OnToday();

  Ref<UpdateNoticePages> pages;
  std::vector<Ref<Object>> arrows;
  Ref<Object> todayCheckBox;
  Ref<Label> todayCheckBoxText;
  FIELDS(UpdateNoticePopup, Popup, pages, arrows, todayCheckBox, todayCheckBoxText, OnArrow, OnToday)
};
