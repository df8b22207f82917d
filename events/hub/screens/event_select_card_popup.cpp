#include "events/hub/screens/event_select_card_popup.h"

#include "content/local_paths.h"
#include "events/hub/event_select_card_control.h"
#include "foundation/task_manager.h"
#include "store/store_assist.h"
#include "ui/ports.h"
#include "wallet/mail/message_control.h"

COMPONENT(EventSelectCardPopup)
static Layouts::For<EventSelectCardPopup> popup{"Prefabs/Popup/Custom/Popup_Event_Select"};

using Control = EventSelectCardControl;

void EventSelectCardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  portraitTitle->text = params->title;
  auto kind = Control::Find(Control::ItemCode());
  for (auto& name : names) name->text = kind ? kind->Name() : "";
  eventDescText->text = kind ? kind->Description() : "";

  auto place = size_t(Control::RewardCurrentIndex());
  if (place < Control::CardGrade().size()) grade = CardGrade(Control::CardGrade()[place]);
  auto themes = Control::Cards();
  for (auto& cards : themes) {
    ThemeCardsView::Params row;
    auto theme = ThemeControl::Find(cards.front()->ThemeCode());
    row.name = theme ? theme->Name() : "";
    for (auto& card : cards) row.cards.push_back({card->Code(), StoreAssist::GetEventSelectCardViewData(*card)});
    AddTheme(std::move(row));
  }
  empty->setActive(themes.empty());
}

void EventSelectCardPopup::OnUse() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (Control::MessageState()) CoroutineTaskManager::AddTask(Use(this, ChosenCard()));
}
Task EventSelectCardPopup::Use(Ref<EventSelectCardPopup> self, int32_t card) {
  co_await TakeFromMessage(self, Control::MessageID(), card, Control::MessageLimited());
  Control::SetMessage(false, -1, false);
}

// --- Without a choice the ticket stays in its message.

void EventSelectCardPopup::LeaveMessage() {
  if (auto params = GetParam<Params>(); params && params->isOpenFromStore) MessageControl::SetIsOpenMessagePopup(false);
}
void EventSelectCardPopup::OnLater() {
  LeaveMessage();
  Super::OnLater();
}
void EventSelectCardPopup::OnBack() {
  LeaveMessage();
  Super::OnBack();
}
void EventSelectCardPopup::OnBackToGroupSelect() {
  if (ShownPage() == Page::List) Control::SetBacktoGroupSelect(true);
  OnBack();
}
