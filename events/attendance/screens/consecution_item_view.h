#pragma once
#include "content/types.h"
#include "data/enums.h"
#include "ui/view.h"

// A bonus for days without a gap, on the calendar's gauge.
class ConsecutionItemView : public View {
 public:
  enum class STATE : int32_t { Normal, Checked };
  struct Params {
    double position = 0;  // on the gauge
    STATE state = STATE::Normal;
    int32_t day = 0;
    std::optional<IconType> iconType;
    Shared<DownloadPath> iconDownloadPath;
    int32_t iconQuantity = 0;
  };

  using View::Refresh;
  void Refresh(const Params&);
  Task PlayCheckEffect();  // it was reached
  STATE State() const { return state_; }

  Ref<Animation> anim;
  Ref<Label> day;
  Ref<CanvasGroup> reward;
  Ref<RawImage> rewardImage;
  Ref<Label> rewardText;
  Ref<Object> badge;
  Ref<Label> badgeText;
  Ref<Object> check, effect;
  float rewardAlpha = 0.4f;  // of one that was reached
  FIELDS(ConsecutionItemView, View, anim, day, reward, rewardImage, rewardText, badge, badgeText, check, effect,
         rewardAlpha)

 private:
  STATE state_ = STATE::Normal;
};
