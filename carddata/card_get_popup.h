#pragma once
#include "app/popups/popup.h"
#include "carddata/screens/appear_card_views.h"
#include "carddata/screens/open_card_views.h"

// "Custom/Popup_Card_Get": the player opens a card or a pack, and sees the cards one after another, page by page. Its
// btnOk is what leads on at present: the closed pack, or the button of a page.
class CardGetPopup : public Popup {
 public:
  enum class TYPE : int32_t { One, Normal, Premium, Prism, CardRefresh };          // what is opened
  enum class STATE : int32_t { Back = -1, Card1X, Card5X, Card10X, CardRefresh };  // Back: still closed

  struct Params : PopupParams {
    std::string btnEquipText, btnNextText, touchText;
    std::string openNormalSound, openPremiumSound, receiveWindSound, cardReceiveSound, equipSound;
    bool isMaterialCard = false;  // can't be equipped
    std::string cardKind;         // for the reports of events
    std::vector<CardLargeViewParams> itemParams;
    Shared<DownloadPath> iconPath;  // of the pack
    TYPE itemType{};
    bool preEquip = false;           // the cards are equipped already
    OpenCardOneView::STATE state{};  // Select: the player has chosen the card, so there is nothing to open
    int32_t RemainCardRefreshCount = 0;
  };

  static Shared<Params> NewParams();  // with the texts and sounds that all packs share

  struct Result : PopupResult {
    bool isEquip = false;  // the player wants them equipped
    void Clear() override {
      PopupResult::Clear();
      isEquip = false;
    }
  };

  void OnAppearClick();  // the OK button of a page
  void OnAppearEquip();
  void Equip();  // the player wants it
  void NextEnd() { OnOk(); }
  Ref<AppearCardGroupView> Current() const;  // the page that is shown; null before the first one

  void OnBack() override { OnNext(true); }
  void OnBuild() override;
  void OnClose() override;
  Shared<Popup::Result> AllocResultType() override { return std::make_shared<Result>(); }

  Ref<OpenCardOneView> one;
  Ref<OpenCardPackView> normal, premium, prism;
  std::vector<Ref<AppearCardGroupView>> layouts;  // by STATE
  FIELDS(CardGetPopup, Popup, one, normal, premium, prism, layouts, OnAppearClick, OnAppearEquip, NextEnd)

 private:
  TYPE type_{};
  STATE state_ = STATE::Back;
  int32_t currentIndex_ = 0;  // of the first card on the next page
  bool isNext_ = false;       // there is one
  int page_ = 0;              // counts what was shown: a page that was left does nothing more

  void HideAll();
  void OpenFirst(const Params&);
  Ref<OpenCardView> Opening() const;
  void OnNext(bool isSound);
  void LeaveOpening();
  void NextCard(bool isSound);
  STATE LayoutOfRest() const;
  Task AppearCardLayout(STATE);
};
