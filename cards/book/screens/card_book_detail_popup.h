#pragma once
#include "app/players/emblem.h"
#include "app/popups/popup.h"
#include "app/texts/flow_title.h"
#include "cards/book/screens/card_grid.h"
#include "ui/list/recycling_list.h"
#include "ui/widgets/number_box.h"

// Where a card stands in the group's page.
struct BookPlace {
  int32_t theme = 0, slot = 0;
  bool isPrism = false;
};

class CardBookDetailPopup;

// A theme of the group: the cards of its members, and below them their prism cards.
class CardBookDetailCellView : public ListCell {
 public:
  struct Param {
    Shared<DownloadPath> themePath;  // its name
    std::vector<Shared<DownloadPath>> badgeList;
    std::vector<bool> badgeGoList;  // for each badge, whether it leads to where the cards are sold
    bool isUpdated = false;         // it is announced as new
    bool isLeaderTheme = false;     // the player shows it
    bool isLineVisible = false;
    CardGrid::Records cardParam, prismCardParam;  // by slot
  };
  void SetItem(Ref<CardBookDetailPopup>);  // whose row it is

  void RefreshCellView() override;
  void OnClickCard(Ref<Object> button);

  Ref<RawImage> theme;  // its name
  Ref<Animation> themeUpdatedAni;
  std::vector<Ref<RawImage>> badge;
  std::vector<Ref<Button>> badgeButton;
  Ref<Object> badgeLeaderTheme, line;
  Ref<Object> itemType;               // a card
  Ref<Object> normalCard, prismCard;  // captions, where there are both
  Vec2 startPosition{-215, -20}, cardInterval{104, -142}, prismStartPosition{-215, -194};
  int32_t maxColumn = 6;
  FIELDS(CardBookDetailCellView, ListCell, theme, themeUpdatedAni, badge, badgeButton, badgeLeaderTheme, line, itemType,
         normalCard, prismCard, startPosition, cardInterval, prismStartPosition, maxColumn, OnClickCard)

 private:
  Ref<CardBookDetailPopup> page_;
  Param param_;
  CardGrid cards_, prismCards_;

  void ShowBadges();
};

// "Custom/Popup_CardBook_Detail": the page of one group.
class CardBookDetailPopup : public Popup, public ListSource {
 public:
  enum class EVENT : int32_t { Help };

  struct Grade {                       // that the group has reached, and the way to the next one
    int32_t grade = 0, gradeNext = 0;  // a CardGrade
    bool isRGrade = false, isMaxLevel = false;
    int32_t level = 0;  // of grade R
    float gauge = 0;    // 0 to 1
    std::string count;  // points
    std::string themePointTxt;
  };
  struct Params : PopupParams {
    int32_t groupCode = 0;
    Shared<DownloadPath> emblemPath;
    std::string groupName;
    Grade grade;                            // drawn at each refresh
    std::array<std::string, 5> gradePoint;  // theme points that a card of each grade brings, R first
    bool isMe = false, isFavorite = false;
    int32_t memberCount = 0;
    std::vector<bool> prismThemes;  // for each theme, whether it has prism cards
    std::function<void(int32_t row, CardBookDetailCellView::Param&)> eventCallback;  // fills in what a row shows
    std::function<void(BookPlace, bool isCollected)> onClickCard;
    std::function<void()> onClickBadge;
  };

  void OnBuild() override;
  void OnRefresh() override;
  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int row) override;
  Ref<ListCell> GetCellView(RecyclingList&, int row, int cellIndex) override;
  void SetFavoriteToggle(bool isFavorite);
  void OnHelp() { DoEvent(EVENT::Help); }
  void OnMyFavoriteGroupFIVE();
  void OnClickBadge();

  struct GradeInfo {
    Ref<Image> image;
    Ref<Object> maxLevel;
    Ref<NumberBox> level;
    void Show(const Shared<Sprite>&, std::optional<int32_t> level, bool isMaxLevel) const;
    GROUP_FIELDS(GradeInfo, image, maxLevel, level)
  };
  struct FavoriteToggleCache {
    Ref<Button> favoriteBtn;
    Ref<Object> normal, selected;
    GROUP_FIELDS(FavoriteToggleCache, favoriteBtn, normal, selected)
  };
  Ref<Emblem> emblem;
  Ref<FlowTitle> groupName;
  Ref<SpritesComponent> gradeSprites;  // by CardGrade
  GradeInfo gradeNow, gradeNext;
  Ref<Slider> gauge;
  Ref<Label> count, themePoint_Text;
  std::vector<Ref<Label>> gradePoint;
  FavoriteToggleCache favoriteToggle;
  Ref<RecyclingList> themes;
  Ref<CardBookDetailCellView> cellTemplate;
  int32_t maxColumn = 6;
  float defaultSpace = 174, cellIntervalY = 142;  // the height of a theme, and what each further row of cards adds
  FIELDS(CardBookDetailPopup, Popup, emblem, groupName, gradeSprites, gradeNow, gradeNext, gauge, count,
         themePoint_Text, gradePoint, favoriteToggle, themes, cellTemplate, maxColumn, defaultSpace, cellIntervalY,
         OnHelp, OnMyFavoriteGroupFIVE, OnClickBadge)

 private:
  bool isJustBuilt_ = false;  // the refresh that ends the building finds fresh rows
  void ShowGrade(const Grade&);
};
