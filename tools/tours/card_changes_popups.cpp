/*
 * Opens the popups around a single card with fixed texts and one photo, which Picture supplies
 * wherever a card is needed. Each function builds its parameters and opens the popup, handing
 * `heard` on; the two enhancement popups share one function and differ in path, title and one
 * text. The list at the end ties each function to the path and the texts of its popup, so text ids
 * that occur in both have to be changed together.
 */
#include "app/records/reward.h"
#include "app/texts/locale.h"
#include "carddata/card_info_popup.h"
#include "cards/screens/card_intensify_popup.h"
#include "cards/screens/theme_exchange_popup.h"
#include "tools/tours/gallery_popups.h"

// What shows, changes or exchanges one card.
namespace {

using Heard = PopupGallery::Heard;

CardLargeViewParams Picture() {
  CardLargeViewParams params;
  params.photoPath = PopupGallery::Picture("card/801_1_large.jpg");
  return params;
}

// `title` and `way` are text ids, not texts; T turns them into strings here. The path given as
// `name` has to be the one in the matching entry.
void ShowEnhancement(const Heard& heard, const char* name, int32_t title, int32_t way) {
  auto params = std::make_shared<CardIntensifyPopup::Params>();
  params->title = T(title);
  params->btnOkText = T(120204001);
  params->btnCancelText = T(120204002);
  params->powerupText = T(way);
  params->selectedCardParams = Picture();
  // The slot number is ignored, so every material shows the same photo, however many slots the
  // popup asks for.
  params->materialCardParams = [](size_t) { return Picture(); };
  ViewControl::OpenPopup(name, params, heard);
}
void ShowEnhancementOfOthers(const Heard& heard) {
  ShowEnhancement(heard, "Custom/Popup_Card_Intensify", 120202001, 120204004);
}
void ShowEnhancementOfR(const Heard& heard) {
  ShowEnhancement(heard, "Custom/Popup_Card_Intensify_R", 120202003, 50504003);
}

void ShowExchange(const Heard& heard) {
  auto params = std::make_shared<ThemeExchangePopup::Params>();
  params->title = PopupTexts::TitleOf(0);
  params->message = PopupTexts::MessageOf(0);
  // Button 0 is the one that cancels, 1 confirms and 2 exchanges. The entry uses ButtonOf(0) for
  // its last text, so this order matters there too.
  params->btnCancelText = PopupTexts::ButtonOf(0);
  params->btnOkText = PopupTexts::ButtonOf(0, 1);
  params->btnExchangeText = PopupTexts::ButtonOf(0, 2);
  params->cardParam = Picture();
  ViewControl::OpenPopup("Custom/Popup_Theme_Exchange", params, heard);
}

void ShowInfo(const Heard& heard) {
  // Starts from what NewParams fills in and adds the artist's details. The title and button text
  // named in the entry are not set here.
  auto params = CardInfoPopup::NewParams(nullptr, Picture());
  params->artist = "Rakarin";
  params->birthday = "05.06";
  params->debutDay = "2019.03.02";
  params->debutWork = "Northern Lights over the City";
  params->videoOn = params->card3DOn = true;
  ViewControl::OpenPopup("Custom/Popup_Card_Info", params, heard);
}

void ShowCollections(const Heard& heard) {
  auto params = std::make_shared<SelectMyCollectionPopupParams>();
  params->title = T(31015012);
  params->liveThemeBookText = T(31015013);
  params->cardBookText = T(31015005);
  params->cardBookNewMark = true;
  ViewControl::OpenPopup("Custom/Popup_MyCollection_Index", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  using PopupTexts::ButtonOf, PopupTexts::MessageOf, PopupTexts::TitleOf;
  // The text of a cancel button goes in the fifth place, with the fourth left empty; "about a
  // card" has its button text in the fourth.
  return {
      {"enhancement",      ShowEnhancementOfOthers, {"Custom/Popup_Card_Intensify", 120202001, {}, "", 120204002}               },
      {"enhancement of R", ShowEnhancementOfR,      {"Custom/Popup_Card_Intensify_R", 120202003, {}, "", 120204002}             },
      {"another theme",    ShowExchange,            {"Custom/Popup_Theme_Exchange", TitleOf(0), {MessageOf(0)}, "", ButtonOf(0)}},
      {"about a card",     ShowInfo,                {"Custom/Popup_Card_Info", 50403011, {}, 50403012}                          },
      {"collections",      ShowCollections,         {"Custom/Popup_MyCollection_Index", 31015012, {}, ""}                       },
  };
}};

}  // namespace
