#pragma once
#include "content/types.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// The score of the result screen: basic, bonus and total; below them what the play was for, or what it has collected;
// and at last a stamp.
class ResultScoreView : public View {
 public:
  enum class StageType : int32_t { CLEARED, FAILED };

  void Init(const std::string& basicHeader, const std::string& bonusHeader, const std::string& totalHeader,
            bool isEnableBonusScore);                                                  // hides all numbers
  void SetMission(const std::string& header, const std::string& text, int32_t value);  // see GetGoalsValue
  void SetCollectCount(const Shared<DownloadPath>& icon, const std::string& text);
  void SetRehearsalMode(const std::string& text, const std::string& progress);
  void SetRehesalProgress(float max, float progress);  // the bar grows up to `max`
  void SetSuccess(StageType);                          // the stamp comes down

  // Progress 1: the number itself; below it, as far as it has counted up.
  void SetBasicScoreActive();
  void SetBonusScoreActive();
  void SetTotalScoreActive();
  void SetBasicScore(int32_t score, double progress);
  void SetBonusScore(int32_t score, double progress);
  void SetTotalScore(int32_t score, double progress);

  struct BonusArea {
    Ref<Label> title, score;
    GROUP_FIELDS(BonusArea, title, score)
  };
  Ref<Label> missionHeader, missionText, noMissionText, missionScoreText;
  Ref<Object> collectEvent;
  Ref<RawImage> collectIcon;
  Ref<Label> collectCount;
  Ref<Label> basicScoreHeader, basicScoreText, bonusScoreHeader, bonusScoreText, totalScoreHeader, totalScoreText;
  Ref<Object> weeklyBonusObj, cardBookBonusObj;  // bonuses of former days stay hidden
  BonusArea weeklyBonus, cardBookBonus;
  UICache stageBase;                                                        // the stamp
  std::vector<Ref<Object>> challengeMissionBGObj, challengeMissionTextObj;  // by StageType
  Ref<Object> rehearsalMode;
  Ref<Label> rehearsalProgressText, rehearsalProgressValueText;
  Ref<Image> rehearsalProgressBar;

  void whenDestroyed() override;
  FIELDS(ResultScoreView, View, missionHeader, missionText, noMissionText, missionScoreText, collectEvent, collectIcon,
         collectCount, basicScoreHeader, basicScoreText, bonusScoreHeader, bonusScoreText, totalScoreHeader,
         totalScoreText, weeklyBonusObj, cardBookBonusObj, weeklyBonus, cardBookBonus, stageBase, challengeMissionBGObj,
         challengeMissionTextObj, rehearsalMode, rehearsalProgressText, rehearsalProgressValueText,
         rehearsalProgressBar)
};
