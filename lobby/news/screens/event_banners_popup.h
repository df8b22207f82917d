#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "foundation/types.h"

// One banner of the board.
class EventBannersItem : public View {
 public:
  struct Param {
    Shared<DownloadPath> productPath;
    int name = -1;  // its place among the banners that are displayed
    bool newBadge = false, popularBadge = false, deadLimitedBadge = false;
    std::string newTitleTxt, popularTitleTxt, deadLimitedTitleTxt;
    Color termDayColor{0, 0, 0, 0};
    std::string termDayTxt;  // how long it runs; empty: it doesn't say
  };
  void SetItem(const Param&);

  Ref<RawImage> image;
  Ref<Object> newBadgeObj, popularBadgeOjb, limitedBadgeOjb;
  Ref<Label> newTitleLab, popularTitleLab, limitedTitleLab, endDayLab;
  FIELDS(EventBannersItem, View, image, newBadgeObj, popularBadgeOjb, limitedBadgeOjb, newTitleLab, popularTitleLab,
         limitedTitleLab, endDayLab)
};

// Events or notices: a grid that grows with its banners.
class EventBannersAreaView : public View {
 public:
  void RefreshAreaView(const std::vector<EventBannersItem::Param>&, Ref<EventBannersItem> itemTemplate);
  float GetAreaSizeY() const;
  void whenCreated() override;

  Ref<LayoutGroup> gridArea;
  Ref<Label> nottingMessage;  // shown when there is none
  FIELDS(EventBannersAreaView, View, gridArea, nottingMessage)

 private:
  float baseAreaSize_ = 0;
  std::vector<Ref<EventBannersItem>> items_;  // used again for other banners
};

// "Custom/Popup_EventBanners": the board, with the server's time above it.
class EventBannersPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string badgeNewText, badgePopularText, badgeDeadLimitedTitleText;
  };

  void UpdateBanner();  // the present news
  void OnBanner(Ref<Object> item);

  void OnBuild() override;
  void eachFrame() override;

  Ref<Label> timeInfoLabel, timeLabel;
  Ref<EventBannersAreaView> eventAreaView, noticeAreaView;
  Ref<Object> bannerContent;
  Ref<EventBannersItem> bannerItem;
  float contant_bottom_space = 0;
  FIELDS(EventBannersPopup, Popup, timeInfoLabel, timeLabel, eventAreaView, noticeAreaView, bannerContent, bannerItem,
         contant_bottom_space, OnBanner)

 private:
  DateTime lastTime_;  // that stands there
  void RefreshItem();
  static Task TellThatItEnded(Ref<EventBannersPopup>);
};
