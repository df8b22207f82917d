#include "cards/tickets/select_card_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/tickets/card_reveal.h"
#include "cards/tickets/screens/select_card_popup.h"
#include "cards/tickets/screens/ticket_popups.h"
#include "content/preload.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "net/time_control.h"
#include "store/store_control.h"
#include "wallet/mail/message_control.h"
#include "wallet/rewards/provide_control.h"

namespace {

using Cards = CardControl::DataList;

answered<> Preloaded(AssetControl::DownloadPaths pictures) {
  LoadingIndicator::Active();
  return answered<>([pictures = std::move(pictures)](auto done) {
    AssetControl::PreloadTexture(pictures, [done] {
      LoadingIndicator::Complete();
      done();
    });
  });
}

answered<Granted> Claimed(const CardTicket& ticket, int32_t card) {
  return GrantedBy([=](auto done) {
    if (ticket.messageID >= 0)
      MessageControl::TakeAttachedCard(ticket.messageID, card, ticket.isLimited, done);
    else
      StoreControl::getSelectCardItem(ticket.storeCode, card, done);
  });
}

answered<bool> IsTheOne(const CardTicket& ticket, const Shared<CardControl::Data>& card) {
  auto params = std::make_shared<SelectCardDetailPopup::Params>();
  params->icon = T(60405001);
  params->title = T(60405002);
  params->btnOkText = T(60405003);
  params->btnCancelText = T(60405004);
  params->createItemCallback = [=](auto&&, const Ref<Object>& contents) {
    auto product = ticket.Product();
    if (auto view = EngineExtension::FindComponent<CardLargeView>(contents, "Card/CardLarge"))
      view->Refresh(ViewControl::SetCardLarge(*card, CardGrade(product->Grade()), product->Level()));
  };
  return answered<bool>([params](auto done) {
    ViewControl::OpenPopup("Custom/Popup_SelectCard_Detail", params, ViewControl::TellingIsOk(done));
  });
}

// False: the player looks for another one.
Task Claim(CardTicket ticket, Shared<CardControl::Data> card, bool* isTaken) {
  AssetControl::DownloadPaths pictures;
  ViewControl::ExtractLargeImagePath(pictures, *card, CardGrade(ticket.Product()->Grade()));
  co_await Preloaded(pictures);
  if (!co_await IsTheOne(ticket, card)) co_return;
  auto granted = co_await Claimed(ticket, card->Code());
  constexpr int32_t succeeded = 1000;
  if (granted.result != succeeded) co_return;
  *isTaken = true;
  ProvideControl::Clear();
  ProvideControl::AddRewards(granted.rewards, "");
  bool isEquip = false;
  co_await Reveal({.ticket = ticket, .title = 60405002, .cardKind = "SelectCardx1", .cards = {card}}, &isEquip);
  if (isEquip) EquipBetterOnes(granted.rewards);
}

Task Look(CardTicket ticket, Shared<CardControl::Data> card, Ref<Popup> list, Shared<bool> isSuccess) {
  list->Hide();
  bool isExit = false;
  if (ticket.ticketCount == 0) {
    isExit = co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(56, done); });
  } else {
    co_await Claim(ticket, card, &isExit);
    *isSuccess = isExit;
  }
  if (!list) co_return;
  list->Show();
  if (isExit) list->OnX();
}

Cards OfferedOf(const CardTicket& ticket, int32_t groupCode) {
  Cards cards;
  std::ranges::copy_if(ticket.Product()->CardList, std::back_inserter(cards), [=](auto& card) {
    return card->GroupCode() == groupCode && card->IsSelectCard() && card->WithinPeriod();
  });
  std::ranges::stable_sort(cards, [](auto& a, auto& b) { return a->CompareTo(b.get()) < 0; });
  return cards;
}

Shared<SelectCardPopup::Params> ParamsOf(const CardTicket& ticket, const Cards& cards, const Shared<bool>& isSuccess) {
  auto params = std::make_shared<SelectCardPopup::Params>();
  auto product = ticket.Product();
  auto grade = CardGrade(product->Grade());
  params->icon = T(60405001);
  params->title = T(60405002);
  params->btnCancelIsImage = true;
  params->itemCount = int32_t(cards.size());
  params->continuesArtist = [=](int32_t i) {
    return cards[size_t(i)]->ArtistCode() == cards[size_t(i - 1)]->ArtistCode();
  };
  params->createItemCallback = [=](auto&&, int32_t index, const Ref<Object>& object) {
    auto& card = *cards[size_t(index)];
    auto item = object->get<SelectCardItem>();
    item->UpdateCard(ViewControl::SetCardSmall(card, grade, product->Level(), true));
    if (card.OpeningTime() > 0) item->UpdateLock(TimeControl::UnixMsToDateTime(card.OpeningTime()), T(21704005));
  };
  params->createArtistCallback = [=](auto&&, int32_t index, const Ref<EachArtist>& header) {
    auto& artist = *cards[size_t(index)]->Artist;
    header->UpdateArtistName(artist.Name(), artist.Position());
    bool isTold = index == 0 && ticket.ticketCount != -1;
    header->UpdateTicketCount(
        isTold ? Text::Format(T(21704003), std::string(1, "CBASR"[size_t(grade)]), ticket.ticketCount) : "");
  };
  params->profileClickedCallback = [=](const Ref<Popup>& list, int32_t index, auto&&) {
    auto& card = cards[size_t(index)];
    if (card->WithinPeriod()) CoroutineTaskManager::AddTask(Look(ticket, card, list, isSuccess));
  };
  return params;
}

Task Choose(CardTicket ticket, int32_t groupCode, TicketStepDone done) {
  auto cards = OfferedOf(ticket, groupCode);
  AssetControl::DownloadPaths pictures;
  for (auto& card : cards) {
    ViewControl::ExtractSmallImagePath(pictures, *card, CardGrade(ticket.Product()->Grade()));
    AssetControl::AddPathSafe(&pictures, card->Artist->ArtistNameImagePath());
  }
  co_await Preloaded(pictures);
  auto isSuccess = std::make_shared<bool>(false);
  bool isX = co_await answered<bool>([&](auto closed) {
    ViewControl::OpenPopup("Custom/Popup_SelectCard_Artist", ParamsOf(ticket, cards, isSuccess),
                           ViewControl::TellingResult([closed](auto& result) { closed(result.isX); }));
  });
  done(isX, *isSuccess);
}

}  // namespace

void SelectCardAssist::Open(CardTicket ticket, int32_t groupCode, TicketStepDone done) {
  CoroutineTaskManager::AddTask(Choose(ticket, groupCode, std::move(done)));
}
