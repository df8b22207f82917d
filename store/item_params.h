#pragma once
#include "store/store_item.h"

// The products of the store's pages, as their cells show them. Each call makes new records, for the player as he is
// now.
namespace StoreItemParams {

using List = std::vector<Shared<StoreItemParam>>;

List GetRecommendParams(int16_t menu);
List GetDiamondParams();
List GetFreeDiamondParams();
List GetRhythmPointParams();
List GetHeadphoneParams(int16_t menu);
List GetCardPackParams(int16_t menu, std::function<void()> freeAgain);  // freeAgain: the next video can be watched
List GetSpecialParams(int16_t menu);
Shared<InvenExpandStoreItemParam> GetInvenExpandParam();  // null: no room is for sale

// What is left of the product's sale, or of its day. Empty: it has no end, or the page shows none.
std::string UpdateItem(StorePopup::TYPE page, int16_t code);

}  // namespace StoreItemParams
