/*
 * Keeps the cards of a row for reuse and makes a new one only when a place gets its first record.
 */
#include "cards/book/screens/card_grid.h"

void CardGrid::Show(const Ref<Object>& itemType, const CardRows& rows, const Records& records, bool withMarks) {
  cards_.resize(std::max(cards_.size(), records.size()));
  int32_t shown = 0;
  // Runs past the records too, so that cards left over from a longer row are hidden.
  for (size_t i = 0; i < cards_.size(); ++i) {
    bool isThere = i < records.size() && records[i];
    auto& card = cards_[i];
    if (isThere && !card) {
      auto item = itemType->clone(itemType->parent());
      item->name = std::to_string(i);
      card = item->get<CardCollectionView>();
    }
    if (card) card->object()->setActive(isThere);
    if (!isThere) continue;
    // Records at places 0 and 2 take positions 0 and 1.
    card->object()->setAnchoredPosition(rows.PlaceOf(shown++));
    withMarks ? card->RefreshWithMark(*records[i]) : card->Refresh(*records[i]);
  }
}
