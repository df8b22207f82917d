#include "music/screens/my_record_info_popup.h"

#include "content/managed.h"

COMPONENT(MyRecordInfoCellView)
COMPONENT(MyRecordInfoPopup)

namespace {
const Layouts::For<MyRecordInfoPopup> popup{"Prefabs/Popup/Custom/Popup_MyRecord"};
}

void MyRecordInfoCellView::SetItem(const Param& param, bool currentYear) {
  month->text = param.monthText;
  score->text = param.score;
  selectBgObj->setActive(param.isCurrentMonth && currentYear);
}

void MyRecordInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  WWWManaged::SetCdnTexture(ingameImage, params->picture, nullptr, {}, false);
  album->Refresh(params->musicParam, false);
  scoreValue->text = params->scoreValue;
  achievementValue->text = params->achievementValue;
  helpButton->setActive(params->isHelpActive);
  pageIndex_ = int32_t(params->years.size()) - 1;
  ShowRewards(false);
  OnRefresh();
}

void MyRecordInfoPopup::OnRefresh() {
  Super::OnRefresh();
  auto params = GetParam<Params>();
  if (!params || params->years.empty()) return;
  bool isLast = pageIndex_ == int32_t(params->years.size()) - 1;
  year->text = params->years.at(size_t(pageIndex_));
  for (size_t i = 0; i < myRecordInfoItems.size() && i < params->months.size(); i++)
    myRecordInfoItems[i]->SetItem(params->months[i], isLast);
  leftButton->setActive(pageIndex_ > 0);
  rightButton->setActive(!isLast);
}

void MyRecordInfoPopup::SetPage(int32_t page) {
  pageIndex_ = page;
  OnRefresh();
}

void MyRecordInfoPopup::ShowRewards(bool isShown) {
  myRecordRewardObj->setActive(isShown);
  monthlyScoreButton->setActive(isShown);
  myRecordInfoObj->setActive(!isShown);
  rewardButton->setActive(!isShown);
  if (isShown) myRecordRewardInfo->SetTiers(GetParam<Params>()->rewards);
}

void MyRecordInfoPopup::OnLeftArrow() { DoEvent(EVENT::Left, int64_t(pageIndex_)); }
void MyRecordInfoPopup::OnRightArrow() { DoEvent(EVENT::Right, int64_t(pageIndex_)); }
void MyRecordInfoPopup::OnWorldRecord() { DoEvent(EVENT::WordRecord); }
void MyRecordInfoPopup::OnMyRecord() { DoEvent(EVENT::MyRecord); }
void MyRecordInfoPopup::OnReward() { DoEvent(EVENT::Reward); }
void MyRecordInfoPopup::OnGuide() { DoEvent(EVENT::Guide); }
