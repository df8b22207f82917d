#pragma once
#include "content/types.h"
#include "data/enums.h"
#include "ui/view.h"

// One of the looks of a day.
class CalendarItemLook : public Component {
 public:
  void SetReward(const Shared<DownloadPath>&, std::optional<IconType>, const std::string& quantity);

  Ref<Animation> anim;
  Ref<Label> day;
  Ref<RawImage> rewardImage;
  Ref<Label> rewardText;
  Ref<Object> badge;  // a number of cards
  Ref<Label> badgeText;
  FIELDS(CalendarItemLook, Component, anim, day, rewardImage, rewardText, badge, badgeText)
};

// A day of the calendar, or a reward in its preview.
class CalendarItemView : public View {
 public:
  enum class STATE : int32_t { Disable, Enable, Reward };     // no day; one to come, or today; a taken one
  enum class MASK : int32_t { None, Today, Check, Changed };  // Check: taken. Changed: and that moves
  struct Params {
    bool isReward = false;  // it was taken
    STATE state = STATE::Disable;
    MASK mask = MASK::None;
    int32_t day = 0;
    std::optional<IconType> iconType;
    Shared<DownloadPath> iconDownloadPath;
    std::optional<int32_t> iconQuantity;  // none: it isn't shown
  };

  using View::Refresh;
  void Refresh(const Params&);            // in the calendar
  void RefreshRewardView(const Params&);  // in a preview
  Task PlayCheckEffect();                 // today's was taken

  Ref<CalendarItemLook> Disable, Enable, Reward;
  FIELDS(CalendarItemView, View, Disable, Enable, Reward)

 private:
  void ShowLook(const Ref<CalendarItemLook>&);
};
