#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"

// One of the cards that are turned over.
class AppearCardUnitView : public View {
 public:
  enum class STATE : int32_t { Ready, Appear, Stopped, Loop };

  using View::Refresh;
  void Refresh(const CardLargeViewParams&);
  void ReadyToAppear();
  void StartAppear();
  void StartLoop(bool isSelect);  // isSelect: the player had chosen the card
  bool IsAppearComplete() const { return state_ == STATE::Stopped || state_ == STATE::Loop; }

  void eachFrame() override;
  Ref<CardLargeView> card;
  Ref<Animation> animation;
  FIELDS(AppearCardUnitView, View, card, animation)

 private:
  STATE state_ = STATE::Ready;
};

// A page of cards that appear one after another.
class AppearCardGroupView : public View {
 public:
  struct Words {
    std::string equipText, okText, nextText, message, cardReceiveSound;
  };

  using View::Refresh;
  // Shows the cards from `index` on, and moves it behind the page.
  void Refresh(const std::vector<CardLargeViewParams>& items, int32_t cardMaxCount, int32_t& index);
  void Open(const Words&, bool isNext, bool canEquip, bool isSelect);  // the first one appears after an interval
  void ShowMessage();
  void Close() { object()->setActive(false); }
  bool IsDone() const { return cardMaxCount_ == appearCompleteIndex_; }
  void DisableEquip() { btnEquip.SetInteractable(false); }

  virtual void SetMessages(const std::vector<std::string>&) {}
  virtual void OnClickAppear(const std::function<void()>& next) { next(); }  // its OK button, or the back key

  void eachFrame() override;
  ButtonCache btnEquip, btnOk;
  Ref<Label> messageText;
  std::vector<Ref<AppearCardUnitView>> unitCards;
  float btnOkPosX = 0;      // beside the other button
  int appearCardCount = 0;  // for how many cards there is room
  float appearTimeInterval = 0;
  Ref<Popup> ParentPopup;
  FIELDS(AppearCardGroupView, View, btnEquip, btnOk, messageText, unitCards, btnOkPosX, appearCardCount,
         appearTimeInterval)

 private:
  std::vector<bool> isOn_;  // by unit
  std::string cardReceiveSound_;
  int32_t cardMaxCount_ = 10, appearCompleteIndex_ = 0;
  size_t appearCurrentIndex_ = 0;
  double appearCheckTime_ = 0;
  bool isSelect_ = false;

  void AppearNext();
};

// The card of a first clear, which the player can have drawn anew.
class AppearCardGroupRefreshView : public AppearCardGroupView {
 public:
  void SetEnableRefreshButton(bool);
  void SetMessages(const std::vector<std::string>&) override;  // what this is, the refresh button, what is left
  void OnClickAppear(const std::function<void()>&) override { OnClickReceive(); }
  void OnClickRefresh();  // for a video
  void OnClickReceive();

  ButtonCache btnRefresh;
  Ref<Label> descriptionText;
  FIELDS(AppearCardGroupRefreshView, AppearCardGroupView, btnRefresh, descriptionText, OnClickRefresh)

 private:
  bool isEnableRefreshButton_ = true;
  void Receive(bool isEquip);
};
