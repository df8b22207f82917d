/*
 * Declares the widgets of the card book's screen, the parameters they are filled with and the
 * events they send. Data comes in through Param structures that hold all a cell needs to draw, so
 * the cells never look anything up themselves. Touches go out through DoEvent, with a slot, page,
 * tab or cell attached where the listener has to know which one was meant. The views don't act on
 * their own touches: a page or tab changes only when the scene calls back.
 */
#pragma once
#include "app/players/emblem.h"
#include "app/players/profile.h"
#include "app/scenes/scene_view.h"
#include "carddata/widgets/card_book_status_view.h"
#include "carddata/widgets/collection_point_view.h"

// What the card book's screen shows. The scene says it, and hears the buttons.

class CardBookMainFavoriteGroupCellView : public View {
 public:
  struct Param {
    std::string artistName;
    Shared<DownloadPath> emblempath;
    bool newmark = false;
  };
  void SetFavoriteGroupCell(const Param&);

  Ref<Label> artistName;
  Ref<RawImage> emblem;
  Ref<Object> newMark;
  FIELDS(CardBookMainFavoriteGroupCellView, View, artistName, emblem, newMark)
};

// The first tab, beside the best group: favourites and the two ladders.
class CardBookMainView : public View {
 public:
  // SelectFavoriteGroup carries the number of the slot as int64_t; the others carry nothing.
  enum class EVENT : int32_t { BestCardBook, SelectFavoriteGroup, CardReward, ThemeReward };

  void SetFavoriteGroup(const std::vector<CardBookMainFavoriteGroupCellView::Param>&);

  void OnBestGroup() { DoEvent(EVENT::BestCardBook); }
  void OnSelectFavoriteGroup(int32_t slot) { DoEvent(EVENT::SelectFavoriteGroup, int64_t(slot)); }
  void OnCardReward() { DoEvent(EVENT::CardReward); }
  void OnThemeReward() { DoEvent(EVENT::ThemeReward); }

  // Its size decides how many favourites the scene passes on. It runs parallel to
  // favoriteGroups_Temp by index.
  std::vector<Ref<CardBookMainFavoriteGroupCellView>> favoriteGroups_Five;
  std::vector<Ref<Object>> favoriteGroups_Temp;  // in place of those that there are none for
  Ref<CardBookCollectionPointView> cardCollectionPoint, themeCollectionPoint;
  FIELDS(CardBookMainView, View, favoriteGroups_Five, favoriteGroups_Temp, cardCollectionPoint, themeCollectionPoint,
         OnBestGroup, OnSelectFavoriteGroup, OnCardReward, OnThemeReward)
};

// One cell with two looks: a group with its grade and emblem, or a family with a frame and an
// emblem of its own.
class CardBookGroupCellView : public View {
 public:
  struct Param {
    // Not read when isMajor is set.
    CardBookStatusView::Param statusParams;
    Shared<DownloadPath> emblemPath;
    std::string groupName;
    bool isNew = false;
    bool isMajor = false;  // a family of groups: it has no grade of its own
  };
  using View::Refresh;
  // The using declaration above keeps View's own Refresh callable, which this overload would hide.
  void Refresh(const Param&);

  Ref<CardBookStatusView> status;
  Ref<Emblem> emblem, majorEmblem;
  Ref<Object> majorFrame, newMark;
  Ref<Label> groupName;
  FIELDS(CardBookGroupCellView, View, status, emblem, majorEmblem, majorFrame, newMark, groupName)
};

// The second tab: all groups, eight to a page.
class CardBookGroupView : public View {
 public:
  // SelectGroupItem carries the touched object, the other two the present page.
  enum class EVENT : int32_t { SelectGroupItem, LeftPage, RightPage };
  // Sizes the pages that the scene cuts the list into as well as the array below, so the cells in
  // the layout have to match it.
  static constexpr int32_t GROUP_SLOT_MAX = 8;

  struct Param {
    // By slot; an entry without a value hides its cell.
    std::array<std::optional<CardBookGroupCellView::Param>, GROUP_SLOT_MAX> groupList{};
    // `page` counts from 0 and pageMax is the number of pages, so the last page is pageMax - 1.
    int32_t page = 0, pageMax = 0;
  };
  void SetGroupPageSlot(const Param&);

  // Sends the page that is shown, not the one to go to. The listener works out the target and
  // calls SetGroupPageSlot, which moves nowPage.
  void OnLeft() { DoEvent(EVENT::LeftPage, int64_t(nowPage)); }
  void OnRight() { DoEvent(EVENT::RightPage, int64_t(nowPage)); }
  void OnSelectGroupItem(Ref<Object> cell) { DoEvent(EVENT::SelectGroupItem, cell); }

  // Written by SetGroupPageSlot and read by the scene's RefreshGroup, which draws the same page
  // again.
  int32_t nowPage = 0;
  Ref<Object> arrowLeftBtn, arrowRightBtn;
  Ref<Label> pageText;
  std::vector<Ref<CardBookGroupCellView>> cardBookGroupCellSlot;  // named "0" to "7"
  FIELDS(CardBookGroupView, View, arrowLeftBtn, arrowRightBtn, pageText, cardBookGroupCellSlot, OnLeft, OnRight,
         OnSelectGroupItem)
};

class CardBookView : public SceneView {
 public:
  enum class TABTYPE : int32_t { MAIN, GROUP_VIEW };
  // Tab carries a TABTYPE as int64_t.
  enum class EVENT : int32_t {
    AllCard,
    Inventory,
    Guide,
    Store,
    LiveBook,
    Tab,
    SelectGroup,
    AchieveNewMark,  // these three ask whether the object that they carry is shown
    GroupNewMark,
    LiveBookActiveBtn
  };

  bool SetTabView(TABTYPE);  // false: it was selected already
  // Answers from what the button shows, so it holds only after whenCreated has put both tabs into
  // a definite state.
  bool IsMainTab() const { return tab_Main.IsSelected(); }
  // Goes one way: it hides the own-card buttons and moves to the groups' tab, and nothing in it
  // undoes that for the player's own book.
  void SetOthers(const Shared<DownloadPath>& profile, const std::string& name);  // it is another player's book
  void SetBest(const std::string& groupName, const Shared<DownloadPath>& emblem, const Shared<DownloadPath>& image,
               const CardBookStatusView::Param&);
  void ButtonActive(bool);  // those for the player's own cards

  // The view doesn't know the answer, so it hands over the object itself for the listener to
  // switch.
  void RefreshGroupNewMark() { DoEvent(EVENT::GroupNewMark, tab_GroupView.newMark); }
  void RafreshTabMainNewMark() { DoEvent(EVENT::AchieveNewMark, tab_Main.newMark); }
  void RefreshLiveBookBtn() { DoEvent(EVENT::LiveBookActiveBtn, btnLiveBook); }

  void Show() override;
  void Hide() override;
  void whenCreated() override;

  void OnClickAllCard() { DoEvent(EVENT::AllCard); }
  void OnInventory() { DoEvent(EVENT::Inventory); }
  void OnClickHelp() { DoEvent(EVENT::Guide); }
  void OnStore() { DoEvent(EVENT::Store); }
  void OnLiveBook() { DoEvent(EVENT::LiveBook); }
  void OnSelectGroup() { DoEvent(EVENT::SelectGroup); }
  void OnTabView(const std::string& name);  // "main", or the groups
  void OnBack();

  struct TabButton {
    Ref<Object> button, nomalObj, selectedObj, newMark;
    // The state of selectedObj is the only record of the selection; switching that object
    // elsewhere changes what SetTabView decides.
    bool IsSelected() const { return selectedObj->activeSelf(); }
    // Const because it changes the objects referred to and not the references.
    void Select(bool) const;
    GROUP_FIELDS(TabButton, button, nomalObj, selectedObj, newMark)
  };
  Ref<Animation> anim;
  // The scene shows either othersBase or header, depending on whose book it is.
  Ref<Object> othersBase, header, helpButton, btnInventory, btnSelectGroup, btnStore, btnLiveBook;
  Ref<Profile> othersProfile;
  Ref<Label> othersNickname;
  Ref<CardBookStatusView> bestStatus;
  Ref<Emblem> bestEmblem;
  Ref<RawImage> bestImage;
  Ref<Label> bestGroupName;
  TabButton tab_Main, tab_GroupView;
  Ref<CardBookMainView> mainView;
  Ref<CardBookGroupView> groupView;
  FIELDS(CardBookView, SceneView, anim, othersBase, header, helpButton, btnInventory, btnSelectGroup, btnStore,
         btnLiveBook, othersProfile, othersNickname, bestStatus, bestEmblem, bestImage, bestGroupName, tab_Main,
         tab_GroupView, mainView, groupView, OnClickAllCard, OnInventory, OnClickHelp, OnStore, OnLiveBook,
         OnSelectGroup, OnTabView, OnBack)
};
