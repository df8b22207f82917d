#pragma once
#include "store/store_control.h"

// Tells whoever studies the game what was bought.
namespace PurchaseTracking {

// --- For the game's own currencies.
void Bought(const RecommendStoreControl::Data&, const ProvideList&);
void Bought(const RhythmPointStoreControl::Data&, const ProvideList&);
void Bought(const HeadphoneStoreControl::Data&, const ProvideList&);
void Bought(const CardStoreControl::Data&);
void Bought(const SpecialStoreControl::Data&);
void Bought(const CardInvenExpandStoreControl::Data&);
void Bought(const ArtistStoreDataControl::Data&);

// --- For real money.
void Paid(const DiamondStoreControl::Data&, const PurchaseResult&);
void Paid(const RecommendStoreControl::Data&, const PurchaseResult&);
void Paid(const ArtistStoreDataControl::Data&, const PurchaseResult&);
void Paid(const PopupListStoreControl::Data&, const PurchaseResult&);

}  // namespace PurchaseTracking
