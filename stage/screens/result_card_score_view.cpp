#include "stage/screens/result_card_score_view.h"

#include "foundation/format.h"

COMPONENT(ResultCardScoreItem)
COMPONENT(ResultCardScoreView)

void ResultCardScoreItem::SetItem(OnEventListener listener, const StaticParams& params) {
  onEventListener_ = std::move(listener);
  objLeaderIcon->setActive(params.isLeader);
  card->Refresh(params.cardParams);
  textArtistName->text = params.artistName;
  textThemeName->text = params.themeName;
  RefreshCellView();
}

void ResultCardScoreItem::RefreshCellView() {
  if (onEventListener_) Refresh(onEventListener_(*this, dataIndex));
}

void ResultCardScoreItem::Refresh(const Params& params) {
  textScore->text = Text::Format("{0:N0}", params.score);
  imageGaugeBar->fillAmount = params.rate;
  if (params.color) imageGaugeBar->color = *params.color;
}

ResultCardScoreItem::Params& ResultCardScoreItem::GetParam() {
  paramBuffer_.Dispose();
  return paramBuffer_;
}

void ResultCardScoreView::SetData(std::vector<ResultCardScoreItem::StaticParams> rows,
                                  ResultCardScoreItem::OnEventListener listener) {
  staticParamsList_ = std::move(rows);
  onEventListener_ = std::move(listener);
  list->source = this;
  list->Reload();
}

void ResultCardScoreView::Refresh() { list->RefreshVisible(); }

Ref<ListCell> ResultCardScoreView::GetCellView(RecyclingList& rows, int dataIndex, int) {
  auto cell = rows.TakeCell(itemTemplate);
  cell->SetItem(onEventListener_, staticParamsList_[size_t(dataIndex)]);
  return cell;
}
