#pragma once
#include "app/popups/popup.h"
#include "content/types.h"

// A step of the time played.
class playtimeAttendanceItemView : public View {
 public:
  enum class STATUS : int32_t { NONE, AVAILIABLE, COMPLETE };  // not reached; to be taken; taken
  struct Params {
    STATUS status = STATUS::NONE;
    std::string stepText, minText, productQuantity, completeText;
    Shared<DownloadPath> productImage;
  };

  void SetParam(const Params&);
  void SetStatus(STATUS);
  STATUS GetStatus() const { return stat_; }

  // One for each status.
  std::vector<Ref<Object>> statusObj;
  std::vector<Ref<Label>> stepText, minText, productQuantity;
  std::vector<Ref<RawImage>> productImage;
  Ref<Label> completeText;
  FIELDS(playtimeAttendanceItemView, View, statusObj, stepText, minText, productQuantity, productImage, completeText)

 private:
  STATUS stat_ = STATUS::NONE;
};

// "Custom/Popup_Playtime": the time that was played today, and what it brings. While it counts, steps open here.
class PlaytimePopup : public Popup {
 public:
  using Items = std::vector<playtimeAttendanceItemView::Params>;
  struct Params : PopupParams {
    Items items;
    std::string bottomText, todayCumulTimeTitleText;
    std::function<void(Ref<PlaytimePopup>, int32_t step)> onReceive;  // from 1
    std::function<void(Ref<PlaytimePopup>)> onGuide;
    std::function<void(Ref<PlaytimePopup>)> renew;  // another day's steps have taken their place
  };

  void RenewItemViewParam(const Items&);
  void RefreshItem(int32_t index, playtimeAttendanceItemView::STATUS);

  void OnBuild() override;
  void eachFrame() override;

  void OnClickItem(Ref<Object> item);
  void OnHelp();

  std::vector<Ref<playtimeAttendanceItemView>> items;  // named after their steps
  Ref<Label> remainTimeText, bottomText, todayCumulTimeTitleText, todayCumulTimeText;
  Ref<LayoutGroup> gridLayoutGroup;
  FIELDS(PlaytimePopup, Popup, items, remainTimeText, bottomText, todayCumulTimeTitleText, todayCumulTimeText,
         gridLayoutGroup, OnClickItem, OnHelp)

 private:
  int32_t shownSecond_ = -1;  // of the day
  void ShowTime(int32_t secondOfDay);
};
