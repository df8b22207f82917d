/*
 * Opens the popups of the player's lobby with sample contents: the choice of what it shows, the
 * news and the memberships. The functions hand heard straight to OpenPopup, since it accepts
 * arguments of the kinds it can describe and adds nothing for the popup itself. The table at the
 * end pairs them with the texts that the walk expects.
 */
#include "app/popups/notices/purchase.h"
#include "app/records/purchase.h"
#include "app/texts/locale.h"
#include "foundation/format.h"
#include "lobby/news/screens/event_banners_popup.h"
#include "lobby/screens/my_lobby_config_popup.h"
#include "stage/game_control.h"
#include "tools/tours/gallery_popups.h"

// What the player's lobby opens.
namespace {

using Heard = PopupGallery::Heard;

void ShowChoices(const Heard& heard) {
  auto params = std::make_shared<MyLobbyConfigPopup::Params>();
  params->title = T(181412010);
  params->btnCancelText = T(40404105);
  params->btnOkText = T(40404106);
  params->liveThemeOpen = true;
  params->liveThemeNoTitle = T(181412020);
  // A row joins four texts to the GameControl state that belongs to it. Rows can't be reordered
  // without moving both.
  params->choices = {
      {{T(181412011), T(181412014), T(181412017), T(181412019)}, GameControl::MyLobbyLiveThemeState},
      {{T(181412012), T(181412015), T(181412017), T(181412019)}, GameControl::MyLobbyEmblemState   },
      {{T(181412013), T(181412016), T(181412021), T(181412022)}, GameControl::MyLobbyTypeState     },
  };
  ViewControl::OpenPopup("Custom/Popup_MyLobby_Config", params, heard);
}

void ShowNews(const Heard& heard) {  // on a day without any
  auto params = std::make_shared<EventBannersPopup::Params>();
  params->title = T(21705003);
  ViewControl::OpenPopup("Custom/Popup_EventBanners", params, heard);
}

void ShowMemberships(const Heard& heard) {
  auto params = std::make_shared<MembershipPopupParams>();
  params->title = T(70001004);
  // Names, days and icons are separate lists that belong together by position, so each turn adds
  // one to all three: 3 days at place 0, 28 at place 1.
  for (int32_t days : {3, 28}) {
    params->names.push_back("Diamond membership");
    params->remainDays.push_back(Text::Format(T(70001005), days));
    params->iconPath.push_back(PopupGallery::Picture("product/goods_9_enUS.png"));
  }
  ViewControl::OpenPopup("Custom/Popup_Info_Membership", params, heard);
}

// Looks take OK before Cancel, the reverse of the order in ShowChoices: 40404106 is OK there too.
PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"what the lobby shows", ShowChoices,     {"Custom/Popup_MyLobby_Config", 181412010, {}, 40404106, 40404105}},
      {"no news",              ShowNews,        {"Custom/Popup_EventBanners", 21705003, {}, ""}                   },
      {"memberships",          ShowMemberships, {"Custom/Popup_Info_Membership", 70001004, {}, ""}                },
  };
}};

}  // namespace
