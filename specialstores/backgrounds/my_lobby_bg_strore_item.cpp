/*
 * Fills one cell with a background's offer and keeps its countdown going. Refresh copies the Param
 * and sets the parts from it; eachFrame then rewrites the remaining time and calls Refresh once
 * more when the sale ends, so that lock, price and message change without a reload of the list.
 * Switch and Write pass over parts that the layout lacks.
 */
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"

#include "app/texts/locale.h"
#include "content/managed.h"
#include "foundation/format.h"
#include "net/time_control.h"

COMPONENT(MyLobbyBgStroreItem)

namespace {

using Param = MyLobbyBgStroreItem::Param;
using ITEM_TYPE = MyLobbyBgStroreItem::ITEM_TYPE;
using SELL_TYPE = MyLobbyBgStroreItem::SELL_TYPE;

void Switch(const Ref<Object>& part, bool isOn) {
  if (part) part->setActive(isOn);
}
void Write(const Ref<Label>& label, const std::string& text) {
  if (label && label->text != text) label->text = text;
}

// With endAt 10000 a sale still runs at 9999 and is over at 10000. With endAt 0, or for a
// background marked as owned, neither of these two holds.
bool IsRunning(const Param& p) { return !p.haveState && p.endAt > 0 && TimeControl::CurrentTimeMs() < p.endAt; }
bool IsOver(const Param& p) { return !p.haveState && p.endAt > 0 && TimeControl::CurrentTimeMs() >= p.endAt; }

std::string MessageOf(const Param& p) {  // instead of a price; empty: none
  if (p.openType == MyLobbyBgStroreItem::STORE && p.haveState) return p.usingState ? p.usingName : p.haveName;
  if (p.isNonPurchasable) return "-";
  if (p.itemType == ITEM_TYPE::Free) return p.eventName;
  if (p.itemType == ITEM_TYPE::Event) return IsOver(p) ? p.eventName : p.sellName;
  return p.itemType == ITEM_TYPE::Limited && IsOver(p) ? p.eventName : "";
}

}  // namespace

void MyLobbyBgStroreItem::Refresh(const Param& param) {
  param_ = param;
  auto& p = param_;
  bool isOver = IsOver(p);
  Write(bgName, p.bgName);
  if (bgImage) WWWManaged::SetCdnTexture(bgImage, p.bgPath, nullptr, {}, false);
  if (strip) {
    strip->color = p.bgColor;
    bgName->color = p.titleColor;
  }
  Switch(lock, isOver && p.itemType != ITEM_TYPE::Free);
  Switch(limited, p.itemType == ITEM_TYPE::Limited);
  Switch(event, p.itemType == ITEM_TYPE::Event);
  Switch(newitem, p.newitem && p.itemType != ITEM_TYPE::Free);
  Switch(leaderItem, p.leaderItem);

  bool isOwned = p.openType == STORE && p.haveState;
  Switch(priceBox, !isOver && !isOwned && !p.isNonPurchasable && p.sellType != SELL_TYPE::None && !p.price.empty());
  Write(price, p.price);
  Write(priceSymbol, p.priceSymbol);
  if (cashIcon) {
    cashIcon->object()->setActive(p.cashIcon != nullptr);
    if (p.cashIcon) cashIcon->sprite = p.cashIcon;
  }
  Write(message, MessageOf(p));
  Switch(time, IsRunning(p));
  // No real second equals -1, so WriteTime writes at once, even if the cell showed another offer
  // within this same second.
  shownSecond_ = -1;
  WriteTime();
}

void MyLobbyBgStroreItem::WriteTime() {
  auto now = TimeControl::CurrentTimeMs();
  // Times 61000 and 61999 both give 61, so the text is built once a second and not in each frame.
  if (!timeLimit || !IsRunning(param_) || now / 1000 == std::exchange(shownSecond_, now / 1000)) return;
  auto left = TimeControl::GetTimeString(std::chrono::milliseconds(param_.endAt - now));
  Write(timeLimit, Text::Format("{0} {1}", left, LocaleControl::GetString(40103076)));
}
void MyLobbyBgStroreItem::eachFrame() {
  if (!time || !time->activeSelf()) return;
  if (IsRunning(param_)) return WriteTime();
  // Refresh hides the time object, so this is reached once for each ended sale.
  Refresh(Param(param_));  // the sale is over
}
void MyLobbyBgStroreItem::OnClick() {
  if (param_.onClickListener) param_.onClickListener(param_.dataIndex);
}
