/*
 * Fills the page from one set of parameters and sends the player's actions back through the
 * callbacks in it. The parameters are kept, because clicks, buttons and the clock read them later.
 * Each frame checks the clock, but the callback runs only when the second changes.
 */
#include "specialstores/shop/my_store_view.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(MyStoreView)

void MyStoreView::SetMyStore(Param param) {
  param_ = std::move(param);
  const std::pair<Ref<Label>, std::string> texts[] = {
      {freeRemainTimeTitle,  param_.freeRemainTimeTitle },
      {freeRemainTime,       param_.freeRemainTime      },
      {paidRemainTimeTitle,  param_.paidRemainTimeTitle },
      {paidRemainTimePrice,  param_.paidRemainTimePrice },
      {paidRemainCountTitle, param_.paidRemainCountTitle},
      {paidRemainCount,      param_.paidRemainCount     },
  };
  for (auto& [label, text] : texts) label->text = text;
  WWWManaged::SetCdnTexture(paidRemainTimePriceImage, param_.paidRemainTimePriceImage, nullptr, {}, false);
  paidButton->setActive(!param_.paidCountZero);
  paidDisabledObj->setActive(param_.paidCountZero);
  for (size_t place = 0; place < items.size(); place++) {
    auto goods = place < param_.items.size() ? param_.items[place] : nullptr;
    items[place]->object()->setActive(goods != nullptr);  // else those of the last time would stay
    if (!goods) continue;
    // Captures the place and looks up the page's callback only at the click. The event number
    // turns back into the item's own enum here.
    goods->onClickListener = [this, place](int32_t event, auto&) {
      if (param_.onClickListener) param_.onClickListener(MyStoreItem::EVENT(event), place);
    };
    items[place]->StoreItem::Refresh(goods);
  }
}
void MyStoreView::SetRemainTime(const std::string& text) {
  // Unchanged text isn't set again.
  if (freeRemainTime->text != text) freeRemainTime->text = text;
}

void MyStoreView::OnHelp() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (param_.onHelp) param_.onHelp();
}
void MyStoreView::OnPaidRefresh() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (param_.onPaidRefresh) param_.onPaidRefresh();
}
void MyStoreView::eachFrame() {
  auto second = TimeControl::CurrentTimeMs() / 1000;
  // The exchange stores the new second while comparing the old one. Starting from -1, the first
  // frame with a callback ticks at once.
  if (!param_.onClock || second == std::exchange(shownSecond_, second)) return;
  // Without this copy, a SetMyStore from inside the callback would destroy the function while it
  // runs.
  auto tick = param_.onClock;  // it may fill the page anew
  tick();
}
