#include "music/screens/my_record_reward_info_popup.h"

COMPONENT(MyRecordRewardInfoPopup)
static const Layouts::For<MyRecordRewardInfoPopup> popup{"Prefabs/Popup/Custom/Popup_MyRecord_RewardInfo"};

void MyRecordRewardInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  period->text = params->period;
  achievementValue->text = params->achievementValue;
  rewards->SetTiers(params->rewardParam);
}
