#pragma once
#include "foundation/task_manager.h"
#include "lobby/backgrounds/lobby_bg_data_control.h"
#include "lobby/backgrounds/rules/offer_filter.h"
#include "specialstores/backgrounds/lobby_bg_store_data_control.h"
#include "specialstores/backgrounds/my_lobby_bg_strore_item.h"

// The backgrounds that the player owns, those that follow each other in the lobby, and the offers of new ones. Open
// while the lobby's overlay or the store is.
class MyLobbyControl {
 public:
  using Answer = std::function<void(int32_t result)>;  // 1000 or the server's code
  using Offer = Shared<LobbyBgStoreDataControl::Data>;
  using Offers = std::vector<Offer>;

  static void Open();
  static void Close();

  // --- What the player owns.
  static void getMyLobbyBgList(Answer);         // asks the server, after Open
  static void AddMyLobbBgList(int32_t bgCode);  // that came as a reward
  static bool IsHaveBgState(int32_t bgCode);

  // --- The slideshow. The server's list changes; the caller changes UserControl::MyLobbySlide.
  static void changeLobbyBgList(Answer, int32_t bgCode, bool equip);  // without an answer nobody waits for it
  static void changeMyLobbyBg(Answer, int16_t bgCode);                // the one on the player's card
  static Task RefreshMyBG(std::function<void()> done);                // loads its pictures, if it has changed
  static inline bool UpdateMyEquipBG = true;                          // it has
  static const std::vector<Shared<Texture>>& MyEquipBGList();         // in the order in which they are shown
  static inline int32_t SlideAppearTime = 2;                          // seconds that each stands
  static inline int32_t MaxEquipBGCount = 5;
  static inline bool ARICon = false;  // the overlay has a way to AR

  // --- Offers.
  using TapSortType = OfferFilter::Tap;
  using HaveSortType = OfferFilter::Have;
  using GroupSortType = OfferFilter::Group;
  static void RefreshDisplay();  // for the present time
  static const Offers& SortSetting(TapSortType, HaveSortType, GroupSortType);
  static const Offers& SortSetting(int32_t menu, HaveSortType, GroupSortType);  // those of a menu of the store
  static const Offers& SortSetting(const OfferFilter&);                         // as they were chosen before
  static void SortTypeReset();                                                  // all of them
  static const Offers& DataList();                                              // of the last SortSetting
  static const OfferFilter& Chosen();                                           // by it
  static void SetSelectedGroupId(int32_t groupCode);                            // -1: none
  static int32_t SelectedGroupId();
  static Offer FindBgStoreData(int16_t offerCode);
  static Offer FindBgStoreDataFromBgCode(int16_t bgCode);  // these two are null when there is none

  static void RefreshNewItem();  // the player has seen all that are shown now
  static void SetNewItem(bool isSeen, int16_t offerCode);
  static bool GetNewItem(int16_t offerCode);

  // --- Buying one. The price is taken by the caller.
  static void buyLobbyBgItem(Answer, int16_t offerCode);
  static void buyLobbyBgItem_IAP(Answer, Offer);  // tells the player how it ended when it failed
  static void OpenBgReward(Offer, std::function<void()> closed);
  static MyLobbyBgStroreItem::Param GetMyLobbyBgStoreItemParm(const LobbyBgStoreDataControl::Data&,
                                                              MyLobbyBgStroreItem::OPEN_TYPE);
};
