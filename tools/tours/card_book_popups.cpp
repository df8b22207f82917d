/*
 * Opens four popups with made-up contents, so that each can be looked at without a player or a
 * server. Each function fills a parameter object, hands it to ViewControl::OpenPopup and passes
 * `heard` along. Cells and items are filled later, through callbacks kept in those parameters, and
 * Card supplies the cards for two of the popups. The list at the end pairs each function with the
 * popup's path and some of its texts. These stand in both places, so a change to one side belongs
 * on the other too.
 */
#include "app/records/reward.h"
#include "app/texts/locale.h"
#include "carddata/screens/grade_up_popup.h"
#include "cards/book/screens/card_book_all_popup.h"
#include "cards/book/screens/card_book_detail_popup.h"
#include "cards/book/screens/card_book_view.h"
#include "cards/change_group_popup.h"
#include "tools/tours/gallery_popups.h"

// The popups of the card book, with a group of seven.
namespace {

using Heard = PopupGallery::Heard;

constexpr int32_t members = 7;

constexpr auto Picture = &PopupGallery::Picture;

// Derives the look from the two numbers alone, so the same cell comes out the same each time. A
// card is missing when artist + theme divides by three: in theme 0 these are artists 3 and 6.
// Artist 2 is new in theme 0, but in theme 1 the sum is 3, so the card is missing and not new
// either.
CardCollectionView::Params Card(int32_t artist, int32_t theme) {
  CardCollectionView::Params card;
  // `theme` is an offset from 801: Card(2, 1) takes card/802_2_small.jpg.
  card.photoPath = Picture(fmt::format("card/{}_{}_small.jpg", 801 + theme, artist));
  card.isValid = (artist + theme) % 3 != 0;
  card.isNew = card.isValid && artist == 2;
  card.tier = card.isValid ? CardGrade(artist % 5) : CardGrade::NON;
  // The letter is picked with the same artist % 5 as the tier above, so the string has to keep the
  // order of CardGrade. Artist 7 gives index 2 and the file frame/1_A_Collection.png.
  if (card.isValid) card.tierPath = Picture(fmt::format("frame/1_{}_Collection.png", "CBASR"[artist % 5]));
  return card;
}

void ShowAll(const Heard& heard) {
  auto params = std::make_shared<CardBookAllPopup::Params>();
  params->title = T(181302001);
  // These numbers are fixed and not summed from the counts below. The entry at the end formats the
  // text with the same two, and they have to change together.
  params->message = Text::Format(T(180501001), 38, 120);
  params->cardCountByGroupList = {members, 2 * members, members};
  // The callback holds a copy of the counts. Capturing `params` instead would make the object own
  // itself through its callback, and it would never be freed.
  params->eventCallback = [counts = params->cardCountByGroupList](int32_t row, CardBookAllCellView::Param& shown) {
    shown.groupName = "Rakarin";
    shown.cardCount = Text::Format(T(180802001), 4, counts[size_t(row)]);
    // `shown` comes in by reference and may still hold the cards of an earlier row, to which
    // push_back would add.
    shown.cardParam.clear();
    // Row 1 has 14 cards, so i % members + 1 runs through artists 1 to 7 twice.
    for (int32_t i = 0; i < counts[size_t(row)]; ++i) shown.cardParam.push_back(Card(i % members + 1, row));
  };
  ViewControl::OpenPopup("Custom/Popup_CardBook_All", params, heard);
}

void ShowGroup(const Heard& heard) {
  auto params = std::make_shared<CardBookDetailPopup::Params>();
  params->emblemPath = Picture("emblem/1.png");
  params->groupName = "Rakarin";
  // The gauge is a number of its own beside its text: 36 / 60 is 0.6, so both have to change
  // together.
  params->grade = {.grade = int32_t(CardGrade::S),
                   .gradeNext = int32_t(CardGrade::R),
                   .gauge = 0.6f,
                   .count = "36 / 60",
                   .themePointTxt = Text::Format(T(180802001), 300, 1650)};
  // Five consecutive text ids, 181414016 to 181414020, get the points 50, 40, 30, 20 and 10.
  for (int32_t i = 0; i < 5; ++i) params->gradePoint[size_t(i)] = Text::Format(T(181414016 + i), 50 - 10 * i);
  params->isMe = params->isFavorite = true;
  params->memberCount = members;
  // The middle theme is the one with prism cards; the callback repeats this as row == 1.
  params->prismThemes = {false, true, false};
  params->eventCallback = [](int32_t row, CardBookDetailCellView::Param& shown) {
    shown.themePath = Picture(fmt::format("theme/{}_large.png", 801 + row));
    shown.isUpdated = shown.isLeaderTheme = row == 0;
    shown.isLineVisible = row < 2;
    shown.cardParam.clear();
    shown.prismCardParam.clear();
    for (int32_t artist = 1; artist <= members; ++artist) {
      shown.cardParam.push_back(Card(artist, row));
      // An empty optional keeps the place of an artist without a prism card, so both lists have
      // one element per artist and the same index means the same artist.
      shown.prismCardParam.push_back(row == 1 ? std::optional(Card(artist, row)) : std::nullopt);
    }
  };
  ViewControl::OpenPopup("Custom/Popup_CardBook_Detail", params, heard);
}

void ShowFamily(const Heard& heard) {
  auto params = std::make_shared<ChangeGroupPopup::Params>();
  params->title = "Rakarin";
  params->itemCount = 5;
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& item) {
    CardBookGroupCellView::Param group;
    // The index drives the whole state: item 3 has grade 3 and a gauge of 0.6, and the last one,
    // 4, is the R grade.
    group.statusParams = {.grade = index, .isRGrade = index == 4, .level = 3, .gauge = float(index) / 5};
    group.emblemPath = Picture(fmt::format("emblem/{}.png", index + 1));
    group.groupName = "Rakarin";
    group.isNew = index == 1;
    EngineExtension::FindComponent<CardBookGroupCellView>(item, "CardBookGroupCellView")->Refresh(group);
  };
  ViewControl::OpenPopup("Custom/Popup_CardBook_SelectSubGroup", params, heard);
}

void ShowRisenGroups(const Heard& heard) {
  auto params = std::make_shared<GradeUpPopupParams>();
  params->title = T(180302001);
  params->message = T(180303001);
  params->btnOkText = T(180304001);
  params->itemCount = 3;
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& item) {
    // Items 0 to 2 take emblems 1 to 3 and the numbers 2 to 4.
    item->get<GradeUpView>()->Set(Picture(fmt::format("emblem/{}.png", index + 1)), index + 2);
  };
  ViewControl::OpenPopup("Custom/Popup_CardBook_GradeUp", params, heard);
}

// A lambda instead of a ready list leaves it to the gallery when the texts are looked up and
// formatted.
PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"all cards",            ShowAll,         {"Custom/Popup_CardBook_All", 181302001, {Text::Format(T(180501001), 38, 120)}, ""}},
      {"a group of the book",  ShowGroup,       {"Custom/Popup_CardBook_Detail", "", {}, ""}                                       },
      {"risen groups",         ShowRisenGroups, {"Custom/Popup_CardBook_GradeUp", 180302001, {180303001}, 180304001}               },
      {"a family of the book", ShowFamily,      {"Custom/Popup_CardBook_SelectSubGroup", "Rakarin", {}, ""}                        },
  };
}};

}  // namespace
