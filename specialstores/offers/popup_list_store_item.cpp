#include "specialstores/offers/popup_list_store_item.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "foundation/format.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(PopupListStoreItem)

void PopupListStoreItem::Refresh(Shared<Param> param) {
  param_ = std::move(param);
  title->text = param_->title;
  message->text = param_->message;
  price->text = Text::Format("{0} {1}", param_->priceSymbol, param_->price);
  buyCount->text = Text::Format(LocaleControl::GetString(63215002), param_->buyCount);
  WWWManaged::SetCdnTexture(productImage, param_->productPath, nullptr, {}, false);
  clock->setActive(param_->isPeriod);
  shownSecond_ = -1;
  WriteTime();
}
void PopupListStoreItem::WriteTime() {
  auto second = TimeControl::CurrentTimeMs() / 1000;
  if (!param_ || !param_->isPeriod || second == std::exchange(shownSecond_, second)) return;
  reminaTime->text = TimeControl::GetTimeString(std::max(param_->endTime - TimeControl::CurrentTime(), TimeSpan()));
}
void PopupListStoreItem::eachFrame() { WriteTime(); }

void PopupListStoreItem::OnBuy() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (param_ && param_->BuyClickCallback) param_->BuyClickCallback();
}
void PopupListStoreItem::OnDetail() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (param_ && param_->DetailClickCallback) param_->DetailClickCallback();
}
