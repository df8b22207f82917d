#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "carddata/card_info_popup.h"
#include "carddata/card_portrait_assist.h"
#include "carddata/master/collection_point_control.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/book/screens/card_book_records.h"
#include "cards/book/screens/card_book_scene.h"
#include "cards/install_special_type_card_assist.h"
#include "cards/install_zoom_up_card_assist.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "wallet/user_profile.h"

// The page of a group, and the ways from there to its cards.

namespace {

bool IsThere(const Shared<BookCard>& card) { return card != nullptr; }

void FillRecords(CardGrid::Records& records, const BookTheme::Slots& slots, bool isMe) {
  records.clear();
  for (auto& card : slots) records.push_back(CardRecord(card, isMe));
}

CardBookDetailPopup::Grade GradeOf(BookGroup& group, bool isMe) {
  auto grade = group.GetGrade(isMe);
  return {.grade = int32_t(grade),
          .gradeNext = int32_t(group.GradeNext),
          .isRGrade = grade == CardGrade::R,
          .isMaxLevel = group.MyCardBookGradeInfo.isMaxLevel,
          .level = group.Level,
          .gauge = group.Gauge,
          .count = fmt::format("{} / {}", group.Point, group.NextPoint),
          .themePointTxt = Text::Format(T(180802001), group.GetThemePoint(), group.GetThemeTotalPoint())};
}

Shared<CardBookDetailPopup::Params> PageOf(const Shared<BookGroup>& group, bool isMe) {
  auto params = std::make_shared<CardBookDetailPopup::Params>();
  params->groupCode = group->Group->Code();
  params->emblemPath = group->Group->EmblemImagePath();
  params->groupName = group->Group->Name();
  params->memberCount = group->Group->MemberCount();

  params->grade = GradeOf(*group, isMe);
  for (auto& [grade, points] : CollectionPointDataControl::BasicGradePoint())
    if (CardGrade::C <= grade && grade <= CardGrade::R)
      params->gradePoint[size_t(CardGrade::R) - size_t(grade)] = Text::Format(T(181414020 - int32_t(grade)), points);

  params->isMe = isMe;
  for (auto& theme : group->ThemeList)
    params->prismThemes.push_back(std::ranges::any_of(theme->PrismCardList, IsThere));
  params->eventCallback = [group, isMe](int32_t row, CardBookDetailCellView::Param& shown) {
    auto& theme = *group->ThemeList[size_t(row)];
    shown.themePath = theme.Data->LargeNameImagePath();
    shown.badgeList = theme.Data->CardBookMarkList;
    shown.badgeGoList = theme.Data->CardBookGoList;
    shown.isUpdated = theme.IsUpdated();
    shown.isLeaderTheme = UserControl::LeaderTheme() == theme.Data->Code();
    shown.isLineVisible = size_t(row) + 1 < group->ThemeList.size();
    FillRecords(shown.cardParam, theme.CardList, isMe);
    FillRecords(shown.prismCardParam, theme.PrismCardList, isMe);
  };
  return params;
}

const BookCard& CardAt(const BookGroup& group, BookPlace place) {
  auto& theme = *group.ThemeList[size_t(place.theme)];
  return *(place.isPrism ? theme.PrismCardList : theme.CardList)[size_t(place.slot)];
}

CardLargeViewParams LargeRecord(const BookCard& card) { return ViewControl::SetCardLarge(*card.Data, card.Grade(), 0); }

}  // namespace

Task CardBookScene::ShowGroup(Group group, std::optional<BookPlace> card, float scrollPosition) {
  AssetControl::DownloadPaths pictures;
  group->ExtractTexturePath(pictures);
  LoadingIndicator::Active();
  co_await answered([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();

  bool isMe = IsMe();
  auto params = PageOf(group, isMe);
  params->isFavorite = IsFavorite(params->groupCode);
  params->onClickBadge = [this] { GoToStore(detail_); };
  params->onClickCard = [this, group](BookPlace place, bool isCollected) {
    if (!isCollected) return GoToStore(detail_);
    SoundFx::Play(AssetControl::SOUND_SELECT);
    ShowCard(group, place);
  };
  auto opened = [=, this](const Ref<Popup>& popup) {
    detail_ = popup.as<CardBookDetailPopup>();
    popup->BindEvent(CardBookDetailPopup::EVENT::Help, [popup](auto&&...) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      popup->Hide();
      ViewControl::OpenCadBookDetailHelpPopup([popup] {
        if (popup) popup->Show();
      });
    });
    detail_->themes->SetScrollPosition(scrollPosition);
    if (card) ShowCard(group, *card);
  };
  co_await answered([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_CardBook_Detail", params, ViewControl::Telling(done), opened);
  });

  detail_ = nullptr;
  if (isMe) {  // the player has seen its new cards
    group->HideNew();
    CardBookControl::CheckCardGroupNewMark();
    CardBookControl::CheckFavoriteNewMark();
    RefreshFavoriteGroupFive();
  }
  RefreshGroup();
}

// Cards have come while it was open.
void CardBookScene::RefreshDetail() {
  auto params = detail_ ? detail_->GetParam<CardBookDetailPopup::Params>() : nullptr;
  auto& book = CardBookControl::SharedInfo;
  auto group = params && book ? CardBookControl::GetGroupItem(book->GroupList, params->groupCode) : nullptr;
  if (!group) return;
  params->grade = GradeOf(*group, IsMe());
  detail_->Refresh();
}

// --- A card

void CardBookScene::ShowCard(const Group& group, BookPlace place) {
  auto& card = CardAt(*group, place);
  detail_->Hide();
  CardInfoPopup::Open(
      CardInfoPopup::NewParams(card.Data, LargeRecord(card)),
      [=, this](const Ref<Popup>& info) {
        SoundFx::Play(AssetControl::SOUND_SELECT);
        Run(ShowLargeCard(group, place, info));
      },
      [page = detail_] {
        if (page) page->Show();
      });
}

Task CardBookScene::ShowLargeCard(Group group, BookPlace place, Ref<Popup> info) {
  auto& card = CardAt(*group, place);
  auto data = card.Data;
  info->Hide();
  bool isInSpace = IsMe() && data->Theme->IsSpecialType() && card.Grade() >= data->ZoomUpCardVideoUnlock();
  if (isInSpace) {
    bool isThere = co_await answered<bool>(
        [&](auto done) { InstallSpecialTypeCardAssist::Open(data->Code(), card.Grade(), done); });
    if (isThere) co_return ShowInSpace(group, place);
  } else {
    bool isThere = !IsMe() || co_await answered<bool>([&](auto done) { InstallZoomUpCardAssist::Open(data, done); });
    if (isThere) co_await answered([&](auto done) { CardPortraitAssist::Open(data, LargeRecord(card), done, IsMe()); });
  }
  if (info) info->Show();
}

// In a scene of its own, from which the player comes back to this card.
void CardBookScene::ShowInSpace(const Group& group, BookPlace place) {
  auto& card = CardAt(*group, place);
  InventoryControl::LastVisit().SelectedSpecialTypeCard = {card.Data->Code(), card.Grade()};
  CardBookControl::LastVisit() = {.LastOpenGroup = group,
                                  .LastScrollPosition = float(detail_->themes->ScrollPosition()),
                                  .LastOpenIndex1 = place.theme,
                                  .LastOpenIndex2 = place.slot,
                                  .IsLastOpenPrism = place.isPrism,
                                  .IsCardbookTapGroup = !view_->IsMainTab(),
                                  .GroupPageValue = view_->groupView->nowPage};
  detail_->Close();
  Leave(SCENE_TYPE::CardDetail);
}
