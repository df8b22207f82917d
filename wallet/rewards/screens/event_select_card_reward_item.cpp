#include "wallet/rewards/screens/event_select_card_reward_item.h"

#include "content/managed.h"

COMPONENT(EventSelectCardRewardItem)

void EventSelectCardRewardItem::Refresh(const Shared<DownloadPath>& path, const std::string& desc) {
  if (path) WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
  if (text) text->text = desc;
}
