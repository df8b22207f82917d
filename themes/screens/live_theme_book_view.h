#pragma once
#include "app/scenes/scene_view.h"
#include "themes/live_theme_card_view.h"
#include "ui/list/recycling_list.h"
#include "ui/ui_cache.h"
#include "ui/widgets/button_toggle.h"

// The book of live themes: two themes side by side, one on each page. Beside the open page of a card stands what can be
// done with it. All of this shows records, and tells what the player touches.

// One page.
class LiveThemeItemView : public View {
 public:
  enum class EVENT : int32_t { FirstPage, SecondPage, LeaderLeft, LeaderRight };
  struct Params {
    std::vector<std::optional<LiveThemeCardSmallViewParams>> cardParams;  // by artist; none: nobody is shown there
    Shared<DownloadPath> groupImagePath;
    std::string themeSetName;
    bool isThemeOn = false;  // else the page is empty
    bool isLeaderBtnShow = false, isLeader = false;
  };

  using View::Refresh;
  void Refresh(const Params&);
  std::function<void(EVENT, Ref<Object> card)> callbackEvent;  // the card is named with its artist's index
  std::function<void(EVENT)> leaderCallbackEvent;

  bool isRight = false;  // of the two pages
  Ref<RawImage> groupImage;
  Ref<Label> themeSetName;
  Ref<Object> cardArea;
  std::vector<Ref<LiveThemeCardSmallView>> cards;
  Ref<Object> onTheme, offTheme, leaderButton, leaderOn, leaderOff;

  void OnTouchLiveTheme(Ref<Object> card);
  void OnLeader();
  FIELDS(LiveThemeItemView, View, isRight, groupImage, themeSetName, cardArea, cards, onTheme, offTheme, leaderButton,
         leaderOn, leaderOff, OnTouchLiveTheme, OnLeader)

 private:
  void ShowCards(const Params&);
};

class LiveThemeView;

enum class LiveThemePages : int32_t { Normal, Left, Right };  // both, or only that one: it stands on the left then

// Two pages.
class LiveThemeCellView : public ListCell {
 public:
  void RefreshCellView() override;
  void ShowPages(LiveThemePages);

  Ref<LiveThemeView> owner;
  Ref<LiveThemeItemView> leftItem, rightItem;
  FIELDS(LiveThemeCellView, ListCell, owner, leftItem, rightItem)
};

// All pages. Two of them are as wide as the view.
class LiveThemeView : public View, public ListSource {
 public:
  using OnEventListener = std::function<void(LiveThemeItemView&, int32_t page)>;  // fills a page

  void SetData(int32_t maxCount, OnEventListener);  // from the first ones on
  void SetCurrentPage(int32_t index);
  void CheckPageArrow();
  void Refresh() override;  // the visible pages
  // An index before the first leads to the last, and one behind that to the first.
  void JumpToDataIndex(int32_t dataIndex, bool isTween);
  std::function<void(int32_t dataIndex)> PageJumpComplete;  // the player has turned to others

  int32_t CurrentPageIndex() const { return currentPageIndex_; }
  void ShowPages(LiveThemePages);
  void Fill(LiveThemeItemView&, int32_t page) const;

  int GetNumberOfCells(RecyclingList&) override { return maxCount_; }
  double GetCellViewSize(RecyclingList&, int) override { return cellViewSize_.x; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  void eachFrameLate() override;
  static constexpr int lateOrder = -10;  // before its list looks how large it is

  Ref<Label> page;
  Ref<Object> leftButton, rightButton;
  Ref<RecyclingList> scroller;
  Ref<LiveThemeCellView> cellViewPrefab;
  FIELDS(LiveThemeView, View, page, leftButton, rightButton, scroller, cellViewPrefab)

 private:
  int32_t maxCount_ = 0, currentPageIndex_ = 0;
  LiveThemePages pages_{};
  Vec2 cellViewSize_;  // as the pages were laid out
  OnEventListener onEventListener_;

  Vec2 ViewSize() const;
  void Reload();
};

// A card, and what can be done with it.
class LiveThemeSelectView : public View {
 public:
  enum class EVENT : int32_t { Background };
  struct Params {
    LiveThemeCardLargeViewParams cardParam;
    bool isHave = false, isLiveThemeEquip = false, isBackgroundEquip = false, isLeader = false;
    LiveThemeItemState soundItemState{}, moiveItemState{};
    std::string artistName, info, extraInfo;
  };

  using View::Refresh;
  void Refresh(const Params&, std::function<void()> videoLoaded);
  void RefreshLeader(bool isLeader) { leader->setActive(isLeader); }
  void OnBackground() { DoEvent(EVENT::Background); }

  Ref<LiveThemeCardLargeView> card;
  Ref<ButtonToggle> liveThemeToggle, backgroundToggle;
  Ref<LiveThemeItemStateView> soundItem, movieItem;
  Ref<Label> equipText, backgroundText, artistName, mainInfo, extraInfo;
  Ref<Object> leader;
  FIELDS(LiveThemeSelectView, View, card, liveThemeToggle, backgroundToggle, soundItem, movieItem, equipText,
         backgroundText, artistName, mainInfo, extraInfo, leader, OnBackground)
};

class LiveThemeBookView : public SceneView {
 public:
  enum class EVENT : int32_t {
    Back,
    Exit,
    Group,
    Store,
    CardBook,
    PreviewMyCard,
    LiveMode,
    Guide,
    Previous,
    Next,
    StarPass,
  };
  using PAGE_TYPE = LiveThemePages;
  struct Param {
    std::string titleText, EquipText, backgroundText, offText, onText;
  };

  void SetText(const Param&);
  void SetButtonActive(bool isHave, bool isMycard);
  void SetPageAnchor(PAGE_TYPE);
  // `isReload`: the card stays out of sight until its new video shows. `preAction` runs then; without, at once.
  void OpenLiveThemeDetailView(bool isHave, const LiveThemeSelectView::Params&, bool isReload,
                               const std::function<void()>& preAction);

  void Hide() override;
  void Show() override;

  void OnBack(Ref<Object> button) { DoEvent(EVENT::Back, button); }
  void OnExit(Ref<Object> button) { DoEvent(EVENT::Exit, button); }
  void OnGroup(Ref<Object> button) { DoEvent(EVENT::Group, button); }
  void OnStore(Ref<Object> button) { DoEvent(EVENT::Store, button); }
  void OnCardBook(Ref<Object> button) { DoEvent(EVENT::CardBook, button); }
  void OnPreviewMyCard(Ref<Object> button) { DoEvent(EVENT::PreviewMyCard, button); }
  void OnLiveMode(Ref<Object> button) { DoEvent(EVENT::LiveMode, button); }
  void OnHelp(Ref<Object> button) { DoEvent(EVENT::Guide, button); }
  void OnPrevious(Ref<Object> button) { DoEvent(EVENT::Previous, button); }
  void OnNext(Ref<Object> button) { DoEvent(EVENT::Next, button); }
  void OnStarPass(Ref<Object> button) { DoEvent(EVENT::StarPass, button); }

  Ref<Label> title;
  ButtonCache storeButton, cardBookButton, myCardButton, liveModeButton, selectGroupButton, starPassButton;
  Ref<LiveThemeView> themeView;
  Ref<LiveThemeSelectView> themeSelectView;
  Ref<Object> previousButton, nextButtons, leftButtons, rightButtons, titleArea, ContentsArea, helpButton;
  FIELDS(LiveThemeBookView, SceneView, title, storeButton, cardBookButton, myCardButton, liveModeButton,
         selectGroupButton, starPassButton, themeView, themeSelectView, previousButton, nextButtons, leftButtons,
         rightButtons, titleArea, ContentsArea, helpButton, OnBack, OnExit, OnGroup, OnStore, OnCardBook,
         OnPreviewMyCard, OnLiveMode, OnHelp, OnPrevious, OnNext, OnStarPass)

 private:
  void ShowAround(bool isShown);
};
