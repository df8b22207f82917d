#include "battle/screens/reward_popup.h"

#include "battle/rules/reward_columns.h"
#include "content/managed.h"

COMPONENT(MusicBattleRewardIconView)
COMPONENT(MusicBattleRewardItemView)
COMPONENT(MusicBattleRewardCellView)
COMPONENT(MusicBattleRewardPopup)

namespace {
const Layouts::For<MusicBattleRewardPopup> popup{"Prefabs/Popup/Custom/Popup_MusicBattle_Reward"};
}

void MusicBattleRewardIconView::Refresh(const Params& p) {
  object()->setActive(p.icon != nullptr);
  if (!p.icon) return;
  WWWManaged::SetCdnTexture(iconImage, p.icon, nullptr, {}, false);
  quantity->text = p.quantity;
}

void MusicBattleRewardItemView::Refresh(const Params* p) {
  object()->setActive(p != nullptr);
  if (!p) return;
  winText->text = p->winText;
  for (size_t i = 0; i < items.size() && i < p->icons.size(); ++i) items[i]->Refresh(p->icons[i]);
}

void MusicBattleRewardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  tapText->text = params->rankingRewardText;
  scroller->source = this;
  scroller->Reload();
}

int MusicBattleRewardPopup::GetNumberOfCells(RecyclingList&) {
  return int(RewardColumns(GetParam<Params>()->rows.size()).size());
}
Ref<ListCell> MusicBattleRewardPopup::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto& rows = GetParam<Params>()->rows;
  auto places = RewardColumns(rows.size())[size_t(dataIndex)];
  auto row = list.TakeCell(cell);
  row->leftItem->Refresh(places.left ? &rows[*places.left] : nullptr);
  row->rightItem->Refresh(places.right ? &rows[*places.right] : nullptr);
  return row;
}
