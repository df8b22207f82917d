#include "music/screens/new_world_record_popup.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "device/audio/sound_fx.h"
#include "wallet/special_user_control.h"

COMPONENT(WorldRecordItemCellView)
COMPONENT(NewWorldRecordPopup)

namespace {
const Layouts::For<NewWorldRecordPopup> popup{"Prefabs/Popup/Custom/Popup_MyRecord_WorldRecord"};
}

// --- A place

void WorldRecordItemCellView::SetItem(const Param& param, Ref<NewWorldRecordPopup> popup) {
  popup_ = popup;
  objectID_ = param.objectID;
  for (size_t i = 0; i < medals.size(); i++) medals[i]->setActive(int(i) == dataIndex);
  place->text = size_t(dataIndex) < medals.size() ? "" : std::to_string(dataIndex + 1);
  bool isTaken = param.objectID >= 0;
  person->setActive(isTaken);
  nobody->setActive(!isTaken);
  profile->object()->setActive(isTaken);
  profile->UpdateFace(param.profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(param.nickname, param.specialUserCode));
  score->text = param.score;
  updateAt->text = param.updateAt;
  updateAt->object()->setActive(!param.updateAt.empty());
  selected->setActive(param.isSelect);
  cardList->setActive(param.onCardListBtn);
  for (size_t i = 0; i < cards.size() && param.onCardListBtn; i++) {
    bool isUsed = i < param.cards.size();
    cards[i]->object()->setActive(isUsed);
    if (isUsed) cards[i]->Refresh(param.cards[i]);
  }
}
void WorldRecordItemCellView::OnCardList() {
  auto popup = popup_;  // the list is built anew in it
  if (popup) popup->OpenCardList(dataIndex);
}

void WorldRecordItemCellView::OnUserProfile() {
  if (popup_) popup_->DoEvent(NewWorldRecordPopup::EVENT::UserInfo, objectID_);
}

// --- The popup

void NewWorldRecordPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  listScroller->source = this;
  WWWManaged::SetCdnTexture(backgroundImage, params->picture, nullptr, {}, false);
  album->Refresh(params->musicParam, false);
  helpButton->setActive(params->isHelpActive);
  isRewards_ = false;
  ShowSeason(params->page, std::move(params->season));
}

void NewWorldRecordPopup::ShowSeason(int32_t page, Season season) {
  auto params = GetParam<Params>();
  params->page = page;
  params->season = std::move(season);
  auto& shown = params->season;
  period->text = shown.period;
  myRank->text = shown.myRank;
  myScore->text = shown.myScore;
  leftButton->setActive(page > 0);
  rightButton->setActive(page < params->pageCount - 1);
  notavailableObj->setActive(!shown.isPeriod);
  ShowWindow(isRewards_);

  listScroller->Reload();
  auto mine = std::ranges::find_if(shown.rows, &WorldRecordItemCellView::Param::isSelect);
  if (mine != shown.rows.end())
    listScroller->JumpTo(int(mine - shown.rows.begin()), listScroller->snapSettings, listScroller->snapSettings.time);
}

void NewWorldRecordPopup::ShowRewards() {
  auto& season = ShownSeason();
  placeRewards->SetTiers(season.places);
  if (!season.achievement) return;
  for (auto& icon : rewardIcons) WWWManaged::SetCdnTexture(icon, season.achievement->reward, nullptr, {}, false);
  songs->text = season.achievement->songs;
  available->text = season.achievement->available;
  for (auto& label : each) label->text = season.achievement->each;
}

void NewWorldRecordPopup::ShowWindow(bool isRewards) {
  isRewards_ = isRewards;
  auto& season = ShownSeason();
  availableObj->setActive(season.isPeriod && !isRewards);
  rewardNewObj->setActive(season.isPeriod && isRewards && season.achievement);
  rewardObj->setActive(season.isPeriod && isRewards && !season.achievement);
  recordListButton->setActive(season.isPeriod && isRewards);
  rewardButton->setActive(season.isPeriod && !isRewards);
  if (isRewards) ShowRewards();
}

void NewWorldRecordPopup::OpenCardList(int32_t dataIndex) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  auto& rows = ShownSeason().rows;
  for (size_t i = 0; i < rows.size(); i++) rows[i].onCardListBtn = int32_t(i) == dataIndex && !rows[i].onCardListBtn;
  double place = listScroller->ScrollPosition();
  listScroller->Reload();
  listScroller->SetScrollPosition(place);
}

// --- The list

int NewWorldRecordPopup::GetNumberOfCells(RecyclingList&) { return int(ShownSeason().rows.size()); }
double NewWorldRecordPopup::GetCellViewSize(RecyclingList&, int dataIndex) {
  bool isOpen = ShownSeason().rows[size_t(dataIndex)].onCardListBtn;
  return PrefabOf(dataIndex)->object()->rect().height + (isOpen ? cellExpansionSize : 0);
}
Ref<ListCell> NewWorldRecordPopup::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(PrefabOf(dataIndex));
  cell->SetItem(ShownSeason().rows[size_t(dataIndex)], this);
  return cell;
}

// --- Touches

void NewWorldRecordPopup::OnLeftArrow() { DoEvent(EVENT::Left, int64_t(GetParam<Params>()->page)); }
void NewWorldRecordPopup::OnRightArrow() { DoEvent(EVENT::Right, int64_t(GetParam<Params>()->page)); }
void NewWorldRecordPopup::AllClose() { DoEvent(EVENT::AllClose); }
void NewWorldRecordPopup::OnHelp() { DoEvent(EVENT::Guide); }
void NewWorldRecordPopup::OnRewardBtn() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ShowWindow(true);
}
void NewWorldRecordPopup::OnRecordListBtn() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ShowWindow(false);
}
