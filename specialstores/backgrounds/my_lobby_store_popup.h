#pragma once
#include "app/popups/popup.h"
#include "lobby/backgrounds/lobby_bg_data_control.h"
#include "specialstores/backgrounds/lobby_bg_store_data_control.h"
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"

// The store of backgrounds as a popup of its own, "Custom/Popup_MyLobby_Store". MyLobbyAssist tells it what it lists.
struct MyLobbyStorePopup {
  struct Params : PopupParams {
    std::string tapAllTitle, tapEventTitle, tapLimitTitle, tapNormalTitle;  // kinds of sale
    std::string sortGroupSelectTitle, sortTypeAllTitle, sortNotHaveTitle;
    std::string sortButtonAllTitle, sortButtonHaveTitle, sortButtonNotHaveTitle;  // what the player owns, or not
    std::string noItemTitle;
    std::function<MyLobbyBgStroreItem::Param(int32_t index, MyLobbyBgStroreItem::OPEN_TYPE)> getParamCallBack;
  };
};

struct MyLobbyBgStoreTopView {  // what its upper bar offers
  enum class SelectTapType : int32_t { ItemAll, ItemEvent, ItemLimit, ItemNormal };
  enum class SelectHaveSortType : int32_t { SortAll, SortHave, SortNotHave };
};

// One offer, "Custom/Popup_MyLobby_StoreDetailInfo".
struct MyLobbyStoreDetailPopup {
  struct Params : PopupParams {
    Shared<LobbyBgDataControl::Data> bgData;
    Shared<LobbyBgStoreDataControl::Data> bgStoreData;
    Ref<Popup> storePopup;          // that it was opened from: the backgrounds' own,
    Ref<Popup> mainStorePopup;      // or the large store
    bool isLobby = false;           // the lobby sells it, not the large store
    bool leaderToggleInit = false;  // it stands on the player's card
    // Asks for another state of that. `done` hears the state that the switch must show.
    std::function<void(bool isOn, std::function<void(bool isOn)> done)> leaderToggleCallback;
  };
};
