#pragma once
#include "app/ports/port.h"
#include "app/records/purchase.h"
#include "net/enums.h"

// The store and purchases.
namespace Ports {

inline Port<void()> ZVP_Open{"ZVP_Open"}, ZVP_Close{"ZVP_Close"};
inline Port<bool()> StoreAssist_IsViewingStore{"StoreAssist_IsViewingStore"};
inline Port<bool()> StoreAssist_HasInstance{"StoreAssist_HasInstance"};  // a store was opened and not closed
inline Port<void()> StoreAssist_ResetAudio{"StoreAssist_ResetAudio"};

enum class StoreTab : int32_t {
  None = -1,
  NewBanner,
  Recommend,
  Diamond,
  CardPack,
  RhythmPoint,
  Headphone,
  InvenExpand,
  Special,
  MyStore,
  BGStore,
  ArtistPack,
  PopupStore,
  SelectCard,
  FreeDiamond = 14,
};
using StoreEvent = std::function<void()>;
// Without a category or menu: PaymentCategory::MAX and -1.
inline Port<void(StoreTab, StoreEvent closed, StoreEvent loaded, PaymentCategory, int32_t menuCode)> StoreAssist_Open{
    "StoreAssist_Open"};

// --- What the popups around purchases ask.
inline Port<void(std::function<void(int32_t result)>)> StoreControl_GetMembership{"StoreControl_GetMembership"};
struct CardPackYear {
  std::string Name;  // code of its text
  Shared<DownloadPath> iconPath;
};
inline Port<std::optional<CardPackYear>(int32_t product)> CardPackYearControl_Find{"CardPackYearControl_Find"};
inline Port<void()> RecommendStoreControl_UpdateDisplayList{"RecommendStoreControl_UpdateDisplayList"};
inline Port<bool()> RecommendStoreControl_IsAnyListed{"RecommendStoreControl_IsAnyListed"};
inline Port<void(Ref<Popup> store, bool isAlign, int32_t jumpIndex)> StorePopup_SetCurrentItems{
    "StorePopup_SetCurrentItems"};
// Of the menus beside that one, once they are refreshed, the first listed. Nothing: there is no such menu.
inline Port<std::optional<StoreTab>(int16_t menu)> StoreMenuControl_FirstTab{"StoreMenuControl_FirstTab"};
inline Port<void(int32_t attendanceType, std::function<void()> closed)> PopupListStoreAssist_Open{
    "PopupListStoreAssist_Open"};

}  // namespace Ports
