#include "wallet/mail/screens/message_list_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "foundation/format.h"
#include "net/payment_category.h"
#include "ui/ports.h"
#include "wallet/mail/rules/countdown.h"

COMPONENT(MessageItem)
COMPONENT(MessageListPopup)
static Layouts::For<MessageListPopup> popup{"Prefabs/Popup/Custom/Popup_Message_List"};

// --- A row.

namespace {

std::string TextOf(const TimeLeft& left, const MessageItem::Params& p) {
  if (left.days >= 1) return fmt::format("{}{}", left.days, p.daysText);
  if (left.hours >= 1) return fmt::format("{}{} {}{}", left.hours, p.hoursText, left.minutes, p.minutesText);
  if (left.minutes >= 1) return fmt::format("{}{} {}{}", left.minutes, p.minutesText, left.seconds, p.secondsText);
  return fmt::format("{}{}", left.seconds, p.secondsText);
}

void SetShown(const Ref<Object>& part, bool isShown) {
  if (part) part->setActive(isShown);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

void MessageItem::SetData(Shared<const Params> params) {
  params_ = params;
  if (imageType && typeSprites) imageType->sprite = typeSprites->GetSprite(params->type);
  if (imageType) SetShown(imageType->object(), !params->paymentcat);
  if (attachment) attachment->Show(params->paymentcat, params->quantity);
  if (flowTitle) flowTitle->SetText(params->subject);
  SetText(sender, params->sender);
  SetText(expired, params->expiredText);
  SetText(receiptText, LocaleControl::GetString(70504001));
  SetShown(btnReceipt, params->isReceipt);
  SetShown(btnDelete, !params->isReceipt);
  if (btnDetail) btnDetail->setInteractable(true);
  if (face) face->color = {};

  bool hasExpired = params->isLimited && params->expiredTime <= params->timeFunc();
  SetShown(remaining, params->isLimited && !hasExpired);
  if (expired) SetShown(expired->object(), false);
  if (hasExpired)
    DisabledMessage();
  else if (params->isLimited)
    startTask(CountDown(this, params));
}

void MessageItem::DisabledMessage() {
  if (btnDetail) btnDetail->setInteractable(false);
  if (face) face->color = Color(0.6f, 0.6f, 0.7f);
  SetShown(btnReceipt, false);
  SetShown(btnDelete, false);
  SetShown(remaining, false);
  if (expired) SetShown(expired->object(), true);
}

Task MessageItem::CountDown(Ref<MessageItem> self, Shared<const Params> params) {
  while (self && self->params_ == params) {  // rows are used again for other messages
    auto now = params->timeFunc();
    if (now >= params->expiredTime) co_return self->DisabledMessage();
    SetText(self->remainingTime, TextOf(TimeLeft(params->expiredTime - now), *params));
    co_await endOfFrame();
  }
}

void MessageItem::Tell(BUTTON_TYPE button) {
  if (params_ && params_->clickedCallback) params_->clickedCallback(params_->objectId, button);
}

// --- The list.

void MessageListPopup::OnBuild() {
  Popup::OnBuild();
  list->source = this;
  list->GetScrollView()->moved.add({this, &MessageListPopup::OnMoved});
  SetShown(btnAdOfferwall, false);
  SetShown(btnAd.gameObject, false);  // until RefreshAdButton
  currentTab_ = CurrentTabType::ALL;
  for (size_t tab = 0; tab < boxButton.size(); ++tab)
    for (auto& label : {boxButton[tab].offText, boxButton[tab].onText})
      SetText(label, LocaleControl::GetString(500 + int32_t(tab)));
  SetData(GetParam<Params>());
  ShowTabs();
}

void MessageListPopup::SetData(Shared<Params> params) {
  if (!params) return;
  if (params != GetParam()) *GetParam<Params>() = *params;
  SetText(emptyText, params->emptyText);
  SetText(noticeText, params->noticeText);
  ButtonCache(btnAllReceipt).SetText(params->receiptText);
  FillRows(*params);
  SetShown(emptyBase, dataList_.empty());
  bool canReceive = currentTab_ == CurrentTabType::ALL && params->isReceipt;
  SetShown(btnAllReceipt, canReceive);
  if (noticeText) SetShown(noticeText->object(), !canReceive);
}

void MessageListPopup::FillRows(const Params& params) {
  double position = list->ScrollPosition();
  dataList_.clear();
  for (auto& row : params.itemParamsArray)
    if (currentTab_ == CurrentTabType::ALL || (row->paymentcat && IsCardSelect(*row->paymentcat)))
      dataList_.push_back(row);
  SetShown(list->object(), !dataList_.empty());  // first: the time of a row doesn't run in a hidden list
  list->Reload();
  list->SetScrollPosition(position);
  ShowArrows();
}

Ref<ListCell> MessageListPopup::GetCellView(RecyclingList& rows, int dataIndex, int) {
  auto row = rows.TakeCell(itemTemplate);
  auto& params = dataList_[size_t(dataIndex)];
  params->clickedCallback = [self = Ref<MessageListPopup>(this)](int64_t id, MessageItem::BUTTON_TYPE button) {
    if (self) self->OnClickedItem(id, button);
  };
  row->SetData(params);
  return row;
}

// They tell that there is more, when at least one row is hidden there.
void MessageListPopup::ShowArrows() {
  double hidden = list->ContentSize() - list->VisibleSize(), above = list->ScrollPosition();
  SetShown(upArrow, hidden > 0 && above >= itemHeight);
  SetShown(downArrow, hidden > 0 && hidden - above >= itemHeight);
}

void MessageListPopup::ShowTab(CurrentTabType tab) {
  if (currentTab_ == tab) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  currentTab_ = tab;
  SetData(GetParam<Params>());
  ShowTabs();
  if (!tabContents) return;
  tabContents->stop();
  tabContents->play();
}

void MessageListPopup::ShowTabs() {
  for (size_t tab = 0; tab < boxButton.size(); ++tab) {
    SetShown(boxButton[tab].off, tab != size_t(currentTab_));
    SetShown(boxButton[tab].on, tab == size_t(currentTab_));
  }
}

void MessageListPopup::RefreshAdButton(bool isActive, const std::string& bonusText, const std::string& hourText,
                                       const std::string& minuteText) {
  auto params = GetParam<Params>();
  if (!params || !btnAd) return;
  SetShown(btnAd.gameObject, params->isEnabled);
  SetShown(objAdAvailable, isActive);
  if (isActive) return btnAd.SetText(bonusText);
  TimeLeft left(params->remainingTimeFunc() - params->currentTimeFunc());
  if (left.hours >= 1)
    btnAd.SetText(Text::Format(hourText, left.hours));
  else if (left.minutes >= 0)
    btnAd.SetText(Text::Format(minuteText, left.minutes));
}

// --- Its buttons.

void MessageListPopup::OnClickedItem(int64_t objectId, MessageItem::BUTTON_TYPE button) {
  auto params = GetParam<Params>();
  if (!params) return;
  using enum MessageItem::BUTTON_TYPE;
  auto& handler = button == Detail    ? params->onClickedItemDetailHandler
                  : button == Receipt ? params->onClickedItemReceiptHandler
                                      : params->onClickedItemDeleteHandler;
  if (handler) handler(objectId, this);
}
void MessageListPopup::OnClickedAllReceipt() {
  auto params = GetParam<Params>();
  if (params && params->onClickedAllReceiptHandler) params->onClickedAllReceiptHandler(this);
}
void MessageListPopup::OnClickAd() {
  auto params = GetParam<Params>();
  if (params && params->onClickedAdCallback) params->onClickedAdCallback(this);
}
void MessageListPopup::OnClickAdOfferwall() {
  auto params = GetParam<Params>();
  if (params && params->onClickedAdOfferwallCallback) params->onClickedAdOfferwallCallback(this);
}
