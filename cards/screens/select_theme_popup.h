#pragma once
#include "app/popups/popup.h"
#include "app/popups/popup_items.h"
#include "carddata/widgets/card_view.h"
#include "ui/list/recycling_list.h"

class SelectThemePopup;

// A theme: its name, the members' cards, and what can be done with them.
class SelectThemeCellView : public ListCell {
 public:
  struct Param {
    std::string equipThemeText;
    Shared<DownloadPath> themePath;                             // its name, as a picture
    std::vector<std::optional<CardSmallViewParams>> cardParam;  // by the artist's index; none: nobody stands there
    bool isLineVisible = true;
    bool isHaveCard = false;  // the player has one of them
    bool isAllEquip = false;  // the deck is made of them
    bool isLock = false;      // all of them
    bool isLeaderTheme = false;
  };

  void RefreshCellView() override;
  void RefreshLock(bool isLock);

  void OnCard(Ref<Object> card);  // which is named with the artist's index
  void OnEquip();
  void OnLock(bool isOn);
  void OnLeader(bool isOn);

  Ref<SelectThemePopup> owner;
  Ref<RawImage> theme;
  Ref<Object> cardLayout, itemType;  // the cards, and the one that they are copies of
  Vec2 cardInterval{104, 142};
  int32_t maxColumn = 6;  // cards in a line; 0: all in one
  ButtonCache equipButton;
  Ref<Toggle> toggleLock, leaderThemeToggle;
  Ref<Object> lockOnObj, lockOffObj, leaderThemeIcon;
  Ref<Object> allEquip, isLeaderTheme;  // marks
  Ref<Object> line;
  FIELDS(SelectThemeCellView, ListCell, owner, theme, cardLayout, itemType, cardInterval, maxColumn, equipButton,
         toggleLock, leaderThemeToggle, lockOnObj, lockOffObj, leaderThemeIcon, allEquip, isLeaderTheme, line, OnCard,
         OnEquip, OnLock, OnLeader)

 private:
  PopupItems items_;
};

// "Custom/Popup_Theme_Select": the themes of a group, one below the other. Whoever opens it knows what the rows show,
// and hears of every tap.
class SelectThemePopup : public Popup, public ListSource {
 public:
  enum class EVENT : int32_t { Help };
  struct Params : PopupParams {
    int32_t themeCount = 0;
    int32_t maxMemberCount = 0;  // cards in a row
    bool isHelpButton = false;
    std::function<const SelectThemeCellView::Param&(int32_t row)> eventCallback;  // asked whenever a row is drawn
    std::function<void(Ref<SelectThemePopup>, int32_t row, int32_t card)> onClickEventHandler;
    std::function<void(Ref<SelectThemePopup>, int32_t row)> onClickEquipCallback;
    std::function<void(Ref<SelectThemePopup>, int32_t row, bool isOn)> onClickLockCallback, onClickLeaderToggleCallback;
  };

  Ref<RecyclingList> Scroller() const { return themes; }

  void OnBuild() override;
  void OnRefresh() override;
  void OnHelp(Ref<Object> clicked) { DoEvent(EVENT::Help, clicked); }

  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int) override;
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<Object> helpButton;
  Ref<RecyclingList> themes;
  Ref<SelectThemeCellView> cellViewPrefab;
  int32_t defaultSpace = 174;   // for a row with one line of cards
  int32_t cellIntervalY = 142;  // for each further line
  int32_t maxColumn = 7;        // cards in a line; 0: all in one
  FIELDS(SelectThemePopup, Popup, helpButton, themes, cellViewPrefab, defaultSpace, cellIntervalY, maxColumn, OnHelp)
};
