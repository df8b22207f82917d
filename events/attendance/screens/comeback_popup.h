#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "data/enums.h"

// One of the seven days.
class ComebackItemView : public View {
 public:
  enum class MASK : int32_t { None, Today, Check };  // to come; today; taken
  struct Params {
    std::string day, name;
    IconType iconType{};
    Shared<DownloadPath> iconPath;
    int32_t iconQuantity = 0;
    MASK mask = MASK::None;
  };
  using View::Refresh;
  void Refresh(const Params&);

  Ref<Object> ground, box, accept, check;  // behind days to come, taken ones, and today's; the tick
  Ref<Label> day, name;
  Ref<RawImage> rewardImage;
  Ref<Label> rewardQuantity;
  Ref<CanvasGroup> reward;
  FIELDS(ComebackItemView, View, ground, box, accept, check, day, name, rewardImage, rewardQuantity, reward)
};

// "Custom/Popup_Comeback_Attendance": the day's gift is its only way out.
class ComebackAttendancePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<ComebackItemView::Params> items;
  };
  void OnBuild() override;
  void OnRecept() { OnOk(); }

  std::vector<Ref<ComebackItemView>> itemList;
  FIELDS(ComebackAttendancePopup, Popup, itemList, OnRecept)
};
