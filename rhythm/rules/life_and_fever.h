#pragma once
#include "rhythm/fever_table.h"
#include "rhythm/score_data.h"

// The gauge: misses drain life, hits refill it; once it is full, hits raise the fever.
class LifeAndFever {
 public:
  // --- Settings.
  struct Rates {
    float Penalty, Recover, CardPenalty, CardRecover;
  };
  static inline float LifeGaugeMax = 100;
  static inline Rates LifeGaugeEasy{10, 1, 0.05f, 0.05f}, LifeGaugeNormal{20, 0.5f, 0.05f, 0.05f},
      LifeGaugeHard{30, 0.3334f, 0.05f, 0.05f};
  static inline float JudgementLifeGood = 0, JudgementLifePerfect = 1, JudgementLifeSuperPerfect = 1;
  static const Rates& RatesOf(DIFFICULT_MODE);
  static constexpr int32_t TestLifeGaugePoint = 100;  // for development, as ScoreData::TestCardPoint

  // --- A play.
  void Start(DIFFICULT_MODE, const FeverTableData&);  // full life, no fever
  void Judge(Note::JUDGEMENT);                        // one judged note; nothing while life is out
  void Enter(FEVER);

  float CurrentLifeGauge = 100;
  int32_t CurrentLifeGaugeCardPoint = 0;  // energy of the card in front
  FEVER CurrentFeverState = FEVER::Begin;
  double CurrentFeverGauge = 0, CurrentFeverGaugeNormalized = 0;
  int32_t CurrentFeverCount = 0;  // hits that are left to fill the gauge
  double CurrentRaveBonusRate = 0;

  double CurrentLifeGaugeNormalized() const { return double(CurrentLifeGauge) / double(lifeGauge_); }
  bool IsLifeMax() const { return CurrentLifeGaugeNormalized() == 1; }
  bool IsFever() const { return CurrentFeverState >= FEVER::Fever; }
  double CurrentGaugeNormalized() const {  // of what the gauge shows
    return IsLifeMax() ? CurrentFeverGaugeNormalized : CurrentLifeGaugeNormalized();
  }

 private:
  float lifeGauge_ = LifeGaugeMax;
  Rates rates_ = LifeGaugeEasy;
  std::array<float, 4> judgementLifeRate_{};
  FeverTableData table_{0};

  void Miss();
  void FillFever(Note::JUDGEMENT);
  void Recover(Note::JUDGEMENT);
};
