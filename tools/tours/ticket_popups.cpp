#include "cards/tickets/screens/ticket_popups.h"

#include "app/texts/locale.h"
#include "carddata/card_get_popup.h"
#include "cards/tickets/screens/select_card_popup.h"
#include "foundation/format.h"
#include "net/time_control.h"
#include "store/points/screens/point_reward_card_select_popup.h"
#include "tools/tours/gallery_popups.h"

// Where players choose cards for tickets and points, and see what they get.
namespace {

using Heard = PopupGallery::Heard;

constexpr int32_t members = 5;

template <class Params>
Params Card(int32_t theme, int32_t artist) {
  auto size = std::same_as<Params, CardLargeViewParams> ? "large" : "small";
  Params card;
  card.photoPath = PopupGallery::Picture(fmt::format("card/{}_{}_{}.jpg", 801 + theme, artist, size));
  card.tier = CardGrade::A;
  card.level = 3, card.maxLevel = 5;
  return card;
}

void ShowCards(const Heard& heard) {
  constexpr int32_t each = 4;
  auto params = std::make_shared<SelectCardPopup::Params>();
  params->title = T(60405002);
  params->btnCancelIsImage = true;
  params->itemCount = members * each;
  params->continuesArtist = [](int32_t index) { return index % each != 0; };
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& object) {
    auto item = object->get<SelectCardItem>();
    item->UpdateCard(Card<CardSmallViewParams>(index % each, index / each + 1));
    if (index == 2) item->UpdateLock(TimeControl::CurrentTime() + std::chrono::hours(50), T(21704005));
  };
  params->createArtistCallback = [](auto&&, int32_t index, const Ref<EachArtist>& header) {
    header->UpdateArtistName("Ruon", PositionType::VOCAL);
    header->UpdateTicketCount(index == 0 ? Text::Format(T(21704003), "A", 3) : "");
  };
  ViewControl::OpenPopup("Custom/Popup_SelectCard_Artist", params, heard);
}

void ShowChosen(const Heard& heard) {
  auto params = std::make_shared<SelectCardDetailPopup::Params>();
  params->title = T(60405002);
  params->btnOkText = T(60405003);
  params->btnCancelText = T(60405004);
  params->createItemCallback = [](auto&&, const Ref<Object>& contents) {
    EngineExtension::FindComponent<CardLargeView>(contents, "Card/CardLarge")->Refresh(Card<CardLargeViewParams>(1, 1));
  };
  ViewControl::OpenPopup("Custom/Popup_SelectCard_Detail", params, heard);
}

void ShowTicket(const Heard& heard) {
  auto params = std::make_shared<SpecialCardTicketPopup::Params>();
  params->title = T(31052001);
  params->message = Text::Format(T(21704018), 10);
  params->btnOkText = T(40404106);
  params->btnCancelText = T(40404105);
  params->ticketCount = "12";
  params->emblemImagePath = PopupGallery::Picture("emblem/1.png");
  params->groupName = "Rakarin";
  ViewControl::OpenPopup("Custom/Popup_Ticket", params, heard);
}

void ShowPack(const Heard& heard) {
  auto params = CardGetPopup::NewParams();
  params->title = T(21704024);
  params->itemType = CardGetPopup::TYPE::Premium;
  params->iconPath = PopupGallery::Picture("product/goods_9_enUS.png");
  for (int32_t artist = 1; artist <= members; ++artist)
    params->itemParams.push_back(Card<CardLargeViewParams>(1, artist));
  ViewControl::OpenPopup("Custom/Popup_Card_Get", params, heard);
}

void ShowRewards(const Heard& heard) {
  auto params = std::make_shared<PointRewardCardSelectPopup::Params>();
  params->title = T(181471003);
  params->laterButton = T(181471004);
  params->portraitOkText = T(21600000);
  auto fill = [](const Ref<Popup>& popup) {
    auto rewards = popup.as<PointRewardCardSelectPopup>();
    for (int32_t theme : {1, 2}) {
      ThemeCardsView::Params row;
      row.name = "Rakarin";
      row.picture = PopupGallery::Picture(fmt::format("theme/{}_large.png", 800 + theme));
      for (int32_t artist = 1; artist <= members; ++artist)
        row.cards.push_back({artist, Card<CardSmallViewParams>(theme, artist)});
      auto view = rewards->rowTemplate->object()->clone(rewards->rows);
      view->setActive(true);
      view->get<ThemeCardsView>()->Refresh(row);
    }
  };
  ViewControl::OpenPopup("Custom/Popup_PointReward", params, heard, fill);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"cards for a ticket", ShowCards, {"Custom/Popup_SelectCard_Artist", 60405002, {}, ""}},
      {"is it this card?", ShowChosen, {"Custom/Popup_SelectCard_Detail", 60405002, {}, 60405003, 60405004}},
      {"use tickets?",
       ShowTicket, {"Custom/Popup_Ticket", 31052001, {Text::Format(T(21704018), 10)}, 40404106, 40404105}},
      {"a pack of cards", ShowPack, {"Custom/Popup_Card_Get", 21704024, {}, ""}, "cards"},
      {"cards for points", ShowRewards, {"Custom/Popup_PointReward", 181471003, {}, ""}},
  };
}};

}  // namespace
