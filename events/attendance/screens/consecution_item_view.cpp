#include "events/attendance/screens/consecution_item_view.h"

#include "content/managed.h"
#include "foundation/format.h"

COMPONENT(ConsecutionItemView)

void ConsecutionItemView::Refresh(const Params& p) {
  state_ = p.state;
  object()->setAnchoredPosition({p.position, object()->anchoredPosition().y});
  day->text = std::to_string(p.day);
  reward->object()->setActive(p.iconDownloadPath != nullptr);
  if (p.iconDownloadPath) WWWManaged::SetCdnTexture(rewardImage, p.iconDownloadPath, nullptr, {}, false);
  auto quantity = Text::Format("{0:N0}", p.iconQuantity);
  rewardText->object()->setActive(p.iconType == IconType::NORMAL);
  rewardText->text = quantity;
  badge->setActive(p.iconType == IconType::CARD);
  badgeText->text = quantity;
  bool isReached = state_ == STATE::Checked;
  reward->alpha = isReached ? rewardAlpha : 1;
  check->setActive(isReached);
  effect->setActive(false);
}

Task ConsecutionItemView::PlayCheckEffect() {
  effect->setActive(true);
  auto playing = anim;
  EngineExtension::ForcePlay(playing, true);
  co_await until([playing] { return !playing || !playing->isPlaying(); });
}
