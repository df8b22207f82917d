#include "cards/tickets/card_reveal.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/inventory_control.h"
#include "device/tracking/business_events.h"

namespace {

Shared<CardGetPopup::Params> ParamsOf(const CardReveal& reveal) {
  auto params = CardGetPopup::NewParams();
  params->icon = T(60405001);
  params->title = T(reveal.title);
  params->btnEquipText = T(120104003);
  params->itemType = reveal.type;
  params->iconPath = reveal.pack;
  params->state = OpenCardOneView::STATE::Select;
  params->cardKind = reveal.cardKind;
  auto product = reveal.ticket.Product();
  for (auto& card : reveal.cards)
    params->itemParams.push_back(ViewControl::SetCardLarge(*card, CardGrade(product->Grade()), product->Level()));
  return params;
}

}  // namespace

answered<Granted> GrantedBy(std::function<void(std::function<void(int32_t, const ProvideList&)>)> request) {
  LoadingIndicator::Active();
  return answered<Granted>([request = std::move(request)](auto done) {
    request([done](int32_t result, const ProvideList& rewards) {
      LoadingIndicator::Complete();
      done(Granted{result, rewards});
    });
  });
}

Task Reveal(CardReveal reveal, bool* isEquip) {
  *isEquip = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Card_Get", ParamsOf(reveal), ViewControl::TellingResult([done](auto& result) {
                             auto* cards = dynamic_cast<const CardGetPopup::Result*>(&result);
                             done(cards && cards->isEquip);
                           }));
  });
  TrackingBusinessControl::SendCardPackOpen(reveal.cardKind);
}

CardControl::DataList CardsOf(const ProvideList& rewards) {
  CardControl::DataList cards;
  for (auto& reward : rewards)
    for (auto& record : reward->ToCard())
      if (auto card = CardControl::Find(record.cardID)) cards.push_back(card);
  return cards;
}

void EquipBetterOnes(const ProvideList& rewards) {
  InventoryControl::CardItems cards;
  for (auto& reward : rewards)
    for (auto& record : reward->ToCard())
      if (auto card = InventoryControl::FindToCardItem(record.objectID)) cards.push_back(card);
  InventoryControl::AutoEquipCard(cards, [] {});
}
