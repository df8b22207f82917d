#pragma once
#include "app/overlays/wait.h"
#include "app/viewdata/params.h"
#include "ui/view.h"
#include "ui/widgets/gauge_frame.h"

// A gauge that also shows by how much its value has risen: the new value lies behind the old one.
class CardStatGaugeView : public View {
 public:
  void ApplyGauge(int32_t max, int32_t current, int32_t delta);  // the rise is part of `current`
  void Clear();
  void ShowTail() { SetTail(true); }
  void HideTail() { SetTail(false); }
  void PlayDecoration(bool isRewind);
  void StopDecoration();

  float Value() const { return frame ? frame->Value() : 0; }
  void SetValue(float);
  float RiseBar() const { return rise ? rise->fillAmount : 0; }
  void SetRiseBar(float);

  Ref<GaugeFrame> frame;
  Ref<Image> rise;
  FIELDS(CardStatGaugeView, View, frame, rise)

 private:
  void SetTail(bool);
};

// Score and energy of an owned card.
class CardStatInfoView : public View {
 public:
  using Params = CardStatInfoViewParams;
  struct ParamsAnimGauge {  // how the gauge of an R card moves after an enhancement
    int32_t deltaScore = 0;
    float barValuePrev = 0;
    float timeDelay = 0, timeLength = 0;
    std::function<float(float)> ScoreFunc;     // from the time, 0..1, to the score
    std::function<float(float)> barValueFunc;  // from there to the gauge
  };

  using View::Refresh;
  void Refresh(const std::optional<Params>&);  // none: there is no card
  void RefreshRise(const Params&, int32_t deltaScore, int32_t deltaEnergy);
  void RefreshAnimGauge(const Params&, const ParamsAnimGauge&);

  Ref<CardStatGaugeView> scoreGauge, energyGauge;
  Ref<Label> score, scoreRise, energy, energyRise;
  FIELDS(CardStatInfoView, View, scoreGauge, score, scoreRise, energyGauge, energy, energyRise)

 private:
  void SetNumbers(const Params&);
  void SetScoreGauge(const Params&, int32_t delta);
  void SetEnergyGauge(const Params&, int32_t delta);
  Task Animate(ParamsAnimGauge);
};

// How many cards of its theme each theme level takes, and what it gives.
class CardThemeInfoView : public View {
 public:
  using Params = CardThemeInfoViewParams;
  struct Slot {
    std::vector<Ref<Object>> states;  // as long as it isn't reached, and then
    std::vector<Ref<Label>> cardCounts, levels;
    GROUP_FIELDS(Slot, states, cardCounts, levels)
  };

  using View::Refresh;
  void Refresh(const Params&);

  Ref<Label> empty;
  Ref<Object> line, slotBase;
  std::vector<Slot> slots;
  FIELDS(CardThemeInfoView, View, empty, line, slotBase, slots)
};
