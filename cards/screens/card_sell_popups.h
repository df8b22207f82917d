#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"

// "Custom/Popup_Card_Sell": whether one card is to be sold, and for how much.
class CardSellPopup : public Popup {
 public:
  struct Params : PopupParams {
    CardLargeViewParams cardParam;
    int32_t price = 0;  // rhythm points
  };

  void OnBuild() override;

  Ref<CardLargeView> card;
  Ref<Label> price;
  FIELDS(CardSellPopup, Popup, card, price)
};

// "Custom/Popup_Card_Sell_Bundle": which cards are to be sold. The opener reads the choices when it has been closed.
class CardSellBundlePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string gradeSelect, gradeSub, limitedTheme, cardLevel, prismCard;
    std::vector<std::string> grade, limited, level, prism;  // what each choice is called
  };

  static Shared<Params> NewParams();  // with all its texts; null: there are none

  int32_t gradeIndex = 0;    // the highest grade: C, B, A
  int32_t limitedIndex = 0;  // 1: limited themes, too
  int32_t levelIndex = 0;    // 0: only those of level 1
  bool isPrism = false;      // prism cards, too

  void OnBuild() override;
  // Of toggles that are named with the value that they stand for.
  void OnValueChangedGrade(Ref<Object> toggle);
  void OnValueChangedLimited(Ref<Object> toggle);
  void OnValueChangedLevel(Ref<Object> toggle);
  void OnValueChangedPrism(Ref<Object> toggle);

  Ref<Label> gradeSelect, gradeSub, limitedTheme, cardLevel, prismCard;
  std::vector<Ref<Label>> gradeText, limitedText, levelText, prismText;
  FIELDS(CardSellBundlePopup, Popup, gradeSelect, gradeSub, limitedTheme, cardLevel, prismCard, gradeText, limitedText,
         levelText, prismText, OnValueChangedGrade, OnValueChangedLimited, OnValueChangedLevel, OnValueChangedPrism)
};
