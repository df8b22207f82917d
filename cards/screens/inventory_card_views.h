#pragma once
#include "app/texts/flow_title.h"
#include "carddata/widgets/card_stat_view.h"
#include "carddata/widgets/card_view.h"
#include "ui/list/recycling_list.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/number_box.h"

// The parts of the inventory's screen that show cards. They decide nothing: the scene fills their records and hears
// their events. Their layouts are the fragments "inventory/...".

// --- The strip of cards.

class InvenCardView;

// One card in it.
class InvenCardCellView : public ListCell {
 public:
  void RefreshCellView() override;

  Ref<InvenCardView> owner;  // that knows what it shows
  Ref<Button> button;
  Ref<CardSmallView> item;
  Ref<Graphic> lightImage;  // below material that stands out
  Ref<Object> contents;     // holds these two, and grows with the list
  FIELDS(InvenCardCellView, ListCell, owner, button, item, lightImage, contents)
};

class InvenCardView : public View, public ListSource {
 public:
  enum class EVENT : int32_t { Item };  // with the touched cell's object, which is named with its place in the list

  // What the card of an entry looks like. None: its cell stays as it is.
  using OnEventListener = Delegate<std::optional<CardSmallViewParams>(int32_t dataIndex)>;

  void SetData(int32_t maxCount, bool isMaterialCardLight, OnEventListener);  // from the start of the list
  using View::Refresh;
  void Refresh(bool isMaterialCardLight);  // what is visible
  void SetGroupBtnArea(bool isShown);      // without the buttons at the screen's right edge it reaches further
  void SetCount(const std::string&);
  Ref<RecyclingList> Scroller() const { return scroller; }

  void Fill(InvenCardCellView&) const;
  int GetNumberOfCells(RecyclingList&) override { return maxCount_; }
  double GetCellViewSize(RecyclingList&, int) override { return space * scale_; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  void eachFrameLate() override;
  static constexpr int lateOrder = -10;  // before its list looks how large it is

  void OnItem(Ref<Object> cell) { DoEvent(EVENT::Item, cell); }
  Ref<Label> count;  // of all cards
  Ref<RecyclingList> scroller;
  Ref<InvenCardCellView> cellViewPrefab;
  float space = 0, height = 0;      // for a cell, in a list of that height
  Ref<Object> empty;                // in place of cards, when there are none
  Ref<Object> background, listObj;  // their right edges follow SetGroupBtnArea
  float background_obj_padding_right = 0, listObj_X = 10;
  std::vector<Ref<Object>> places;  // it lies where the first of these is that is active
  FIELDS(InvenCardView, View, count, scroller, cellViewPrefab, space, height, empty, background, listObj,
         background_obj_padding_right, listObj_X, places, OnItem)

 private:
  int32_t maxCount_ = 0;
  bool isMaterialCardLight_ = false;
  OnEventListener listener_;
  Vec2 normalBackground_, normalList_;  // their upper right corners, as laid out
  Ref<Object> place_;
  double scale_ = 1;  // of the cells

  void TakePlace();
  void FitCells();
};

// --- What the panels of a card show.

struct InvenCardFacts {
  CardLargeViewParams cardParams;
  std::string groupName, artistName;
  std::optional<CardStatInfoViewParams> statParams;
  int32_t deltaScore = 0, deltaEnergy = 0;  // what it has more than the card that it is compared with
  std::string themeHeader, themeName;       // without a theme's name there is no card
  CardThemeInfoViewParams themeParams;
  bool isLeader = false, isLock = false;
};

struct InvenCardActions {
  bool isRCard = false, isMaxLevel = false, isEquip = false;
  bool isEvent = false;                                              // enhancing is easier now
  std::string maxLevelText, ratingupText, upgradeText, powerupText;  // to enhance it, by what comes of it
  Shared<Sprite> ratingupSprite, powerupSprite;                      // the same during an event
  std::string exchangeText, infoText, equipText, unequipText;
};

// The buttons of the selected card.
class InvenCardMainView : public View {
 public:
  enum class EVENT : int32_t { Info, Change, Intensify, ExchangeTheme };
  struct Params : InvenCardActions {
    int32_t exchangeCount = 0;  // theme changers that the player has
  };

  using View::Refresh;
  void Refresh(const Params&);

  void OnInfo() { DoEvent(EVENT::Info); }
  void OnChange() { DoEvent(EVENT::Change); }
  void OnIntensify() { DoEvent(EVENT::Intensify); }
  void OnExchangeTheme() { DoEvent(EVENT::ExchangeTheme); }

  ButtonCache btnInfo, btnChange, btnIntensify, btnExchangeTheme;
  Ref<ButtonEvent> btnIntensifyEvent;
  Ref<NumberBox> exchangeCount;
  FIELDS(InvenCardMainView, View, btnInfo, btnChange, btnIntensify, btnExchangeTheme, btnIntensifyEvent, exchangeCount,
         OnInfo, OnChange, OnIntensify, OnExchangeTheme)
};

// What the two panels with a large card have in common.
class InvenCardPanelView : public View {
 public:
  void SetLockText(const std::array<std::string, 2>& lockTexts);  // locked, unlocked

  Ref<CardLargeView> card;
  Ref<Label> groupName, artistName;
  Ref<CardStatInfoView> stat;
  Ref<Label> themeHeader, themeName;
  Ref<CardThemeInfoView> theme;
  Ref<Toggle> toggleLeader, toggleLock;
  Ref<Object> leaderIcon, leaderOnObj, lockOnObj, lockOffObj;
  Ref<Label> lockOnText, lockOffText;
  FIELDS(InvenCardPanelView, View, card, groupName, artistName, stat, themeHeader, themeName, theme, toggleLeader,
         toggleLock, leaderIcon, leaderOnObj, lockOnObj, lockOffObj, lockOnText, lockOffText)

 protected:
  void ShowFacts(const InvenCardFacts&);
  void ShowLock(bool isLock);
};

// The selected card.
class InvenCardSelectView : public InvenCardPanelView {
 public:
  // With: what was clicked; the toggle's object; nothing; bool, whether it is to be the leader.
  enum class EVENT : int32_t { Sell, Lock, CardClick, LeaderCard };
  struct Params : InvenCardFacts {
    bool isEquip = false, isSell = false;  // isSell: it may be sold, unless it is equipped
  };

  using View::Refresh;
  void Refresh(const Params&);

  void OnSell(Ref<Object> clicked) { DoEvent(EVENT::Sell, clicked); }
  void OnValueChangedLock(Ref<Object> toggle);
  void OnCardLargePortraitView() { DoEvent(EVENT::CardClick); }
  void OnValueChangeLeader(bool isOn) { DoEvent(EVENT::LeaderCard, isOn); }

  Ref<Object> equipIcon;
  ButtonCache btnSell;
  FIELDS(InvenCardSelectView, InvenCardPanelView, equipIcon, btnSell, OnSell, OnValueChangedLock,
         OnCardLargePortraitView, OnValueChangeLeader)
};

// A card that may take the place of the selected one.
class InvenCardEquipView : public InvenCardPanelView {
 public:
  enum class EVENT : int32_t { Cancel, Equip, Lock, Intensify, CardClick, LeaderCard };  // Lock, LeaderCard as above
  struct Params : InvenCardFacts, InvenCardActions {
    std::string btnEquipText, btnCancelText;
  };

  using View::Refresh;
  void Refresh(const Params&);

  void OnCancel() { DoEvent(EVENT::Cancel); }
  void OnEquip() { DoEvent(EVENT::Equip); }
  void OnValueChangedLock(Ref<Object> toggle);
  void OnIntensify() { DoEvent(EVENT::Intensify); }
  void OnCardLargePortraitView() { DoEvent(EVENT::CardClick); }
  void OnValueChangeLeader(bool isOn) { DoEvent(EVENT::LeaderCard, isOn); }

  ButtonCache btnEquip, btnCancel, btnIntensify;
  FIELDS(InvenCardEquipView, InvenCardPanelView, btnEquip, btnCancel, btnIntensify, OnCancel, OnEquip,
         OnValueChangedLock, OnIntensify, OnCardLargePortraitView, OnValueChangeLeader)
};

// In place of the buttons, when no card is selected.
class InvenCardNoneView : public View {
 public:
  using View::Refresh;
  void Refresh(const std::string& text);

  Ref<Label> text;
  FIELDS(InvenCardNoneView, View, text)
};

// --- Enhancement.

// A place for a card that enhances another one.
class InvenMaterialView : public View {
 public:
  struct Params {
    std::string artistName;
    bool isEnabled = false;                         // a card may be put there
    std::optional<CardSmallViewParams> cardParams;  // none: it is free
  };

  using View::Refresh;
  void Refresh(const Params&);

  Ref<Graphic> empty;
  Ref<Object> enabled, mountObj;
  Ref<FlowTitle> artistFlowName;
  Ref<CardSmallView> card;
  FIELDS(InvenMaterialView, View, empty, enabled, mountObj, artistFlowName, card)
};

class InvenCardIntensifyView : public View {
 public:
  // Material comes with the place's object, which is named with its index.
  enum class EVENT : int32_t { Material, Recommend, Try };
  struct Params {
    std::string header, recommendText, tryText;
    int32_t price = 0;                                      // rhythm points
    std::vector<InvenMaterialView::Params> materialParams;  // one for each place
    bool isRCard = false, isMaxLevel = false;
    std::string probabilityHeader, probability;
    bool isLow = false;         // the chance
    bool isTryDisable = false;  // nothing is chosen yet
  };

  using View::Refresh;
  void Refresh(const Params&);

  void OnMaterial(Ref<Object> place) { DoEvent(EVENT::Material, place); }
  void OnRecommend() { DoEvent(EVENT::Recommend); }
  void OnTry() { DoEvent(EVENT::Try); }

  Ref<Label> header;
  std::vector<Ref<InvenMaterialView>> materialList;
  Ref<Label> probabilityHeader, probability;
  Color probabilityLow, probabilityHigh;
  ButtonCache btnRecommend, btnTry, btnDisable;
  FIELDS(InvenCardIntensifyView, View, header, materialList, probabilityHeader, probability, probabilityLow,
         probabilityHigh, btnRecommend, btnTry, btnDisable, OnMaterial, OnRecommend, OnTry)
};
