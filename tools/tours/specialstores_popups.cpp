/*
 * Shows the popups of the special stores one at a time with made-up contents, without a walk
 * through the game. Each Show function fills the parameters of its popup and passes them to Open,
 * which makes sure there is a player and reports the popup's answer through the callback it was
 * given. The table at the end pairs these functions with the layout and text codes expected of
 * them, so a code changed in one place has to be changed in the other.
 */
#include "app/texts/locale.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "net/time_control.h"
#include "specialstores/backgrounds/my_lobby_store_popup.h"
#include "specialstores/offers/screens/popup_list_store_popup.h"
#include "tools/tours/gallery_popups.h"
#include "wallet/user_control.h"

// What the special stores open.
namespace {

using Heard = PopupGallery::Heard;

// The callback holds its own copy of heard, because the popup can be answered after this function
// has returned.
void Open(const char* popup, const Shared<PopupParams>& params, const Heard& heard) {
  if (!UserControl::Me()) UserControl::Open({});  // the player, who owns nothing yet
  ViewControl::OpenPopup(popup, params, ViewControl::Telling([heard] { heard(); }));
}

void ShowBox(const Heard& heard) {
  auto params = std::make_shared<PopupParams>();
  params->btnOkText = T(21700313);
  Open("Custom/Popup_MyShop_Open", params, heard);
}

void ShowOffers(const Heard& heard) {
  auto params = std::make_shared<PopupListStorePopup::Params>();
  params->title = T(63215006);
  params->todayCheckBoxActive = true;
  params->todayCheckBoxLabel = T(63215001);
  // The counter picks the picture and sets the buy count, so the offers show 1, 2 and 3. The
  // second has no period, which puts both kinds side by side. The callbacks stay empty.
  for (int i = 1; i <= 3; i++)
    params->itemParam.push_back(std::make_shared<PopupListStoreItem::Param>(PopupListStoreItem::Param{
        .title = "A chest of diamonds",
        .message = "1,200 diamonds",
        .productPath = PopupGallery::Picture(fmt::format("product/offer_{}_enUS.png", i)),
        .price = "125,000",
        .priceSymbol = "₩",
        .buyCount = i,
        .isPeriod = i != 2,
        .endTime = TimeControl::CurrentTime() + std::chrono::hours(30),
        .BuyClickCallback = {},
        .DetailClickCallback = {},
    }));
  Open("Custom/Popup_PopupListStore", params, heard);
}

void ShowBackgrounds(const Heard& heard) {  // when all are sold out
  auto params = std::make_shared<MyLobbyStorePopup::Params>();
  params->title = T(181413001);
  params->tapAllTitle = T(181413002);
  params->tapEventTitle = T(181413003);
  params->tapLimitTitle = T(181413004);
  params->tapNormalTitle = T(181413005);
  params->sortTypeAllTitle = T(181413028);
  params->noItemTitle = T(181413027);
  Open("Custom/Popup_MyLobby_Store", params, heard);
}

void ShowBackground(const Heard& heard) {
  auto params = std::make_shared<MyLobbyStoreDetailPopup::Params>();
  params->title = T(181413018);
  auto row = std::make_shared<LobbyBgData>();
  // Code 3 here and lobbyBgID 3 below belong together: one row describes the background, the other
  // its sale. Both rows are filled before the Data objects are made from them.
  row->code = 3;
  row->bgName = 900002001;
  row->bgImageLarge = PopupGallery::Picture("lobby/3.jpg")->Url();
  row->productBgColor = row->productFontColor = "FFFFFFFF";
  params->bgData = std::make_shared<LobbyBgDataControl::Data>(row);
  auto offer = std::make_shared<LobbyBgStoreData>();
  offer->lobbyBgID = 3;
  offer->sellType = 1;
  offer->description = 900002001;
  params->bgStoreData = std::make_shared<LobbyBgStoreDataControl::Data>(offer);
  Open("Custom/Popup_MyLobby_StoreDetailInfo", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"a box",        ShowBox,         {"Custom/Popup_MyShop_Open", "", {}, 21700313}             },
      {"offers",       ShowOffers,      {"Custom/Popup_PopupListStore", 63215006, {}, ""}          },
      {"backgrounds",  ShowBackgrounds, {"Custom/Popup_MyLobby_Store", 181413001, {}, ""}          },
      {"a background", ShowBackground,  {"Custom/Popup_MyLobby_StoreDetailInfo", 181413018, {}, ""}},
  };
}};

}  // namespace
