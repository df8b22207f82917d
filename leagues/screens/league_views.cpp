#include "leagues/screens/league_views.h"

#include "foundation/string.h"
#include "leagues/rules/time_left.h"

COMPONENT(WeeklyLeagueCellView)
COMPONENT(LeagueTabView)
COMPONENT(WeeklyLeagueView)
COMPONENT(VimbrelLeagueView)

namespace {

void SetActive(const Ref<Object>& object, bool isActive) {
  if (object) object->setActive(isActive);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}
void SetHeading(const Ref<Label>& label, const std::string& text) {  // without a text the layout's stays
  if (label && !text.empty()) label->text = text;
}

}  // namespace

// --- A row

void WeeklyLeagueCellView::SetItem(const OnGetParam& onGetParam, LeagueZone zone, const Pressed& pressed) {
  SetActive(promo, zone == LeagueZone::Promote);
  SetActive(degrade, zone == LeagueZone::Degrade);
  SetActive(keep, zone == LeagueZone::Keep);
  if (!onGetParam_) {
    onGetParam_ = onGetParam;
    pressed_ = pressed;
  }
  RefreshCellView();
}
void WeeklyLeagueCellView::RefreshCellView() {
  if (!onGetParam_) return;
  auto& params = item->GetParam();
  onGetParam_(params, dataIndex);
  item->Refresh(params);
}
void WeeklyLeagueCellView::OnPress() {
  auto pressed = pressed_;  // what it opens may discard the cell
  if (pressed) pressed(object());
}

// --- The list and the time

void LeagueTabView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
}
void LeagueTabView::SetData(const ListParams& p) {
  count_ = p.count;
  promote_ = p.promote;
  degrade_ = p.degrade;
  onGetParam_ = p.rankingListViewRefreshHandler;
  scroller->DiscardCells();  // they would go on asking the former handler
  scroller->Reload(0);
}
Ref<ListCell> LeagueTabView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto taken = list.TakeCell(cell);
  taken->SetItem(onGetParam_, ZoneOf(dataIndex, count_, promote_, degrade_),
                 [view = Ref<LeagueTabView>(this)](auto row) {
                   if (view) view->DoEvent(EVENT::Item, row);
                 });
  return taken;
}
void LeagueTabView::OnClickRewardInfo() { DoEvent(EVENT::Reward); }

void LeagueTabView::SetRemainingTime(const ListParams& p) {
  stop(counting_);
  if (p.timeFunc) counting_ = startTask(CountDown(p.timeFunc, p.leagueEndTime));
}
// Writes only what has changed: between two seconds nothing is made anew.
Task LeagueTabView::CountDown(std::function<DateTime()> now, DateTime end) {
  using std::chrono::seconds;
  for (int64_t shown = -1; shown != 0; co_await endOfFrame()) {
    auto time = now();
    int64_t left = time < end ? std::chrono::ceil<seconds>(end - time).count() : 0;
    if (left == shown) continue;
    shown = left;
    if (remainingTime) remainingTime->text = DaysToSeconds(seconds(left));
    EachSecond(time);
  }
}

// --- The weekly league

void WeeklyLeagueView::Refresh(const Params& p) {
  leagueClass->ShowClass(p.leagueViewClassIndex, p.leagueViewUseLight, p.leagueViewClassName);
  SetText(leagueClass->classNameHeader, p.leagueViewClassNameHeader);
  SetText(monthlyAchievementHeader, p.monthlyAchievementHeader);
  SetText(monthlyAchievement, p.monthlyAchievement);
  SetText(rankingHeader, p.rankingHeader);
  SetText(rewardHeader, p.rewardText);
  SetText(totalScoreHeader, p.totalScoreHeader);
  SetText(totalScore, StringExtension::ToCommaSeparatedStringI(p.totalScore, 3));
  weeklyRecord->Refresh(p.recordParam);
  SetData(p);
  SetScrollerCell();
  SetRemainingTime(p);
}
void WeeklyLeagueView::SetScrollerCell() { scroller->JumpTo(0, scroller->snapSettings, 0); }

// --- The Vimbrel league

void VimbrelLeagueView::Refresh(const Params& p) {
  rankingIndex_ = p.rankingItemIndex;
  isVimbrelLeague_ = p.isVimbrelLeague;
  SetHeading(myRankHeader, p.rankingHeader);
  SetText(myRank, p.rankingIndex);
  SetHeading(percentileHeader, p.percentileHeader);
  SetText(percentile, p.percentileIndex);
  SetHeading(totalRankingScoreHeader, p.totalScoreHeader);
  SetText(totalRankingScore, p.totalScoreIndex);
  SetHeading(rewardInfoText, p.rewardInfoBtnText);
  SetHeading(vimbrelRankingHeader, p.vimbrelRankingHeader);
  vimbrelRecord->Refresh(p.recordParam);
  topItem->object()->setActive(p.ranking1stParam.has_value());
  if (p.ranking1stParam) topItem->Refresh(*p.ranking1stParam);
  if (p.count > 0) SetData(p);
  SetScrollerCell();
  SetRemainingTime(p);
}
void VimbrelLeagueView::SetScrollerCell() {
  if (isVimbrelLeague_ && scroller->Count() > rankingIndex_) scroller->JumpTo(rankingIndex_, scroller->snapSettings, 0);
}
