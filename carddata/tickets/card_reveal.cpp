#include "carddata/tickets/card_reveal.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/tracking/tracking_control.h"

namespace {

std::string T(int32_t code) { return LocaleControl::GetString(code); }

Shared<CardGetPopup::Params> ParamsOf(const CardReveal& reveal) {
  auto params = std::make_shared<CardGetPopup::Params>();
  params->icon = T(60405001);
  params->title = T(reveal.title);
  params->btnOkText = T(120104001);
  params->btnNextText = T(120104002);
  params->btnEquipText = T(120104003);
  params->touchText = T(120103001);
  params->openNormalSound = AssetControl::SOUND_OPENNORMAL;
  params->openPremiumSound = AssetControl::SOUND_OPENPREMIUM;
  params->receiveWindSound = AssetControl::SOUND_RECIVEWIND;
  params->cardReceiveSound = AssetControl::SOUND_CARDRECIEVE;
  params->equipSound = AssetControl::SOUND_EQUIP;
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

Task Reveal(CardReveal reveal, bool* isEquip) {
  *isEquip = co_await answered<bool>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Card_Get", ParamsOf(reveal), ViewControl::TellingResult([done](auto& result) {
                             auto* cards = dynamic_cast<const CardGetPopup::Result*>(&result);
                             done(cards && cards->isEquip);
                           }));
  });
  TrackingControl::TrackEvent({.category = "08_connecting",
                               .name = "CardPackOpen",
                               .parameter1 = reveal.cardKind,
                               .values = {{"total_value", 1}}});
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
