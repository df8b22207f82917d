#pragma once
#include "app/popups/popup.h"
#include "cards/group_item.h"
#include "lobby/screens/my_lobby_view.h"
#include "net/payment_category.h"
#include "specialstores/backgrounds/my_lobby_store_popup.h"
#include "wallet/currencies.h"

// Runs the overlay of the lobby while it is shown: its backgrounds, and what its buttons lead to.
//   my_lobby_assist.cpp   the overlay
//   background_store.cpp  what the store of backgrounds asks, here and in the large store
//   background_group.cpp  the choice of a group there
class MyLobbyAssist {
 public:
  enum class RESULT : int32_t { None, SUCCESS };
  using CompleteCallback = std::function<void(RESULT)>;
  using NewMarkCallback = std::function<void(bool isNew)>;

  // Answers once the backgrounds are there. None: the server doesn't tell which the player owns, and it is closed.
  static void Open(Ref<LobbyMyLobbyView>, bool isNew, CompleteCallback, NewMarkCallback = {});
  static void Close();
  static bool IsOpen();                           // from then on
  static bool IsStarting();                       // and hasn't answered yet
  static void MyLobbyRefresh();                   // shows anew what has changed
  static void MyLobbyNewMarkSetting(bool isNew);  // offers that the player hasn't seen

  // By a link to the store. Answers when it closes; at once outside the lobby.
  static void EventBannerOpenBgStore(std::function<void()> closed);

  // --- The store of backgrounds lists MyLobbyControl::DataList; `index` is a place in it.
  static MyLobbyBgStroreItem::Param StoreItemParamSetting(int32_t index, MyLobbyBgStroreItem::OPEN_TYPE);
  static int32_t DisplayCount();
  static std::string TopCashRefresh(PaymentCash::TYPE);  // what the player has
  static void MyLobbyDataRefresh();                      // it opens: all offers, and the player has seen them now
  static void MyLobbyStoreUpdate(std::function<void()> changed);  // each frame; another sale may have begun

  using TapType = MyLobbyBgStoreTopView::SelectTapType;
  using HaveType = MyLobbyBgStoreTopView::SelectHaveSortType;
  static void DisplayTapSortSetting(TapType, std::function<void()> done);
  static void DisplayHaveSortSetting(HaveType, std::function<void()> done);

  // --- Choosing a group; -1 is all of them. `closed` comes after `chosen`, and without it when nothing was chosen.
  using Chosen = std::function<void(int32_t groupCode)>;
  static void DisplayGroupSortSetting(Ref<class Profile> chosenGroup, std::function<void()> closed, Chosen);
  static void MyLobbySelectGroupOpen(std::vector<Shared<GroupItem>>, std::function<void()> closed, Chosen);

  // --- One offer, and buying it.
  static void OpenMyLobbyStoreDetailPopup(int32_t index, Ref<Popup> lobbyStore, Ref<Popup> mainStore, bool isLobby,
                                          std::function<void()> closed);
  static void OpenMyLobbyStoreDetailPopup(int32_t index, Ref<Popup> lobbyStore, std::function<void()> closed);
  // `hideCallBack`: the popup below should go, since the player owns it now, or not. `callBack`: the flow is over.
  using Told = std::function<void(bool)>;
  static void MyLobbyStoreBuyPopup(Told hideCallBack, Told callBack, Ref<Popup>, int16_t offerCode, bool isRealMoney);
};
