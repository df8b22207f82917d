#pragma once
#include "carddata/widgets/marked_card_view.h"
#include "cards/book/rules/card_rows.h"

// The cards in one row of a list. Each is made when it is first needed, and then shows whatever the row shows next.
class CardGrid {
 public:
  using Card = Ref<CardCollectionView>;
  using Records = std::vector<std::optional<CardCollectionView::Params>>;  // none: its card is missing from the row

  // A copy of `itemType` for each record, named with its place. Those that show follow each other without a gap.
  void Show(const Ref<Object>& itemType, const CardRows&, const Records&, bool withMarks);
  const std::vector<Card>& Cards() const { return cards_; }  // by place; null where no row has had one

 private:
  std::vector<Card> cards_;
};
