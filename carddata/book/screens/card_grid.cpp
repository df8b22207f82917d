/*
 * Shows a list of records as cards, cloning the pattern only when there are more records than ever
 * before; surplus cards are hidden and kept.
 */
#include "carddata/book/screens/card_grid.h"

void CardGrid::Show(const Ref<Object>& itemType, const CardRows& rows, const Records& records, bool withMarks) {
  while (cards_.size() < records.size()) {
    auto item = itemType->clone(itemType->parent());
    item->name = std::to_string(cards_.size());
    cards_.push_back(item->get<CardCollectionView>());
  }
  // Counts only filled records, so an empty one leaves no gap: of A, empty, B, the card B takes
  // the second place.
  int32_t shown = 0;
  for (size_t i = 0; i < cards_.size(); ++i) {
    auto& record = i < records.size() ? records[i] : std::nullopt;
    cards_[i]->object()->setActive(record.has_value());
    if (!record) continue;
    cards_[i]->object()->setAnchoredPosition(rows.PlaceOf(shown++));
    withMarks ? cards_[i]->RefreshWithMark(*record) : cards_[i]->Refresh(*record);
  }
}
