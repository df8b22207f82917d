#pragma once
#include "cards/tickets/card_choice_popup.h"

// "Custom/Popup_PointReward": the player chooses one card of some themes. The themes are those that PointRewardControl
// holds at its opening. What isn't chosen now comes by mail, or stays there.
class PointRewardCardSelectPopup : public CardChoicePopup {
 public:
  void OnBuild() override;
  void OnClose() override;
  void OnUse() override;
  FIELDS(PointRewardCardSelectPopup, CardChoicePopup)

 private:
  std::optional<int16_t> reward_;  // that is claimed; none: the choice came with a message
  bool isClaimed_ = false;

  void ShowTheme(int32_t code);
  static Task UseOfReward(Ref<PointRewardCardSelectPopup>, int16_t reward, int32_t card);
  static Task UseOfMessage(Ref<PointRewardCardSelectPopup>, int32_t card);
};
