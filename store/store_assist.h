#pragma once
#include "net/enums.h"
#include "store/products/store_menu_control.h"
#include "store/store_popup.h"

// The one way into the store. Every callback runs when the window or popup has been closed.
class StoreAssist {
 public:
  using Done = std::function<void()>;

  static void Open(StorePopup::TYPE, Done callback = {}, Done loadedCallback = {},
                   PaymentCategory category = PaymentCategory::MAX, int16_t code = -1);
  static bool IsViewingStore();
  static inline Event<bool> OnStoreOpen;  // true when it opens, false when it closes
  static void SelectMenu(const Shared<StoreMenuControl::Data>&);  // in the open window

  // --- Choices that rewards and messages bring.
  static void GetPointRewardItem(Done);  // claims the reward that PointRewardControl holds
  static void OpenPointRewardSelectPopup(bool isOpenFromStore, Done);
  static void OpenEventSelectCard(int32_t ticketCode, Done);  // asks whether the ticket is to be used now
  static void OpenEventSelectCard(bool isOpenFromStore, Done);
};
