#pragma once
#include "carddata/widgets/card_view.h"
#include "ui/list/recycling_list.h"

// The decks of the inventory's screen, one page for each group. They decide nothing: the scene fills their records and
// hears their events. The layout is the fragment "inventory/groups".

// A deck: a card for each member who is shown, the bonus that they bring, and what can be done with them.
class InvenGroupItemView : public View {
 public:
  // With the clicked object. That of a card is named with the member's index in the group.
  enum class EVENT : int32_t {
    Item,
    AutoEquip,
    SelectSubGroup,
    Help,
    CardHelp,
    AllUnequip,
    SelectTheme,
    SelectMusic,
  };
  struct Params {
    std::string name;
    int32_t memberCount = 0;  // who are shown
    int32_t summaryCount = 0;
    std::vector<int32_t> exposeArtistIndexList;   // their indexes in the group
    std::vector<CardSmallViewParams> cardParams;  // one for each of them
    std::vector<std::string> summary;             // what they do
    std::string gradeHeader, gradeEmpty;
    int32_t gradeValue = -1;  // a CardGrade; -1: none
    int32_t gradeScore = 0;
    std::string themeHeader, themeEmpty;
    int32_t themeLevel = 0;  // 0: no theme
    Shared<DownloadPath> themePath;
    std::string themeText;
    std::string autoEquipText, allUnEquipText, themeEquipText, selectMusicText;
    std::string selectSubGroupText;  // empty: the group belongs to no family
  };

  using View::Refresh;
  void Refresh(const Params&);
  Params& GetParam() { return param_; }  // the view's own record, to be filled for the next Refresh; isn't cleared

  void OnCardItem(Ref<Object> clicked) { DoEvent(EVENT::Item, clicked); }
  void OnAutoEquip(Ref<Object> clicked) { DoEvent(EVENT::AutoEquip, clicked); }
  void OnSelectSubGroup(Ref<Object> clicked) { DoEvent(EVENT::SelectSubGroup, clicked); }
  void OnClickHelp(Ref<Object> clicked) { DoEvent(EVENT::Help, clicked); }
  void OnAllUnequip(Ref<Object> clicked) { DoEvent(EVENT::AllUnequip, clicked); }
  void OnSelectTheme(Ref<Object> clicked) { DoEvent(EVENT::SelectTheme, clicked); }
  void OnSelectMusic(Ref<Object> clicked) { DoEvent(EVENT::SelectMusic, clicked); }

  Ref<Object> groupRect;
  Ref<Label> groupName;
  Vec2 groupWidth;   // of groupRect: without and with the button for the group's family
  Ref<Object> deck;  // holds the cards, and grows until they fill its room
  std::vector<Ref<Button>> cardButtonList;
  std::vector<Ref<CardSmallView>> cardList;
  std::vector<Ref<Label>> summary;
  Vec2 cardInterval{85, -116}, summaryInterval{95, 0};
  struct GradeBox {
    Ref<Label> header, empty, text;
    Ref<SpritesComponent> sprites;
    Ref<Image> grade;
    Ref<Object> light;
    GROUP_FIELDS(GradeBox, header, empty, text, sprites, grade, light)
  };
  GradeBox gradeBox;
  struct ThemeBox {
    Ref<Label> header, empty, level, text;
    Ref<RawImage> theme;
    Ref<Object> light;
    GROUP_FIELDS(ThemeBox, header, empty, level, text, theme, light)
  };
  ThemeBox themeBox;
  Ref<Label> autoEquipText, allUnEquipText, themeEquipText, selectMusicText, selectSubGroupText;
  Ref<Object> helpButton, selectSubGroup;
  FIELDS(InvenGroupItemView, View, groupRect, groupName, groupWidth, deck, cardButtonList, cardList, summary,
         cardInterval, summaryInterval, gradeBox, themeBox, autoEquipText, allUnEquipText, themeEquipText,
         selectMusicText, selectSubGroupText, helpButton, selectSubGroup, OnCardItem, OnAutoEquip, OnSelectSubGroup,
         OnClickHelp, OnAllUnequip, OnSelectTheme, OnSelectMusic)

 private:
  Params param_;

  void PlaceCards(const Params&);
  void PlaceSummary(const Params&);
  void ShowGrade(const Params&);
  void ShowTheme(const Params&);
};

class InvenGroupView;

// A page.
class InvenGroupCellView : public ListCell {
 public:
  void RefreshCellView() override;
  Ref<InvenGroupItemView> Item() const { return item; }

  Ref<InvenGroupView> owner;  // that knows what it shows
  Ref<InvenGroupItemView> item;
  FIELDS(InvenGroupCellView, ListCell, owner, item)
};

// All pages. They are as wide as the view.
class InvenGroupView : public View, public ListSource {
 public:
  enum class EVENT : int32_t {  // as those of a deck; Left and Right come without an object
    Item,
    AutoEquip,
    SelectSubGroup,
    Help,
    Left,
    Right,
    AllUnequip,
    SelectTheme,
    SelectMusic,
  };

  // Fills the record of a page. It still has what it showed last.
  using OnEventListener = Delegate<void(InvenGroupItemView::Params&, int32_t dataIndex)>;

  void SetData(int32_t maxCount, OnEventListener);  // while the view is inactive, it shows them later
  void Refresh() override;                          // the visible pages
  // An index before the first page leads to the last one, and one behind that to the first.
  void JumpToDataIndex(int32_t dataIndex, bool isTween);
  void MovePage(bool isLeft, int32_t dataIndex);
  int32_t Page() const { return page_; }                    // that is shown, or will be
  std::function<void(int32_t dataIndex)> PageJumpComplete;  // not after a jump without tween
  void SetCount(const std::string& text) { count->text = text; }
  Ref<RecyclingList> Scroller() const { return scroller; }

  void Fill(InvenGroupItemView&, int32_t dataIndex) const;
  int GetNumberOfCells(RecyclingList&) override { return maxCount_; }
  double GetCellViewSize(RecyclingList&, int) override { return pageWidth_; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  void eachFrameLate() override;
  static constexpr int lateOrder = -10;  // before its list looks how large it is

  void OnLeft() { DoEvent(EVENT::Left); }
  void OnRight() { DoEvent(EVENT::Right); }
  Ref<Label> count;  // "3 / 12"
  Ref<RecyclingList> scroller;
  Ref<InvenGroupCellView> cellViewPrefab;
  FIELDS(InvenGroupView, View, count, scroller, cellViewPrefab, OnLeft, OnRight)

 private:
  int32_t maxCount_ = 0;
  OnEventListener listener_;
  double pageWidth_ = 0;
  int32_t page_ = 0;

  void GoTo(int32_t dataIndex, bool isTween, RecyclingList::Direction);
  void Reload();
};
