#include "events/attendance/screens/calendar_item_view.h"

#include "content/managed.h"
#include "foundation/format.h"

COMPONENT(CalendarItemLook)
COMPONENT(CalendarItemView)

void CalendarItemLook::SetReward(const Shared<DownloadPath>& path, std::optional<IconType> type,
                                 const std::string& quantity) {
  rewardImage->object()->setActive(path != nullptr);
  if (path) WWWManaged::SetCdnTexture(rewardImage, path, nullptr, {}, false);
  bool isCard = type == IconType::CARD;
  rewardText->object()->setActive(path && type == IconType::NORMAL);
  rewardText->text = quantity;
  if (!badge) return;
  badge->setActive(path && isCard && !quantity.empty());
  badgeText->text = quantity;
}

void CalendarItemView::ShowLook(const Ref<CalendarItemLook>& shown) {
  for (auto& look : {Disable, Enable, Reward})
    if (look) look->object()->setActive(look == shown);
}

void CalendarItemView::Refresh(const Params& p) {
  bool isTaken = p.mask == MASK::Check || p.mask == MASK::Changed;
  auto& shown = p.state == STATE::Disable ? Disable : isTaken || p.state == STATE::Reward ? Reward : Enable;
  ShowLook(shown);
  bool isDay = p.state != STATE::Disable;
  for (auto& look : {Enable, Reward}) {
    look->day->text = isDay ? std::to_string(p.day) : "";
    look->SetReward(isDay ? p.iconDownloadPath : nullptr, p.iconType,
                    Text::Format("{0:N0}", p.iconQuantity.value_or(0)));
  }
  bool isToday = p.mask == MASK::Today;
  Enable->anim->object()->setActive(isToday);
  if (isToday) EngineExtension::ForcePlay(Enable->anim, true);
  if (p.mask == MASK::Changed) EngineExtension::ForcePlay(Reward->anim, true);

  bool isSpecial = p.iconType && *p.iconType >= IconType::GIFT_BOX;
  object()->get<Button>()->setInteractable(isDay && !isTaken && (isSpecial || isToday));
}

void CalendarItemView::RefreshRewardView(const Params& p) {
  Disable->object()->setActive(p.state == STATE::Reward);
  bool isCounted = p.iconQuantity && (p.iconType == IconType::NORMAL || p.iconType == IconType::CARD);
  Disable->SetReward(p.iconDownloadPath, IconType::NORMAL, isCounted ? Text::Format("{0:N0}", *p.iconQuantity) : "");
}

Task CalendarItemView::PlayCheckEffect() {
  ShowLook(Reward);
  auto tick = Reward->anim;
  EngineExtension::ForcePlay(tick, true);
  co_await until([tick] { return !tick || !tick->isPlaying(); });
}
