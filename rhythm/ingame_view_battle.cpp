// What a music battle adds to the play. Its rules and its server lie behind the ports.
#include "foundation/system.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

void IngameView::StartBattle() {
  bool isBattle = RhythmPorts::IsMusicBattle();
  MusicBattleItemObj.Show(isBattle);
  if (!isBattle) return;
  RhythmPorts::BattleInit();
  if (LanePanel) laneClipRange_ = LanePanel->clipRange;
  RefreshLastNoteTick();
  EnableRaveAndGauge = EnableRaveParticle = EnableRaveFx = false;
  SpecialEffects.Open();
}

void IngameView::RefreshLastNoteTick() {
  float last = 0;
  for (auto& note : *Notes)
    if (note.ChannelId >= 0 && note.ChannelId < Lanes::laneCount) last = std::max(last, note.Sec);
  lastNoteSec_ = last;
}

void IngameView::UpdateBattle() {
  if (!RhythmPorts::IsMusicBattle()) return;
  SpecialEffects.Update(Time::delta());
  if (LanePanel) {
    LanePanel->clipRange = SpecialEffects.ClipRange(laneClipRange_);
    LanePanel->clipSoftness = {0, 100};
    LanePanel->clipping = UIDrawCall::SoftClip;
  }
  if (lastNoteSec_ && prev_.sec >= *lastNoteSec_) TellNotesAreOver();
}

void IngameView::TellNotesAreOver() {
  if (std::exchange(lastNoteSec_, std::nullopt)) RhythmPorts::BattleOnGameEnd();
}

// --- Items and bombs.

void IngameView::AddToItemNote(float afterSec, Note::SPECIAL_TYPE special, Note::ITEM_TYPE item) {
  for (auto& note : *Notes) {
    if (!note.IsPlayNote || note.IsLongNote || note.Sec < prev_.sec + afterSec) continue;
    note.SpecialType = special;
    note.ItemType = item;
    return;
  }
}

void IngameView::SetNewSpecialBombNote(float afterSec, float duringSec) {
  float begin = prev_.sec + afterSec;
  for (auto& note : *Notes) {
    if (note.Sec > begin + duringSec) return;
    if (note.Sec < begin || !note.IsPlayNote || note.IsLongNote || note.IsSpecial()) continue;
    if (SystemExtension::RandomRange(0, 2) == 0) note.SetSpecial(Note::SPECIAL_TYPE::Bomb);
  }
}

void IngameView::RemoveItemNote(Note::SPECIAL_TYPE special) {
  for (auto& note : *Notes)
    if (!note.IsLongNote && note.SpecialType == special) note.SetSpecial(Note::SPECIAL_TYPE::Max);
}

void IngameView::HitInBattle(Note& note, float rate, Note::JUDGEMENT judge, int32_t tick) {
  constexpr int32_t FX_BOMB_TOUCH = 244;
  if (note.IsBomb()) {
    OnMiss(note, tick, true);
    RhythmPorts::BattlePlaySoundFx(FX_BOMB_TOUCH);
  } else {
    if (note.IsItem()) {
      RhythmPorts::BattleOnUseItem();
      RemoveItemNote(note.SpecialType);
    }
    note.SetJudgement(JudgementCount, rate, judge, tick);
  }
  RhythmPorts::BattleSetJudgementNote(note.Judge);
}

// Nobody has touched an item or a bomb: for a bomb that is just right.
void IngameView::PassInBattle(Note& note, int32_t tick) {
  note.SetJudgement(JudgementCount, 0, Note::JUDGEMENT::SuperPerfect, tick);
  ++ComboCount;
  Score->AddScore(note, Life.CurrentRaveBonusRate);
  Effects().RenderJudgement(note, ComboCount, true);
  if (EnableCardBonus) Effects().RenderCardBonus(note, Score->CurrentCardBonus());
  if (EnableRaveAndGauge) CalcLifeAndFeverState(note.Judge);
  if (note.IsItem()) RhythmPorts::BattleDoItemUpgrade();
  RhythmPorts::BattleSetJudgementNote(note.Judge);
}

// By whom and how far off its lane's middle it was hit.
void IngameView::ReportToBattle(Note& note) {
  if (!RhythmPorts::IsMusicBattle()) return;
  if (auto* touch = Tracks.TouchTrackInfo[size_t(note.ChannelId)].Touch) {
    note.PosX = float(touch->Pos.x);
    note.PosY = float(touch->Pos.y);
    note.Distance = float(std::abs(Effects().LaneCenter(note.ChannelId).x - touch->Pos.x));
    note.TouchID = touch->Id;
  }
  note.CardIndex = Cards.FrontIndex();
  note.SendMusicBattleNoteInfo();
}
