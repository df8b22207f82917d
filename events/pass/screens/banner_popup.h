/*
 * Declares the popup that lists the running season passes and the row it clones for each. The
 * popup pulls its rows through getItems at every refresh, while a row keeps a copy of its Param,
 * so that its countdown and clicks work without asking the popup again.
 */
#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "events/clones.h"
#include "foundation/types.h"

// A season pass among those that run.
class StarPassBannerItem : public View {
 public:
  struct Param {
    int32_t starpassID = 0;
    bool isNew = false;
    Shared<DownloadPath> bannerPath;
    // remainString goes to RemainedText together with the time left; endTime is shown as it is.
    std::string remainString, endTime;
    DateTime endAt;
    std::function<void()> clickedEventCallback, clickedEventDetailCallback;
  };
  using View::Refresh;
  void Refresh(const Param&);
  void OnUpdate();

  void OnClickItem();
  void OnClickDetail();

  Ref<RawImage> bannerImage;
  Ref<Object> newIcon;
  Ref<Label> remainedText, endText;
  FIELDS(StarPassBannerItem, View, bannerImage, newIcon, remainedText, endText, OnClickItem, OnClickDetail)

 private:
  Param param_;
};

// "Custom/Popup_Starpass_banner": all season passes that run.
class StarPassBannerPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::function<std::vector<StarPassBannerItem::Param>()> getItems;  // none: the popup closes
    std::function<void()> tickCallback;                                // twice a second while it is seen
  };

  void OnRefresh() override;
  void Show() override;
  void Hide() override;
  void eachFrame() override;

  Ref<StarPassBannerItem> itemType;
  FIELDS(StarPassBannerPopup, Popup, itemType)

 private:
  Clones<StarPassBannerItem> items_;
  // Set by Hide, cleared by Show and OnRefresh; while it is set, eachFrame does nothing.
  bool isHidden_ = false;
  double nextTick_ = 0;
};
