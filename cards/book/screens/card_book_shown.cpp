/*
 * Fills both tabs of the card book from the shared book and the static controls, and hands the
 * view finished parameters. Opening and event handlers lead here, and each refresh reads the
 * present data anew instead of patching what is shown. Own and foreign books part ways at IsMe:
 * the favourites and the mark on the groups' tab are refreshed for the player's own book only. The
 * favourites kept in favorites_ go by the same places as the cells on the screen, so both are
 * rebuilt together.
 */
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/master/collection_achievement_control.h"
#include "cards/book/screens/card_book_records.h"
#include "cards/book/screens/card_book_scene.h"
#include "foundation/format.h"

// What the two tabs of the card book show.

namespace {

using Ladders = CollectionAchievementDataControl;

// When CurrentLevel has no step to give, `param` keeps its defaults and only the titles and points
// are filled in.
CardBookCollectionPointView::Params LadderRecord(Ladders::TYPE type, int32_t title, int32_t notice, int32_t points,
                                                 int32_t totalPoints) {
  CardBookCollectionPointView::Params ladder;
  ladder.title = T(title);
  ladder.noticeMessage = T(notice);
  ladder.subNoticeMessage = T(181414027);
  ladder.pointFormat = T(180802001);
  ladder.progressPoint = points;
  ladder.totalPoint = totalPoints;
  if (auto step = Ladders::CurrentLevel(type)) {
    ladder.param = CardBookCollectionPointCellView::ProgressCollectionParms(*step, Ladders::AllClear(type), points,
                                                                            step->RewardQuantity());
    ladder.param.getText = T(181414011);
    ladder.param.completeText = T(181414012);
  }
  return ladder;
}

}  // namespace

void CardBookScene::RefreshSetMainView() {
  RefreshOthers();
  RefreshBestCardBook();
  RefreshFavoriteGroupFive();
  RefreshCollection();
}
// Draws the page that the view last stored, so the player stays where he was when the data
// changes.
void CardBookScene::RefreshGroup(bool) {
  RefreshOthers();
  RefreshSetGroupViewPage(view_->groupView->nowPage);
  RefreshDetail();
}

// The header and the other player's panel exclude each other. Past the early return both
// SharedInfo and its Person are set, which the dereference relies on.
void CardBookScene::RefreshOthers() {
  view_->header->setActive(IsMe());
  view_->othersBase->setActive(!IsMe());
  if (IsMe()) return;
  auto& person = *CardBookControl::SharedInfo->Person;
  view_->SetOthers(ViewControl::ToProfilePath(person.ProfileCode()), Text::Format(T(181101001), person.Name()));
}

// --- The first tab

void CardBookScene::RefreshBestCardBook(bool) {
  auto& book = CardBookControl::SharedInfo;
  if (!book) return;
  if (auto best = book->BestCardBook)
    view_->SetBest(best->Group->Name(), best->GroupEmblemImagePath(), best->Group->BestCardbookImage(),
                   GradeRecord(*best, IsMe()));
  else
    view_->SetBest(T(180701001), nullptr, nullptr, {.grade = int32_t(CardGrade::NON)});
}

bool CardBookScene::IsFavorite(int32_t groupCode) {
  auto codes = CardBookControl::Favorites();
  return std::ranges::find(codes, groupCode) != codes.end();
}

// A slot on the screen is an index into favorites_, so a group must enter both lists or neither. A
// code without a group in this book uses up no slot: codes 7, 9 and 12 with 9 unknown give 7 in
// slot 0 and 12 in slot 1. Once the slots are full, the remaining codes are passed over.
void CardBookScene::RefreshFavoriteGroupFive(bool) {
  auto& book = CardBookControl::SharedInfo;
  if (!book || !IsMe()) return;
  favorites_.clear();
  std::vector<CardBookMainFavoriteGroupCellView::Param> cells;
  for (int32_t code : CardBookControl::Favorites()) {
    auto group = CardBookControl::GetGroupItem(book->GroupList, code);
    if (!group || cells.size() == view_->mainView->favoriteGroups_Five.size()) continue;
    favorites_.push_back(group);
    cells.push_back({group->Group->Name(), group->Group->EmblemImagePath(), group->IsNew});
  }
  view_->mainView->SetFavoriteGroup(cells);
  // An open page of a group may show one that has no slot here, so its toggle asks the whole list
  // of favourites.
  if (detail_) detail_->SetFavoriteToggle(IsFavorite(detail_->GetParam<CardBookDetailPopup::Params>()->groupCode));
}

void CardBookScene::RefreshCollection(bool) {
  auto& book = CardBookControl::SharedInfo;
  if (!book) return;
  using enum Ladders::TYPE;
  auto& main = *view_->mainView;
  main.cardCollectionPoint->SetCollection(
      LadderRecord(CARD, 181414009, 181414025, book->CardCollectCurrentPoint, book->CardCollectTotalPoint));
  // The theme points come from the control, while the card points above come from the shared book.
  auto themes = LadderRecord(THEME, 181414010, 181414026, CardBookControl::GetThemePoint(),
                             CardBookControl::GetTotalThemePoint());
  themes.buffScoreTitle = T(181414013);
  themes.buffScore = Ladders::CardBookThemeBuffBonusScore();
  main.themeCollectionPoint->SetCollection(themes);
  view_->RafreshTabMainNewMark();
}

// --- The second tab

void CardBookScene::RefreshSetGroupViewPage(int32_t page) {
  constexpr auto room = size_t(CardBookGroupView::GROUP_SLOT_MAX);
  // Stands in when no book is set; static, so that the reference below stays valid.
  static const std::vector<Group> none;
  auto& groups = CardBookControl::SharedInfo ? CardBookControl::SharedInfo->GroupList : none;
  // Rounds up: 17 groups with room for 8 give (17 + 7) / 8 = 3 pages, and no groups give 0.
  CardBookGroupView::Param shown{.page = page, .pageMax = int32_t((groups.size() + room - 1) / room)};
  // Page 2 starts at index 16. With 17 groups it fills slot 0 only, and the slots left without a
  // value are hidden by the view.
  size_t first = size_t(page) * room;
  for (size_t i = 0; i < room && first + i < groups.size(); ++i)
    shown.groupList[i] = GroupRecord(*groups[first + i], IsMe());
  view_->groupView->SetGroupPageSlot(shown);
  // SetOthers has switched this mark off for another player's book, and asking again could bring
  // it back.
  if (IsMe()) view_->RefreshGroupNewMark();
}
