#pragma once
#include "app/popups/popup.h"
#include "cards/tickets/theme_cards_view.h"
#include "ui/screen/rotation_lock.h"

// The player chooses a card: from a list of themes, then in large, and over the whole screen for a device that is held
// upright. Its heirs know what there is to choose from, and what the choice is for.
class CardChoicePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string laterButton, portraitOkText;
    bool isOpenFromStore = false;  // and not from the mailbox, where the choice waits
  };

  void OnBuild() override;
  void OnBack() override;  // to the page before; closes the list
  void OnClose() override;

  virtual void OnUse() {}
  void OnDetail();
  void OnDetailOk() { Show(Page::Card); }
  void OnChooseAgain();
  virtual void OnLater() { OnX(); }

  Ref<Object> list, choice, portrait;
  Ref<Object> rows;
  Ref<ThemeCardsView> rowTemplate;
  Ref<CardLargeView> card, portraitCard;
  ButtonCache btnUse, btnDetail, btnLater, btnPortraitOk;
  FIELDS(CardChoicePopup, Popup, list, choice, portrait, rows, rowTemplate, card, portraitCard, btnUse, btnDetail,
         btnLater, btnPortraitOk, OnUse, OnDetail, OnDetailOk, OnChooseAgain, OnLater)

 protected:
  enum class Page { List, Card, Portrait };
  using Popup::Show;
  void Show(Page);
  Page ShownPage() const { return page_; }

  void AddTheme(ThemeCardsView::Params);
  int32_t ChosenCard() const { return code_; }
  CardGrade grade = CardGrade::C;  // that the cards will have

  // The message brings that card, and stays when the server refuses.
  static Task TakeFromMessage(Ref<CardChoicePopup>, int64_t message, int32_t card, bool isLimited);

 private:
  Page page_ = Page::List;
  std::vector<Ref<Object>> made_;  // rows
  int32_t code_ = 0;
  std::optional<RotationLock> rotation_;  // while the portrait shows

  void Choose(int32_t code);
};
