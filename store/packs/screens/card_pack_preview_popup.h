#pragma once
#include "app/popups/popup.h"
#include "store/packs/rules/preview_grid.h"

// "Custom/Popup_CardPack_Preview": cards in a grid, parted by group and theme, below a row of groups that filters them.
// There may be thousands: only pieces near the view are made, a few in each frame, and those that leave it serve again.
class CardPackPreviewPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<CardBegins> cards;  // one for each card
    int32_t groupSize = 0;          // entries of the menu, beside the one for all groups

    // Fill a piece. `index`: of the card that it is or stands over; of the menu's entry, 0 for all groups.
    using Fill = std::function<void(int32_t index, const Ref<Object>&)>;
    Fill createItemCallback, createGroupCallback, createThemeCallback, createMenuCallback;
    std::function<void(CardPackPreviewPopup&, int32_t index)> clickedMenuCallback;
  };

  void RefreshItem(std::vector<CardBegins> cards);  // shows others, from the top

  void OnBuild() override;
  void OnClose() override;
  void eachFrame() override;
  void OnValueChanged(Ref<Object> entry);  // of the menu
  void OnClickArrow(Ref<Object> arrow);    // "LeftButton", or the other one

  Ref<ScrollView> itemScroll, menuScroll;
  Ref<Object> itemBase, menuBase;
  Ref<ToggleGroup> menuGroup;
  Ref<Object> itemType, groupType, themeType, lineType, menuType;  // the templates
  int32_t itemColumnCount = 0;
  Vec2 itemInterval;
  float groupIntervalY = 20, themeIntervalY = 60, menuIntervalX = 100;
  float defaultItemPosY = 0, defaultGroupPosY = 0, defaultThemePosY = 0, defaultLinePosY = 0;
  float defaultContentsHeight = 0, defaultMenuWidth = 0;
  FIELDS(CardPackPreviewPopup, Popup, itemScroll, menuScroll, itemBase, menuBase, menuGroup, itemType, groupType,
         themeType, lineType, menuType, itemColumnCount, itemInterval, groupIntervalY, themeIntervalY, menuIntervalX,
         defaultItemPosY, defaultGroupPosY, defaultThemePosY, defaultLinePosY, defaultContentsHeight, defaultMenuWidth,
         OnValueChanged, OnClickArrow)

 private:
  std::vector<PreviewGrid::Piece> pieces_;
  std::vector<Ref<Object>> shown_;                 // one for each piece; null: it isn't near the view
  size_t first_ = 0, last_ = 0;                    // the range of those that may be shown
  std::array<std::vector<Ref<Object>>, 4> spare_;  // by PreviewGrid::Kind
  std::vector<Ref<Object>> menu_;

  void BuildMenu(const Params&);
  std::pair<size_t, size_t> NearView() const;
  Ref<Object> Make(const PreviewGrid::Piece&);
  void PutAway(size_t first, size_t last);
};
