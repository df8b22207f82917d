/*
 * Drives the displays around the track: judgements, score, bonuses, gauges and fever. The play's
 * calls set a target or start a clip, and the update methods, called from EndRender, carry it on
 * frame by frame and hide what has ended. SelectFever sets FeverLevel and FeverFxSelected, which
 * gauges and particles then go by. Particle batches are opened in BeginParticles and ended in
 * UpdateFever, later in the same frame.
 */
#include "rhythm/ingame_renderer.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

using JUDGEMENT = Note::JUDGEMENT;

namespace {

constexpr double missShakeSeconds = 0.5;

void SetNumber(const Ref<UINumber>& number, int32_t value) {
  // A negative value shows as 0; cast directly, -5 would become 4294967291. A number that the
  // layout does not bind is skipped.
  if (number) number->SetValue(uint32_t(std::max(value, 0)));
}
void PlayFromStart(WidgetUICache& handle) { handle.AnimationPlayAndShow(true, true); }
bool IsPlaying(const WidgetUICache& handle) { return handle.animation && handle.animation->isPlaying(); }

}  // namespace

void IngameRenderer::SetUpHud() {
  HideHits();
  for (auto shown : {&FeverBg, &FeverText, &TopRaveBonusEffect}) shown->Show(true);
  for (auto hidden :
       {&GaugeSiren, &CardBonus.Obj, &TopMissionBase, &TopRaveBonusBase, &CollectEventBase, &RehearsalBase})
    hidden->Show(false);
  SetNumber(CollectEventNumber, 0);
  Hud->setActive(IngameView::EnableHud);
  LeftHud->setActive(IngameView::EnableLeftHud);
  RightHud->setActive(IngameView::EnableRightHud);
}

void IngameRenderer::ClearHud() {
  HideHits();
  for (auto& level : FeverFxs) level->Init(*this, level == FeverFxs.front() ? 1 : 0);
  // Stops a count still running, which would otherwise write the old score over the 0 in the next
  // frame.
  TopScoreAnim = false;
  SetNumber(TopScore, 0);
  SetNumber(TopRaveBonus, 0);
  RenderFeverAndLifeGaugeFirst();
  StopMissShake();
  RehearsalBase.Show(RhythmPorts::IsRehearsalCounted());
  for (auto& counter : {RehearsalMiss, RehearsalGood, RehearsalPer, RehearsalsPer}) SetNumber(counter, 0);
}

void IngameRenderer::HideHits() {
  for (auto& judge : Judges) {
    judge.Text.Show(false);
    judge.Combo.Show(false);
  }
  for (auto& flash : JudgeCardFxs) flash.Show(false);
  JudgeCardFxBase.Show(false);
  TopScoreRaveBonusBase.Show(false);
}

void IngameRenderer::HideFinishedDisplays() {
  for (auto& judge : Judges) judge.Text.AnimationAutoHide();
  JudgeCardFxBase.AnimationAutoHide();
  auto isShown = [](const JudgeFx& judge) { return judge.Text.gameObject->activeSelf(); };
  // The combos are not hidden by their own clips. They go once no text from Good upwards is
  // active, which is why the texts are dealt with first.
  if (std::none_of(Judges.begin() + int(JUDGEMENT::Good), Judges.end(), isShown))
    for (auto& judge : Judges) judge.Combo.Show(false);
  CardBonus.Obj.AnimationAutoHide();
}

// --- Judgements.

void IngameRenderer::RenderJudgement(const Note& note, uint32_t combo, bool isFirst) {
  // The judgement is used as an index below, so an unjudged note has to turn back here.
  if (!note.IsJudged()) return;
  // Only one judgement shows at a time, so an earlier one goes even if its clip is still running.
  for (auto& other : Judges) {
    other.Text.Show(false);
    other.Combo.Show(false);
  }
  auto& judge = Judges[size_t(note.Judge)];
  PlayFromStart(judge.Text);
  // A combo of 0 shows no number, and neither does a judgement without a combo widget.
  if (combo != 0 && judge.Combo) {
    PlayFromStart(judge.Combo);
    judge.ComboNum->SetValue(combo);
    if (note.Judge == JUDGEMENT::SuperPerfect) ComboSuperNum->SetValue(combo);
  }

  if (note.Judge == JUDGEMENT::Miss) return JudgeCardFxBase.Show(false);
  // A change of cards is told by the front card's scale: at any width but exactly 1 the flash is
  // left out.
  bool isCardChanging = CardFront->Parent.gameObject->localScale().x != 1;
  if (!isFirst || isCardChanging) return;
  auto slot = size_t(IngameView::CurrentCardTier + 1);
  for (size_t i = 0; i < JudgeCardFxs.size(); ++i) JudgeCardFxs[i].Show(i == slot);
  // The clip has to be exchanged before the start, and it comes from the same slot as the one
  // flash left visible. Tier -1 uses slot 0.
  JudgeCardFxBase.ChangeAnimByClip(JudgeCardFxAnim.at(slot));
  PlayFromStart(JudgeCardFxBase);
}

void IngameRenderer::SetComboCount(int32_t judgement) {
  const Ref<UINumber>* counters[] = {&RehearsalMiss, &RehearsalGood, &RehearsalPer, &RehearsalsPer};
  // The judgement's number picks the counter, 0 for RehearsalMiss up to 3 for RehearsalsPer;
  // anything else is ignored.
  if (judgement < 0 || size_t(judgement) >= std::size(counters)) return;
  if (auto& counter = *counters[judgement]) counter->SetValue(counter->Value() + 1);
}

void IngameRenderer::SetRehearsalBPM(int32_t beatPerMinute) { SetNumber(RehearsalBPM, beatPerMinute); }

void IngameRenderer::RenderCardBonus(const Note&, int32_t cardBonus) {
  SetNumber(CardBonus.Num, cardBonus);
  // The colour is the one left by the last SetCardTierColor.
  CardBonus.Color->ForceUpdate(CurrentTierColorFont);
  PlayFromStart(CardBonus.Obj);
}

void IngameRenderer::PlayMissShake() {
  // A miss during a shake does not restart it; the running one fades out as it would have.
  if (!IsMissShakeAnimPlaying()) MissShakeAnimSecRemain = missShakeSeconds;
}

// --- Above the track.

void IngameRenderer::RenderTopView(int32_t score) {
  if (!TopScore) return;
  // Counts on from the number on screen, not from the former target. If a count from 1000 to 2000
  // is halfway, the next one starts at 1500, so the score does not jump.
  TopScoreOrigin = int32_t(TopScore->Value());
  TopScoreTarget = score;
  TopScoreAnimStart = Time::now();
  TopScoreAnim = true;
}

void IngameRenderer::UpdateTopScore() {
  if (!TopScoreAnim) return;
  constexpr double seconds = 0.25;
  double t = clamp01((Time::now() - TopScoreAnimStart) / seconds);
  // The part added is cut to whole points: from 1000 to 1005, halfway gives 1002. At t = 1 it is
  // exactly the target, and the flag falls only after that value is written.
  SetNumber(TopScore, TopScoreOrigin + int32_t(t * (TopScoreTarget - TopScoreOrigin)));
  TopScoreAnim = t < 1;
}

void IngameRenderer::PlayRaveComplete(int32_t raveBonus) {
  if (TopScoreBase) PlayFromStart(TopScoreBase);
  if (!TopScoreRaveBonusBase) return;
  PlayFromStart(TopScoreRaveBonusBase);
  SetNumber(TopScoreRaveBonus, raveBonus);
}

void IngameRenderer::ShowTopRaveBonus() {
  // The flag is set in the same step that tests it, so a second call does not restart the clip.
  // Without the widget the flag stays as it was.
  if (!TopRaveBonusBase || std::exchange(IsShowTopRaveBonus, true)) return;
  TopRaveBonusBase.ChangeAnimByClip(TopRaveBonusAppear);
  PlayFromStart(TopRaveBonusBase);
}

void IngameRenderer::HideTopRaveBonus(bool force) {
  if (!TopRaveBonusBase || (!IsShowTopRaveBonus && !force)) return;
  IsShowTopRaveBonus = false;
  // Force skips the closing clip, and works even if the flag says that nothing is shown.
  if (force) return TopRaveBonusBase.Show(false);
  TopRaveBonusBase.ChangeAnimByClip(TopRaveBonusDisappear);
  PlayFromStart(TopRaveBonusBase);
}

void IngameRenderer::SetTopRaveBonus(int32_t bonus) {
  SetNumber(TopRaveBonus, bonus);
  PlayFromStart(TopRaveBonusEffect);
}

void IngameRenderer::SetTopMission(int32_t value) {
  TopScoreText.Show(true);
  TopMissionBase.Show(value != 0);
  // With 0 the base is hidden and the number keeps its last value.
  if (value != 0) SetNumber(TopMission, value);
}

void IngameRenderer::SetCollectCount(int32_t count) {
  SetNumber(CollectEventNumber, count);
  PlayFromStart(CollectNumAnimation);
}
void IngameRenderer::PlayCollectDisappear() { CollectEventAnimation.PlayAnimation("collect_disappear"); }

// --- Life and fever.

void IngameRenderer::RenderFeverAndLifeGauge(int32_t feverLevel, double gaugeValue, bool force) {
  // A level is chosen when it changes, and also the first time, when there is no selected one
  // whose gauge could be set below.
  if (feverLevel != FeverLevel || !FeverFxSelected) SelectFever(feverLevel, force);
  SetGauge(*FeverFxSelected->Gauge, FeverFxSelected->GaugeAction, gaugeValue, force);
  // The erase gauge follows the value only at the life gauge level. At others it is set to full at
  // once, and the test before that spares the call when it is full already.
  if (feverLevel == int32_t(FEVER::LifeGauge))
    SetGauge(*LifeGaugeEraseBack, LifeGaugeEraseBackAction, gaugeValue, force);
  else if (LifeGaugeEraseBack->Value() < 1 || (LifeGaugeEraseBackAction && LifeGaugeEraseBackAction->Value() < 1))
    SetGauge(*LifeGaugeEraseBack, LifeGaugeEraseBackAction, 1, true);
  constexpr float low = 0.3334f;
  // Asks for the life itself, because gaugeValue need not be the life at other levels. The limit
  // lies just above a third, so exactly 1/3 (0.3333) still sets off the siren.
  RenderGaugeSiren(IngameView::Life.CurrentLifeGaugeNormalized() < low);
}

void IngameRenderer::SelectFever(int32_t feverLevel, bool force) {
  double fade = force ? 0 : 1.5;
  auto level = [this](int32_t i) -> FeverFx& { return *FeverFxs.at(size_t(i)); };
  // Walks through each level between the old and the new one. From 3 down to 1 it hides 3 and 2;
  // from 1 up to 3 it lifts 1 and 2, giving them focus first if they lack it. The target itself
  // gets its focus at the end.
  for (int32_t i = FeverLevel; i > feverLevel; --i) level(i).Hide(fade);
  for (int32_t i = FeverLevel; i < feverLevel; ++i) {
    if (!level(i).IsFocused) level(i).SetFocus(*this, 0);
    level(i).Up(fade);
  }
  if (feverLevel > int32_t(FEVER::Begin))
    ShowTopRaveBonus();
  else
    HideTopRaveBonus(false);
  // Both loops start from the old level, so it is replaced only after them.
  FeverLevel = feverLevel;
  FeverFxSelected = &level(feverLevel);
  FeverFxSelected->SetFocus(*this, fade);
}

void IngameRenderer::RenderFeverAndLifeGaugeFirst() {
  auto begin = size_t(FEVER::Begin);
  for (size_t i = begin; i < FeverFxs.size(); ++i) FeverFxs[i]->Hide(0);
  RenderFeverAndLifeGauge(int32_t(begin), 0, true);
  // If Begin was already the selected level, the call above has not gone through SelectFever.
  // Lifting the first level, the focus and hiding the bonus are therefore done here in any case.
  FeverFxs[0]->Up(0);
  FeverFxs[begin]->SetFocus(*this, 0);
  HideTopRaveBonus(true);
  CollectEventBase.Show(IngameView::EnableCollectEvent);
}

void IngameRenderer::RenderGaugeSiren(bool on) {
  // This is called with each change of the gauge, so it acts only when the state differs;
  // otherwise the siren's clip would keep starting over.
  if (IsPlaying(GaugeSiren) != on) GaugeSiren.AnimationPlayAndShow(on, true);
}

void IngameRenderer::UpdateGauges() {
  // The levels below the current one are included, so their gauges can finish a movement begun
  // before the level rose.
  for (int32_t i = 0; i <= FeverLevel; ++i) UpdateGauge(*FeverFxs[size_t(i)]->Gauge, FeverFxs[size_t(i)]->GaugeAction);
  UpdateGauge(*LifeGaugeEraseBack, LifeGaugeEraseBackAction);
}

// --- The coloured backgrounds of the fever, and their particles.

void IngameRenderer::BeginParticles() {
  ParticleSorter->BeginUpdate();
  // Besides the selected level, those still fading need a batch, as UpdateFever draws them too.
  for (auto& level : FeverFxs)
    if (level->Particle && (level == FeverFxSelected || level->IsFade())) level->Particle->PolySprite->BeginUpdate();
}

void IngameRenderer::UpdateFever() {
  auto showParticles = [this](const FeverFx& level) {
    if (!IngameView::EnableRaveParticle || !level.Particle) return;
    level.Particle->UpdateParticles(Time::now(), true);
    level.Particle->RenderParticles();
    level.Particle->PolySprite->EndUpdate(ParticleSorter->UpdateRenderingOrder());
  };
  for (auto& level : FeverFxs) {
    if (!level->IsFade()) continue;
    // This may end the fade. The particles are still drawn afterwards, because their batch was
    // opened while the level was fading.
    level->UpdateFade(*this);
    if (level != FeverFxSelected) showParticles(*level);
  }
  // Comes after the fading levels, so it takes its rendering order after theirs. The sorter is
  // closed only when all have theirs.
  if (FeverFxSelected) showParticles(*FeverFxSelected);
  if (IngameView::EnableRaveParticle) ParticleSorter->EndUpdate();
}

// --- What a miss shakes.

void IngameRenderer::StopMissShake() {
  MissShakeAnimSecRemain = 0;
  MissShakeAnimTrans->setLocalPosition({});
}

void IngameRenderer::UpdateMissShake() {
  if (!IsMissShakeAnimPlaying()) return;
  constexpr double power = 10, accel = 2;
  // The width falls with the square of the time left: 10 at the start with 0.5 s left, 2.5 with
  // 0.25 s left.
  double width = std::pow(MissShakeAnimSecRemain / missShakeSeconds, accel) * power;
  Vec3 place = MissShakeAnimTrans->localPosition();
  // The side changes with each frame, told by the sign of the present x. From rest at 0 the first
  // move goes to the negative side.
  MissShakeAnimTrans->setLocalPosition({place.x >= 0 ? -width : width, place.y, place.z});
  MissShakeAnimSecRemain = std::max(0.0, MissShakeAnimSecRemain - Time::delta());
}
