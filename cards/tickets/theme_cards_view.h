#pragma once
#include "carddata/widgets/card_view.h"

// The cards of one theme, those with a prism apart where the layout has a place for them.
class ThemeCardsView : public View {
 public:
  struct Card {
    int32_t code = 0;
    CardSmallViewParams view;
  };
  struct Params {
    std::string name;              // at the left
    Shared<DownloadPath> picture;  // at the right; null: there is none
    std::vector<Card> cards;
    std::function<void(int32_t code)> clickAction;
  };
  using View::Refresh;
  void Refresh(const Params&);  // once: it has no cards before

  Ref<Label> artistName;
  Ref<RawImage> themeName;
  Ref<Object> cards, prismCards;
  Ref<CardSmallView> cardTemplate;
  FIELDS(ThemeCardsView, View, artistName, themeName, cards, prismCards, cardTemplate)
};
