/*
 * Lists the running passes as banners and keeps their countdowns moving. OnRefresh fetches the
 * items anew, closes the popup when there are none, and otherwise fills a cloned row for each and
 * fits the height. While the popup is open and not hidden, eachFrame renews the remaining times
 * every half second and then calls tickCallback.
 */
#include "events/pass/screens/banner_popup.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "events/missions/event_item.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(StarPassBannerItem)
COMPONENT(StarPassBannerPopup)
static Layouts::For<StarPassBannerPopup> popup{"Prefabs/Popup/Custom/Popup_Starpass_banner"};

void StarPassBannerItem::Refresh(const Param& param) {
  param_ = param;
  WWWManaged::SetCdnTexture(bannerImage, param.bannerPath, nullptr, {}, false);
  newIcon->setActive(param.isNew);
  endText->text = param.endTime;
  OnUpdate();
}

void StarPassBannerItem::OnUpdate() {
  auto remaining = param_.endAt - TimeControl::CurrentTime();
  // At or past the end the label keeps the text it had.
  if (remaining > TimeSpan::zero()) remainedText->text = RemainedText(param_.remainString, remaining);
}

void StarPassBannerItem::OnClickItem() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  // The local copy keeps the function alive even if the call leads to a Refresh that replaces
  // param_.
  if (auto clicked = param_.clickedEventCallback) clicked();
}
void StarPassBannerItem::OnClickDetail() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (auto clicked = param_.clickedEventDetailCallback) clicked();
}

void StarPassBannerPopup::OnRefresh() {
  Popup::OnRefresh();
  auto p = GetParam<Params>();
  if (!p) return;
  isHidden_ = false;
  auto items = p->getItems();
  if (items.empty()) return OnX();
  items_.Show(itemType, items.size(), [&](int32_t i, StarPassBannerItem& item) { item.Refresh(items[size_t(i)]); });
  constexpr double around = 104, row = 202;
  // Two rows give 104 + 2 * 202 = 508; the default height is the upper limit.
  SetContentsHeight(std::min(around + row * double(items.size()), ContentsDefaultSize().y));
}

void StarPassBannerPopup::Show() {
  Popup::Show();
  isHidden_ = false;
  // With 0 the next frame ticks at once instead of waiting out the old half second.
  nextTick_ = 0;
}
void StarPassBannerPopup::Hide() {
  Popup::Hide();
  isHidden_ = true;
}

void StarPassBannerPopup::eachFrame() {
  auto p = GetParam<Params>();
  if (!p || !IsOpened() || isHidden_ || Time::now() < nextTick_) return;
  nextTick_ = Time::now() + 0.5;
  for (auto& item : items_.Shown()) item->OnUpdate();
  p->tickCallback();
}
