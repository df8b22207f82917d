#include "cards/book/screens/card_book_detail_popup.h"

#include "cards/book/card_book_control.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "device/audio/sound_fx.h"

COMPONENT(CardBookDetailCellView)
COMPONENT(CardBookDetailPopup)

namespace {

const Layouts::For<CardBookDetailPopup> popup{"Prefabs/Popup/Custom/Popup_CardBook_Detail"};

}  // namespace

// --- A theme

void CardBookDetailCellView::SetItem(Ref<CardBookDetailPopup> page) {
  page_ = page;
  RefreshCellView();
}

void CardBookDetailCellView::RefreshCellView() {
  auto params = page_ ? page_->GetParam<CardBookDetailPopup::Params>() : nullptr;
  if (!params) return;
  params->eventCallback(dataIndex, param_);
  WWWManaged::SetCdnTexture(theme, param_.themePath);
  ShowBadges();
  themeUpdatedAni->object()->setActive(param_.isUpdated);
  if (param_.isUpdated) EngineExtension::ForcePlay(themeUpdatedAni, true);
  badgeLeaderTheme->setActive(param_.isLeaderTheme);
  line->setActive(param_.isLineVisible);

  cards_.Show(itemType, {startPosition, cardInterval, maxColumn}, param_.cardParam, true);
  auto isThere = [](auto& record) { return record.has_value(); };
  bool hasPrism = std::ranges::any_of(param_.prismCardParam, isThere);
  for (auto& caption : {normalCard, prismCard}) caption->setActive(hasPrism);
  float below = cardInterval.y * float(CardRows::BelowFirst(int32_t(param_.cardParam.size()), maxColumn));
  CardRows prismRows{
      {prismStartPosition.x, prismStartPosition.y + below},
      cardInterval, maxColumn
  };
  prismCards_.Show(itemType, prismRows, param_.prismCardParam, true);
}

void CardBookDetailCellView::ShowBadges() {
  for (size_t i = 0; i < badge.size(); ++i) {
    bool isThere = i < param_.badgeList.size();
    badgeButton[i]->object()->setActive(isThere);
    if (!isThere) continue;
    WWWManaged::SetCdnTexture(badge[i], param_.badgeList[i], nullptr, {}, false);
    badgeButton[i]->setInteractable(param_.badgeGoList[i]);
  }
}

void CardBookDetailCellView::OnClickCard(Ref<Object> button) {
  auto tapped = button->getInParents<CardCollectionView>();
  auto params = page_->GetParam<CardBookDetailPopup::Params>();
  for (auto* grid : {&cards_, &prismCards_}) {
    auto& cards = grid->Cards();
    auto found = std::ranges::find(cards, tapped);
    if (found == cards.end() || !params || !params->onClickCard) continue;
    return params->onClickCard({dataIndex, int32_t(found - cards.begin()), grid == &prismCards_}, tapped->IsValid());
  }
}

// --- The group

void CardBookDetailPopup::GradeInfo::Show(const Shared<Sprite>& sprite, std::optional<int32_t> number,
                                          bool isMaxLevel) const {
  image->sprite = sprite;
  maxLevel->setActive(isMaxLevel);
  level->object()->setActive(number && !isMaxLevel);
  if (number) level->SetValue(uint32_t(*number));
}

void CardBookDetailPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  cellTemplate->object()->setActive(false);
  themes->source = this;
  themes->Reload();
  isJustBuilt_ = true;

  emblem->UpdateEmblem(params->emblemPath, Emblem::DIRECTION::Center);
  groupName->SetText(params->groupName);
  for (size_t i = 0; i < gradePoint.size(); ++i) gradePoint[i]->text = params->gradePoint[i];
  favoriteToggle.favoriteBtn->setInteractable(params->isMe);
  SetFavoriteToggle(params->isFavorite);
}

void CardBookDetailPopup::OnRefresh() {
  Super::OnRefresh();
  if (!std::exchange(isJustBuilt_, false)) themes->RefreshVisible();
  if (auto params = GetParam<Params>()) ShowGrade(params->grade);
}

void CardBookDetailPopup::ShowGrade(const Grade& grade) {
  auto levelOf = [&](int32_t level) { return grade.isRGrade ? std::optional(level) : std::nullopt; };
  gradeNow.Show(gradeSprites->GetSprite(grade.grade), levelOf(grade.level), false);
  gradeNext.Show(gradeSprites->GetSprite(grade.gradeNext), levelOf(grade.level + 1),
                 grade.isRGrade && grade.isMaxLevel);
  gauge->set(grade.gauge, false);
  count->text = grade.count;
  themePoint_Text->text = grade.themePointTxt;
}

// Nobody's favourites are known but the player's own.
void CardBookDetailPopup::SetFavoriteToggle(bool isFavorite) {
  bool isMe = GetParam<Params>()->isMe;
  favoriteToggle.selected->setActive(isMe && isFavorite);
  favoriteToggle.normal->setActive(isMe && !isFavorite);
}
// It shows what has become of it when the control tells.
void CardBookDetailPopup::OnMyFavoriteGroupFIVE() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (auto params = GetParam<Params>()) CardBookControl::SetFavorite(params->groupCode);
}

void CardBookDetailPopup::OnClickBadge() {
  if (auto params = GetParam<Params>(); params && params->onClickBadge) params->onClickBadge();
}

// --- Its themes

int CardBookDetailPopup::GetNumberOfCells(RecyclingList&) {
  auto params = GetParam<Params>();
  return params ? int(params->prismThemes.size()) : 0;
}
// A theme with prism cards is higher: they stand below the others.
double CardBookDetailPopup::GetCellViewSize(RecyclingList&, int row) {
  auto params = GetParam<Params>();
  float cards = defaultSpace + cellIntervalY * float(CardRows::BelowFirst(params->memberCount, maxColumn));
  return params->prismThemes[size_t(row)] ? 2 * cards : cards;
}
Ref<ListCell> CardBookDetailPopup::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(cellTemplate);
  cell->SetItem(this);
  return cell;
}
