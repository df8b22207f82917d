#pragma once
#include "app/viewdata/params.h"
#include "carddata/master/card_control.h"
#include "net/enums.h"
#include "specialstores/backgrounds/my_lobby_store_popup.h"
#include "specialstores/packs/artist_pack_item.h"
#include "store/products/store_menu_control.h"
#include "store/screens/store_news_view.h"
#include "store/store_popup.h"

// The one way into the store. Every callback runs when the window or popup has been closed.
class StoreAssist {
 public:
  using Done = std::function<void()>;

  static void Open(StorePopup::TYPE, Done callback = {}, Done loadedCallback = {},
                   PaymentCategory category = PaymentCategory::MAX, int16_t code = -1);
  static bool IsViewingStore();
  static inline Event<bool> OnStoreOpen;                          // true when it opens, false when it closes
  static void SelectMenu(const Shared<StoreMenuControl::Data>&);  // in the open window
  static void SelectMenu(StorePopup::TYPE);                       // the first of that type

  // --- Rewards for points that purchases bring.
  static void ClaimPointRewards(Done);   // after such a purchase: all that are full, one after the other
  static void GetPointRewardItem(Done);  // the one that PointRewardControl was told of last
  static CardSmallViewParams GetCollectionCardViewData(const CardControl::Data&);  // as the present choice offers it

  // --- Choices that rewards and messages bring.
  static void OpenPointRewardSelectPopup(bool isOpenFromStore, Done);
  static void OpenEventSelectCard(int32_t ticketCode, Done);  // asks whether the ticket is to be used now
  static void OpenEventSelectCard(bool isOpenFromStore, Done);
  static CardSmallViewParams GetEventSelectCardViewData(const CardControl::Data&);  // as that ticket offers it

  // --- Artist packs, by the code of their offer.
  static void OnClickArtistPackCell(int16_t offer);   // to buy it
  static void OnClickArtistPackEquip(int16_t offer);  // to use its pack, or no longer
  static void OnClickArtistPackDetail(int16_t offer, ArtistPackItem::TYPE touched, Done);
  static void ProcessEquipArtistPack(int16_t pack, bool isEquip, std::function<void(bool isOk)>);

  // --- What the window asks.
  static void SetNewsItem(const std::function<void(std::vector<StoreNewsView::Param>)>&);
  static void CheckNewMark(int16_t menu);  // the player has seen it
  static void MyLobbyDataRefresh();        // it closes: the lobby behind it shows what was bought

  // --- Its backgrounds: those of a menu, of them what the player owns or not, or those of a group that he chooses.
  // MyLobbyAssist tells how many are left, and what their cells show.
  using HaveType = MyLobbyBgStoreTopView::SelectHaveSortType;
  static void OnClickBGStoreItem(int32_t index);  // one of them, by its place in the list
  static void DisplayTapSortSetting(int16_t menu, const Done&);
  static void DisplayHaveSortSetting(HaveType, const Done&);
  static void DisplayGroupSortSetting(Ref<class Profile> chosenGroup, Done closed,
                                      std::function<void(int32_t groupCode)> chosen);  // -1: of all
};
