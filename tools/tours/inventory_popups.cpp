/*
 * Opens the popups for selling cards and for choosing a theme, with made-up cards. Show fills a
 * single card and serves both the sale and the rows of themes, so they agree in tier and level.
 * The table at the end tells the walk which texts to expect; where a popup has a code of its own,
 * they come from PopupTexts.
 */
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/screens/card_sell_popups.h"
#include "cards/screens/select_theme_popup.h"
#include "tools/tours/gallery_popups.h"

// The popups around the player's cards, with made-up contents.
namespace {

using Heard = PopupGallery::Heard;

constexpr auto PictureOf = &PopupGallery::Picture;

template <class Params>
void Show(Params& card, int32_t artist) {
  // The type of the params decides the picture: artist 3 gives card/801_3_large.jpg for
  // CardLargeViewParams and card/801_3_small.jpg for others.
  bool isLarge = std::same_as<Params, CardLargeViewParams>;
  card.photoPath = PictureOf(fmt::format("card/801_{}_{}.jpg", artist, isLarge ? "large" : "small"));
  card.tier = CardGrade::A;
  card.level = 3, card.maxLevel = 5;
}

void ShowSale(const Heard& heard) {
  auto params = std::make_shared<CardSellPopup::Params>();
  params->title = T(50602001);
  params->message = T(50603001);
  params->btnOkText = T(50604001);
  params->btnCancelText = T(50604002);
  params->price = 1200;
  Show(params->cardParam, 3);
  ViewControl::OpenPopup("Custom/Popup_Card_Sell", params, heard);
}

void ShowSaleOfMany(const Heard& heard) {
  ViewControl::OpenPopup("Custom/Popup_Card_Sell_Bundle", CardSellBundlePopup::NewParams(), heard);
}

void ShowThemes(const Heard& heard) {
  // Static, because the callback below hands out references to these rows after this function has
  // returned.
  static std::vector<SelectThemeCellView::Param> rows;
  // Starts over on each opening, as the walk opens the popup several times.
  rows.assign(3, {});
  for (size_t i = 0; i < rows.size(); ++i) {
    auto& row = rows[i];
    row.equipThemeText = T(40103055);
    row.themePath = PictureOf(fmt::format("theme/{}_large.png", 801 + i));
    row.isHaveCard = i < 2;
    row.isAllEquip = row.isLock = row.isLeaderTheme = i == 0;
    row.cardParam.resize(7);
    for (int32_t artist = 0; artist < 7; ++artist) {
      auto& card = row.cardParam[size_t(artist)].emplace();
      Show(card, artist + 1);
      // The first theme has no gray card, the second has three, at artist 4 to 6 counted from
      // zero, and the third has only gray ones.
      card.isGray = i == 2 || (i == 1 && artist > 3);
    }
  }
  auto params = std::make_shared<SelectThemePopup::Params>();
  params->title = PopupTexts::TitleOf(2052);
  params->themeCount = int32_t(rows.size());
  params->maxMemberCount = 7;
  // The "auto&" is needed: without it the lambda would return a copy of the row.
  params->eventCallback = [](int32_t row) -> auto& { return rows[size_t(row)]; };
  ViewControl::OpenPopup("Custom/Popup_Theme_Select", params, heard);
}

// For code 57 the button at index 1 is OK and the one at index 0 is Cancel, so they stand here in
// reverse.
PopupGallery popups{[]() -> PopupGallery::Entries {
  using PopupTexts::TitleOf, PopupTexts::ButtonOf;
  return {
      {"a card is sold",      ShowSale,   {"Custom/Popup_Card_Sell", 50602001, {50603001}, 50604001, 50604002}             },
      {"many cards are sold",
       ShowSaleOfMany,                    {"Custom/Popup_Card_Sell_Bundle", TitleOf(57), {}, ButtonOf(57, 1), ButtonOf(57)}},
      {"themes of a group",   ShowThemes, {"Custom/Popup_Theme_Select", TitleOf(2052), {}, ""}                             },
  };
}};

}  // namespace
