/*
 * Runs one gauge with two uses: while life isn't full, hits refill it, and once it is, they climb
 * the fever levels. Judge sends each judgement to one of three handlers, and these change the
 * state through Enter, which restarts the fever gauge and its count. Start must come first, as it
 * copies the settings and the table that the rest works with.
 */
#include "rhythm/rules/life_and_fever.h"

#include "data/ports.h"

namespace {

using Life = LifeAndFever;
// Start copies these values, so a change made during a play counts from the next Start.
const ConfiguredSetting settings[] = {
    {"IngameView.LifeGaugeMax",               &Life::LifeGaugeMax               },
    {"IngameView.LifeGaugeEasyPenalty",       &Life::LifeGaugeEasy.Penalty      },
    {"IngameView.LifeGaugeEasyRecover",       &Life::LifeGaugeEasy.Recover      },
    {"IngameView.LifeGaugeEasyCardPenalty",   &Life::LifeGaugeEasy.CardPenalty  },
    {"IngameView.LifeGaugeEasyCardRecover",   &Life::LifeGaugeEasy.CardRecover  },
    {"IngameView.LifeGaugeNormalPenalty",     &Life::LifeGaugeNormal.Penalty    },
    {"IngameView.LifeGaugeNormalRecover",     &Life::LifeGaugeNormal.Recover    },
    {"IngameView.LifeGaugeNormalCardPenalty", &Life::LifeGaugeNormal.CardPenalty},
    {"IngameView.LifeGaugeNormalCardRecover", &Life::LifeGaugeNormal.CardRecover},
    {"IngameView.LifeGaugeHardPenalty",       &Life::LifeGaugeHard.Penalty      },
    {"IngameView.LifeGaugeHardRecover",       &Life::LifeGaugeHard.Recover      },
    {"IngameView.LifeGaugeHardCardPenalty",   &Life::LifeGaugeHard.CardPenalty  },
    {"IngameView.LifeGaugeHardCardRecover",   &Life::LifeGaugeHard.CardRecover  },
    {"IngameView.JudgementLifeGood",          &Life::JudgementLifeGood          },
    {"IngameView.JudgementLifePerfect",       &Life::JudgementLifePerfect       },
    {"IngameView.JudgementLifeSuperPerfect",  &Life::JudgementLifeSuperPerfect  },
};

}  // namespace

const LifeAndFever::Rates& LifeAndFever::RatesOf(DIFFICULT_MODE mode) {
  if (mode == DIFFICULT_MODE::Hard) return LifeGaugeHard;
  return mode == DIFFICULT_MODE::Normal ? LifeGaugeNormal : LifeGaugeEasy;
}

void LifeAndFever::Start(DIFFICULT_MODE mode, const FeverTableData& table) {
  lifeGauge_ = CurrentLifeGauge = LifeGaugeMax;
  rates_ = RatesOf(mode);
  // Indexed by judgement in Recover; Judge turns Max away before that.
  judgementLifeRate_ = {0, JudgementLifeGood, JudgementLifePerfect, JudgementLifeSuperPerfect};
  table_ = table;
  CurrentLifeGaugeCardPoint = 0;
  // Comes last, because Enter reads the life and the table; with full life the state becomes Begin
  // at once.
  Enter(FEVER::LifeGauge);
}

void LifeAndFever::Enter(FEVER fever) {
  // Full life has nothing to refill, so the fever's first step takes the place of the life gauge.
  if (fever == FEVER::LifeGauge && IsLifeMax()) fever = FEVER::Begin;
  CurrentFeverState = fever;
  CurrentFeverGauge = CurrentFeverGaugeNormalized = 0;
  CurrentFeverCount = table_.FeverCount;
  CurrentRaveBonusRate = table_.FeverLevelBonus[size_t(fever)];
}

void LifeAndFever::Judge(Note::JUDGEMENT judge) {
  if (CurrentLifeGauge <= 0 || judge == Note::JUDGEMENT::Max) return;
  if (judge == Note::JUDGEMENT::Miss)
    Miss();
  else if (CurrentFeverState == FEVER::LifeGauge)
    Recover(judge);
  else
    FillFever(judge);
}

void LifeAndFever::Miss() {
  float spared = 0.1f * rates_.CardPenalty * float(CurrentLifeGaugeCardPoint);
  // On Hard, 10 card points spare 0.1 * 0.05 * 10 = 0.05, so a miss costs 30 * 0.95 = 28.5. At
  // least 1 is lost, so life is no longer full and Enter below keeps LifeGauge.
  CurrentLifeGauge = std::max(0.0f, CurrentLifeGauge - std::max(1.0f, rates_.Penalty * (1 - spared)));
  if (CurrentFeverState != FEVER::LifeGauge) Enter(FEVER::LifeGauge);
}

void LifeAndFever::Recover(Note::JUDGEMENT judge) {
  float rate = judgementLifeRate_[size_t(judge)];
  if (rate == 0) return;
  float more = 0.5f * rates_.CardRecover * float(CurrentLifeGaugeCardPoint);
  // On Normal, 10 card points give 0.5 * 0.05 * 10 = 0.25 more, so a rate of 1 adds 0.5 * 1.25 =
  // 0.625. The min lands exactly on the maximum, which the equality in IsLifeMax needs.
  CurrentLifeGauge = std::min(lifeGauge_, CurrentLifeGauge + rate * rates_.Recover * (1 + more));
  if (IsLifeMax()) Enter(FEVER::Begin);
}

void LifeAndFever::FillFever(Note::JUDGEMENT judge) {
  // A hit below Perfect adds nothing but still uses up one of the count.
  if (judge >= Note::JUDGEMENT::Perfect) CurrentFeverGauge += ScoreData::JudgementScoreRate[size_t(judge)];
  --CurrentFeverCount;
  double full = table_.FeverLevelPoint[size_t(CurrentFeverState)];
  int32_t level = int32_t(CurrentFeverState);
  // Fullness is checked before the count, so the last hit can still raise the level. If the count
  // runs out first, the fever falls one level, but not below Begin; at FeverFinal a full gauge
  // starts the same level over.
  if (CurrentFeverGauge >= full)
    Enter(FEVER(std::min(level + 1, int32_t(FEVER::FeverFinal))));
  else if (CurrentFeverCount > 0)
    CurrentFeverGaugeNormalized = CurrentFeverGauge / full;
  else
    Enter(FEVER(std::max(level - 1, int32_t(FEVER::Begin))));
}
