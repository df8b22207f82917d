#pragma once
#include "app/ports/port.h"
#include "net/enums.h"

// The store and purchases.
namespace Ports {

inline Port<void()> ZVP_Open{"ZVP_Open"}, ZVP_Close{"ZVP_Close"};
inline Port<bool()> StoreAssist_IsViewingStore{"StoreAssist_IsViewingStore"};
inline Port<bool()> StoreAssist_HasInstance{"StoreAssist_HasInstance"};  // a store was opened and not closed
inline Port<void()> StoreAssist_ResetAudio{"StoreAssist_ResetAudio"};

enum class StoreTab : int32_t { NewBanner, Recommend, Diamond, CardPack, RhythmPoint, Headphone, InvenExpand, Special };
using StoreEvent = std::function<void()>;
// Without a category or menu: PaymentCategory::MAX and -1.
inline Port<void(StoreTab, StoreEvent closed, StoreEvent loaded, PaymentCategory, int32_t menuCode)> StoreAssist_Open{
    "StoreAssist_Open"};
inline Port<void(std::string file)> StorePopup_SetBgmShop{"StorePopup_SetBgmShop"};

}  // namespace Ports
