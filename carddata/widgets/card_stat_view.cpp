#include "carddata/widgets/card_stat_view.h"

#include "ui/engine_extension.h"

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}
std::string RiseOf(int32_t delta) { return delta > 0 ? fmt::format("+{}", delta) : ""; }

// Before a new value: nothing is left of an earlier rise.
void Calm(const Ref<CardStatGaugeView>& gauge) {
  gauge->SetRiseBar(0);
  gauge->StopDecoration();
  gauge->HideTail();
}

}  // namespace

// --- The gauge

COMPONENT(CardStatGaugeView)

void CardStatGaugeView::SetValue(float value) {
  if (frame) frame->SetValue(value);
}
void CardStatGaugeView::SetRiseBar(float value) {
  if (rise) rise->fillAmount = value;
}

void CardStatGaugeView::ApplyGauge(int32_t max, int32_t current, int32_t delta) {
  if (max <= 0 || current <= 0) return;
  if (delta > 0) {
    SetRiseBar(float(current) / float(max));
    if (current - delta < 1) return;  // the bar keeps what it showed
    current -= delta;
  }
  SetValue(float(current) / float(max));
}

void CardStatGaugeView::Clear() {
  SetValue(0);
  SetRiseBar(0);
  HideTail();
  StopDecoration();
}

void CardStatGaugeView::SetTail(bool isShown) {
  if (frame) frame->SetIsActiveTail(isShown);
}
void CardStatGaugeView::PlayDecoration(bool isRewind) {
  if (!frame) return;
  frame->SetIsActiveDecoration(true);
  EngineExtension::ForcePlay(frame->decorationCache.animation, isRewind);
}
void CardStatGaugeView::StopDecoration() {
  if (!frame) return;
  frame->SetIsActiveDecoration(false);
  EngineExtension::ForceStop(frame->decorationCache.animation, false);
}

// --- Score and energy

COMPONENT(CardStatInfoView)

void CardStatInfoView::Refresh(const std::optional<Params>& params) {
  Write(scoreRise, "");
  Write(energyRise, "");
  if (!params) {
    Write(score, "-");
    Write(energy, "-");
    scoreGauge->Clear();
    energyGauge->Clear();
    return;
  }
  SetNumbers(*params);
  SetScoreGauge(*params, 0);
  SetEnergyGauge(*params, 0);
}

void CardStatInfoView::RefreshRise(const Params& params, int32_t deltaScore, int32_t deltaEnergy) {
  if (deltaScore > 0) Write(scoreRise, RiseOf(deltaScore));
  if (deltaEnergy > 0) Write(energyRise, RiseOf(deltaEnergy));
  if (params.isRCard) return;
  SetScoreGauge(params, deltaScore);
  SetEnergyGauge(params, deltaEnergy);
}

void CardStatInfoView::RefreshAnimGauge(const Params& params, const ParamsAnimGauge& moving) {
  if (!params.isRCard) return Refresh(params);
  Write(scoreRise, moving.deltaScore > 0 ? RiseOf(moving.deltaScore)
                   : moving.deltaScore   ? std::to_string(moving.deltaScore)
                                         : "");
  Write(energyRise, "");
  SetNumbers(params);
  SetEnergyGauge(params, 0);
  if (!moving.deltaScore) return SetScoreGauge(params, 0);
  scoreGauge->SetRiseBar(0);
  scoreGauge->ShowTail();
  scoreGauge->PlayDecoration(true);
  scoreGauge->SetValue(moving.barValuePrev);
  startTask(Animate(moving));
}

Task CardStatInfoView::Animate(ParamsAnimGauge moving) {
  if (moving.timeDelay > 0) co_await seconds(moving.timeDelay);
  auto running = std::make_shared<std::weak_ptr<Wait::Data>>();
  *running = Wait::ActiveWithProgress(moving.timeLength, false, [gauge = scoreGauge, moving, running](auto& wait) {
    if (gauge)
      gauge->SetValue(moving.barValueFunc(moving.ScoreFunc(float(wait.Progress))));
    else
      Wait::Stop(running->lock());
  });
}

void CardStatInfoView::SetNumbers(const Params& params) {
  Write(score, std::to_string(params.score));
  Write(energy, std::to_string(params.energy));
}
void CardStatInfoView::SetScoreGauge(const Params& params, int32_t delta) {
  Calm(scoreGauge);
  if (params.isRCard)
    scoreGauge->SetValue(params.scoreAmount);
  else
    scoreGauge->ApplyGauge(params.maxCardScore, params.score, delta);
}
void CardStatInfoView::SetEnergyGauge(const Params& params, int32_t delta) {
  Calm(energyGauge);
  if (params.isRCard)
    energyGauge->SetValue(0);
  else
    energyGauge->ApplyGauge(params.maxCardEnergy, params.energy, delta);
}

// --- Theme levels

COMPONENT(CardThemeInfoView)

void CardThemeInfoView::Refresh(const Params& params) {
  if (empty) {
    empty->object()->setActive(params.isEmpty);
    if (params.isEmpty) empty->text = params.empty;
  }
  if (line) line->setActive(!params.isEmpty);
  if (slotBase) slotBase->setActive(!params.isEmpty);
  if (params.isEmpty) return;

  auto activeMembers = float(params.memberCount - params.inactiveArtistCount);
  for (size_t i = 0; i < slots.size(); ++i) {
    auto cards = std::ceil(activeMembers / 3 * float(i + 1));
    for (auto& label : slots[i].cardCounts) label->text = fmt::format("{}", int32_t(cards));
    auto value = i < params.themeValues.size() ? std::to_string(params.themeValues[i]) : "";
    for (auto& label : slots[i].levels) label->text = fmt::format("lv {}", value);
    bool isSelected = params.themeLevel == int32_t(i) + 1;
    for (size_t state = 0; state < slots[i].states.size(); ++state)
      slots[i].states[state]->setActive((state == 1) == isSelected);
  }
}
