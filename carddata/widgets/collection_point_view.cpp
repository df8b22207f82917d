#include "carddata/widgets/collection_point_view.h"

#include "content/extra_resources.h"
#include "foundation/string.h"

namespace {

std::string WithCommas(int32_t number) { return StringExtension::ToCommaSeparatedStringI(number, 3); }

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

// --- A step

COMPONENT(CardBookCollectionPointCellView)

CardBookCollectionPointCellView::Param CardBookCollectionPointCellView::ProgressCollectionParms(
    const CollectionAchievementDataControl::Data& level, bool clear, int32_t progressPoint, int32_t rewardCount) {
  using enum MISSION_TYPE;
  return {.pointText = Text::Format(level.MissionLocale(), WithCommas(level.PointValue())),
          .rewardPath = ExtraResourceControl::FindPath(level.RewardIcon()),
          .quantity = WithCommas(rewardCount),
          .getText = "",
          .completeText = "",
          .type = clear                                ? Completed
                  : progressPoint < level.PointValue() ? progress
                                                       : Reward};
}

void CardBookCollectionPointCellView::SetMission(const Param& param) {
  bool isReached = param.type == MISSION_TYPE::Reward, isCompleted = param.type == MISSION_TYPE::Completed;
  if (receiveEffect) receiveEffect->setActive(isReached);
  btnReceive.SetText(param.getText);
  btnReceive.SetInteractable(isReached);
  if (btnReceive) btnReceive.gameObject->setActive(!isCompleted);
  if (completedObj) completedObj->setActive(isCompleted);
  Write(completedText, param.completeText);
  Write(pointText, param.pointText);
  if (rewardView) rewardView->SetData(param.rewardPath.get(), param.quantity, true);
}

// --- The ladder

COMPONENT(CardBookCollectionPointView)

std::string CardBookCollectionPointView::Params::GetPointText() const {
  return Text::Format(pointFormat, WithCommas(progressPoint), WithCommas(totalPoint));
}
std::string CardBookCollectionPointView::Params::GetTotalBuffText() const {
  return Text::Format(buffScoreTitle, WithCommas(buffScore));
}

void CardBookCollectionPointView::SetCollection(const Params& params) {
  Write(title, params.title);
  Write(subMessage, params.subNoticeMessage);
  if (subMessage) subMessage->object()->setActive(true);
  Write(message, params.noticeMessage);
  if (achievement) achievement->SetMission(params.param);
  if (totalPoint) totalPoint->SetLabel(params.GetPointText());
  if (totalBuffScore) totalBuffScore->SetLabel(params.GetTotalBuffText());
}
