/*
 * Puts prepared values into the widgets of the card book and turns touches into events for the
 * scene. Lists have a fixed number of cells that are reused, so every refresh switches their parts
 * both on and off. Which tab is selected is not stored in a variable but read from the tab
 * button's own objects. Showing the screen also asks anew for the mark on the groups' tab and for
 * the live book's button.
 */
#include "cards/book/screens/card_book_view.h"

#include "app/scenes/scene.h"
#include "content/managed.h"

COMPONENT(CardBookMainFavoriteGroupCellView)
COMPONENT(CardBookMainView)
COMPONENT(CardBookGroupCellView)
COMPONENT(CardBookGroupView)
COMPONENT(CardBookView)

// --- The first tab

void CardBookMainFavoriteGroupCellView::SetFavoriteGroupCell(const Param& p) {
  artistName->text = p.artistName;
  WWWManaged::SetCdnTexture(emblem, p.emblempath);
  newMark->setActive(p.newmark);
}

// A slot and its placeholder share an index and exactly one of them is active, so
// favoriteGroups_Temp needs at least as many entries as favoriteGroups_Five. Groups beyond the
// last slot are ignored.
void CardBookMainView::SetFavoriteGroup(const std::vector<CardBookMainFavoriteGroupCellView::Param>& groups) {
  for (size_t i = 0; i < favoriteGroups_Five.size(); ++i) {
    bool isTaken = i < groups.size();
    favoriteGroups_Five[i]->object()->setActive(isTaken);
    favoriteGroups_Temp[i]->setActive(!isTaken);
    if (isTaken) favoriteGroups_Five[i]->SetFavoriteGroupCell(groups[i]);
  }
}

// --- The second tab

void CardBookGroupCellView::Refresh(const Param& p) {
  // The cell may have shown the other kind on the page before, so all four parts are set each
  // time. The hidden half keeps its old content.
  status->object()->setActive(!p.isMajor);
  emblem->object()->setActive(!p.isMajor);
  majorFrame->setActive(p.isMajor);
  majorEmblem->object()->setActive(p.isMajor);
  if (p.isMajor) {
    majorEmblem->UpdateEmblem(p.emblemPath, Emblem::DIRECTION::Center);
  } else {
    status->Refresh(p.statusParams);
    emblem->UpdateEmblem(p.emblemPath, Emblem::DIRECTION::LeftTop);
  }
  groupName->text = p.groupName;
  newMark->setActive(p.isNew);
}

void CardBookGroupView::SetGroupPageSlot(const Param& p) {
  // Kept for the arrows, which send it along, and for redrawing the same page later.
  nowPage = p.page;
  // Pages count from 0 inside and from 1 on the screen: page 0 of 3 reads "1 / 3" and has only the
  // right arrow.
  pageText->text = fmt::format("{} / {}", p.page + 1, p.pageMax);
  arrowLeftBtn->setActive(p.page > 0);
  arrowRightBtn->setActive(p.page < p.pageMax - 1);
  // The same index runs through groupList, so there may be no more cells than GROUP_SLOT_MAX.
  for (size_t i = 0; i < cardBookGroupCellSlot.size(); ++i) {
    auto& group = p.groupList[i];
    cardBookGroupCellSlot[i]->object()->setActive(group.has_value());
    if (group) cardBookGroupCellSlot[i]->Refresh(*group);
  }
}

// --- The screen

void CardBookView::TabButton::Select(bool isSelected) const {
  selectedObj->setActive(isSelected);
  nomalObj->setActive(!isSelected);
}

bool CardBookView::SetTabView(TABTYPE tab) {
  bool isMain = tab == TABTYPE::MAIN;
  // Compared before anything is switched, because Select changes the very object that IsMainTab
  // reads.
  if (isMain == IsMainTab()) return false;
  tab_Main.Select(isMain);
  tab_GroupView.Select(!isMain);
  mainView->object()->setActive(isMain);
  groupView->object()->setActive(!isMain);
  return true;
}

void CardBookView::SetOthers(const Shared<DownloadPath>& profile, const std::string& name) {
  othersProfile->UpdateFace(profile, false);
  othersNickname->text = name;
  // This hides the button of the main tab too, so the groups' tab has to be selected below; the
  // player could not leave the main tab otherwise.
  ButtonActive(false);
  tab_GroupView.newMark->setActive(false);
  SetTabView(TABTYPE::GROUP_VIEW);
}

void CardBookView::SetBest(const std::string& groupName, const Shared<DownloadPath>& emblem,
                           const Shared<DownloadPath>& image, const CardBookStatusView::Param& grade) {
  bestGroupName->text = groupName;
  bestEmblem->UpdateEmblem(emblem, Emblem::DIRECTION::LeftTop);
  WWWManaged::SetCdnTexture(bestImage, image, nullptr, {}, false);
  bestStatus->Refresh(grade);
}

void CardBookView::ButtonActive(bool isActive) {
  for (auto& button : {helpButton, btnStore, btnLiveBook, btnInventory, btnSelectGroup, tab_Main.button})
    button->setActive(isActive);
}

void CardBookView::whenCreated() {
  Super::whenCreated();
  // Set piece by piece, since SetTabView would return early if the objects happen to start with
  // the main tab selected, and leave the rest unset.
  tab_Main.Select(true);
  tab_GroupView.Select(false);
  mainView->object()->setActive(true);
  groupView->object()->setActive(false);
}

void CardBookView::Show() {
  Super::Show();
  ShowCanvases();
  RefreshGroupNewMark();
  RefreshLiveBookBtn();
}
void CardBookView::Hide() {
  Super::Hide();
  HideCanvases();
}

void CardBookView::OnTabView(const std::string& name) {
  DoEvent(EVENT::Tab, int64_t(name == "main" ? TABTYPE::MAIN : TABTYPE::GROUP_VIEW));
}
void CardBookView::OnBack() { DoEvent(SYSTEM_EVENT::Back, object()); }
