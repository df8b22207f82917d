#include "cards/tickets/select_card_ticket_assist.h"

#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "cards/tickets/card_reveal.h"
#include "cards/tickets/screens/ticket_popups.h"
#include "content/extra_resources.h"
#include "data/config.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "net/commands/store.h"
#include "net/key_vault.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_items.h"

namespace {

constexpr int32_t succeeded = 1000, tooFewTickets = -6038;

bool IsOfGroup(const CardTicket& ticket) { return ticket.category == PaymentCategory::SELECT_GROUP; }

answered<PopupResult> Asked(const CardTicket& ticket, const GroupItem& group) {
  auto params = std::make_shared<SpecialCardTicketPopup::Params>();
  params->icon = T(21700300);
  params->title = T(31052001);
  params->message = Text::Format(T(IsOfGroup(ticket) ? 21704018 : 21704017), SelectCardTicketAssist::UsedCount(ticket));
  params->btnOkText = T(40404106);
  params->btnCancelText = T(40404105);
  params->ticketCount = std::to_string(ticket.ticketCount);
  params->emblemImagePath = group.GroupEmblemPath();
  params->groupName = group.ProfileGroupName();
  return answered<PopupResult>(
      [params](auto done) { ViewControl::OpenPopup("Custom/Popup_Ticket", params, ViewControl::TellingResult(done)); });
}

answered<Granted> Used(const CardTicket& ticket, int32_t group) {
  return GrantedBy([=](auto done) {
    auto take = [done](const Handle& reply, const std::vector<RecentProvide>& provided) {
      bool isOk = reply->isSucceed();
      done(isOk ? succeeded : reply->code(), isOk ? ProvideControl::CreateList(provided) : ProvideList());
    };
    Store::getSelectArtistCardItem(take, ticket.storeCode, group);
  });
}

CardReveal RevealOf(const CardTicket& ticket, const ProvideList& rewards) {
  CardReveal reveal{
      .ticket = ticket, .title = 21704024, .cardKind = "SELECT_ARTIST_CARD_PACK", .cards = CardsOf(rewards)};
  if (!IsOfGroup(ticket)) return reveal;
  reveal.cardKind = "SELECT_GROUP_CARD_PACK";
  reveal.pack = ExtraResourceControl::FindPath(KeyVault::SelectGroupCardPackImageInfo().selectGroupCardPack);
  if (reveal.pack) reveal.type = CardGetPopup::TYPE::Premium;
  return reveal;
}

Task Use(CardTicket ticket, int32_t groupCode, TicketStepDone done) {
  auto group = InventoryControl::FindToGroupItem(groupCode);
  int32_t used = SelectCardTicketAssist::UsedCount(ticket);
  auto asked = co_await Asked(ticket, *group);
  if (!asked.isOk) co_return done(asked.isX, false);
  if (ticket.ticketCount < used) {
    constexpr ViewControl::Notice tooFew{
        {21700300, 31052001, 21704016, 50404010}
    };
    co_await answered<>([&](auto closed) { tooFew(closed); });
    co_return done(false, false);
  }

  auto granted = co_await Used(ticket, groupCode);
  if (granted.result == tooFewTickets)
    co_await answered<>([](auto closed) { ViewControl::OpenLocalePopup(1, [closed](bool) { closed(); }); });
  if (granted.result != succeeded) co_return done(false, false);

  // The server has given them in any case; what the card book misses, the next sign-in enters.
  auto entered =
      co_await answered<int32_t>([&](auto told) { CardBookControl::RegistWithProvideList(granted.rewards, told); });
  ProvideControl::Clear();
  UserControl::AddSelectCardCount(ticket.category, ticket.code, -used);
  ProvideControl::AddRewards(granted.rewards, "");
  if (entered != succeeded) co_return done(false, false);

  bool isEquip = false;
  co_await Reveal(RevealOf(ticket, granted.rewards), &isEquip);
  co_await answered<>([](auto closed) { ViewControl::OpenCardBookGradeupPopup(closed, true); });
  if (isEquip) EquipBetterOnes(granted.rewards);
  done(true, true);
}

}  // namespace

int32_t SelectCardTicketAssist::UsedCount(const CardTicket& ticket) {
  using enum GameConfig;
  constexpr GameConfig ofArtists[] = {SPECIAL_STORE_ARTIST_SELECT_R, SPECIAL_STORE_ARTIST_SELECT_S,
                                      SPECIAL_STORE_ARTIST_SELECT_A, SPECIAL_STORE_ARTIST_SELECT_B,
                                      SPECIAL_STORE_ARTIST_SELECT_C};
  constexpr GameConfig ofGroups[] = {SPECIAL_STORE_GROUP_SELECT_R, SPECIAL_STORE_GROUP_SELECT_S,
                                     SPECIAL_STORE_GROUP_SELECT_A, SPECIAL_STORE_GROUP_SELECT_B,
                                     SPECIAL_STORE_GROUP_SELECT_C};
  size_t grade = 1 <= ticket.code && ticket.code <= 4 ? size_t(ticket.code) : 0;
  return ConfigControl::GetSafe(0, (IsOfGroup(ticket) ? ofGroups : ofArtists)[grade]);
}

void SelectCardTicketAssist::Open(CardTicket ticket, int32_t groupCode, TicketStepDone done) {
  CoroutineTaskManager::AddTask(Use(ticket, groupCode, std::move(done)));
}
