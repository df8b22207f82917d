#include "cards/tickets/select_group_assist.h"

#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "cards/group_choice.h"
#include "cards/tickets/select_card_assist.h"
#include "cards/tickets/select_card_ticket_assist.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "store/store_assist.h"
#include "wallet/user_wallet.h"

namespace {

using Groups = GroupChoice::Groups;
using Grid = GroupChoice::Grid;

SelectGroupAssist::CompleteCallback waiting;  // for the end of the present choice

// The groups, and families with groups, that have a card for the ticket.
Groups OfferedFor(const CardTicket& ticket, const Groups& list) {
  auto product = ticket.Product();
  if (!product) {
    DebugX::LogError("there is no ticket {0} of the kind {1}", ticket.code, int32_t(ticket.category));
    return {};
  }
  auto hasCard = [&](auto& group) {
    return std::ranges::any_of(product->CardList, [&](auto& card) {
      return card->GroupCode() == group->Code() && card->IsSelectCard() && card->WithinPeriod();
    });
  };
  Groups offered;
  std::ranges::copy_if(list, std::back_inserter(offered), [&](auto& entry) {
    return entry->IsSubGroup() ? std::ranges::any_of(entry->SubGroupList, hasCard) : hasCard(entry);
  });
  return GroupChoice::AsThePlayerSorts(offered);
}

Task ChooseCard(CardTicket ticket, int32_t groupCode, Grid grid) {
  bool isExit = false, isSuccess = false;
  grid->Hide();
  co_await answered<>([&](auto done) {
    SelectCardAssist::Open(ticket, groupCode, [&, done](bool exit, bool success) {
      isExit = exit, isSuccess = success;
      done();
    });
  });
  if (!grid) co_return;
  if (!isExit) co_return grid->Show();
  grid->GetResult().isOk = isSuccess;
  grid->Close();
}

Task TellFull(Ref<Popup> store) {
  if (store) store->Hide();
  co_await answered<>([](auto done) { ViewControl::OpenBuyFailedByInvenFullPopup([done](auto&&...) { done(); }); });
  if (!store) co_return;
  store->Show();
  StoreAssist::Open(StorePopup::TYPE::InvenExpand);
}

Task UseTicket(CardTicket ticket, Shared<GroupItem> group, Grid grid, Ref<Popup> store) {
  // A card of each member comes.
  if (UserControl::CardInvenMaxCount() < group->Group->MemberCount() + InventoryControl::CardMapCount()) {
    grid->Close();
    co_return co_await TellFull(store);
  }
  grid->Hide();
  co_await answered<>(
      [&](auto done) { SelectCardTicketAssist::Open(ticket, group->Code(), [done](bool, bool) { done(); }); });
  if (grid) grid->Close();
}

void Begin(const CardTicket& ticket, Ref<Popup> store, SelectGroupAssist::CompleteCallback completed) {
  waiting = std::move(completed);
  InventoryControl::OpenGroup();
  auto choice = std::make_shared<GroupChoice>();
  choice->icon = T(60405001);
  choice->title = T(60405002);
  choice->entries = OfferedFor(ticket, InventoryControl::DisplayGroupList());
  choice->membersOf = [ticket](auto& family) { return OfferedFor(ticket, family.SubGroupList); };
  choice->taken = [=](auto& entry, Grid grid, auto&&) {
    if (ticket.category == PaymentCategory::SELECT_CARD)
      CoroutineTaskManager::AddTask(ChooseCard(ticket, entry.Code(), grid));
    else if (auto group = InventoryControl::FindToGroupItem(entry.Code()))
      CoroutineTaskManager::AddTask(UseTicket(ticket, group, grid, store));
  };
  choice->closed = [](bool isOk) {
    if (auto completed = std::exchange(waiting, {})) completed(isOk);
  };
  GroupChoice::Open(choice);
}

}  // namespace

void SelectGroupAssist::Open_Message(int64_t messageID, bool isLimited, int32_t selectCardCode,
                                     PaymentCategory category, CompleteCallback completed) {
  Begin({.category = category, .code = selectCardCode, .messageID = messageID, .isLimited = isLimited}, {},
        std::move(completed));
}

void SelectGroupAssist::Open_Store(int64_t storeCode, int32_t selectCardCode, int64_t ticketCount,
                                   PaymentCategory category, Ref<Popup> storePopup, CompleteCallback completed) {
  Begin({.category = category, .code = selectCardCode, .storeCode = storeCode, .ticketCount = ticketCount}, storePopup,
        std::move(completed));
}

bool SelectGroupAssist::IsSelectCard(int32_t groupCode) {
  return std::ranges::any_of(CardControl::FindToCardList(groupCode), [](auto& card) { return card->IsSelectCard(); });
}
