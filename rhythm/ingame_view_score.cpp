// What the judgements add up to: score, life, fever, and the cards that take turns in front.
#include "device/audio/voice_control.h"
#include "foundation/array.h"
#include "foundation/system.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

void IngameView::RenderScore() {
  if (EnableTopScore) Effects().RenderTopView(Score->CurrentScore());
  if (RhythmPorts::IsMusicBattle()) RhythmPorts::BattleRefreshWinnerBG();
}

void IngameView::RenderGauge() {
  Effects().RenderFeverAndLifeGauge(int32_t(Life.CurrentFeverState), Life.CurrentGaugeNormalized(), false);
}

// --- Life and fever.

void IngameView::CalcLifeAndFeverState(Note::JUDGEMENT judge) {
  auto before = Life;
  Life.Judge(judge);
  if (before.IsFever() && judge == Note::JUDGEMENT::Miss && before.CurrentLifeGauge > 0) {
    if (!RhythmPorts::IsMusicBattle() && !PlayVoice(VoiceType::InGame_Rave_Miss)) PlaySfx(INGAME_SFX::RAVEFAIL);
    int32_t bonus = Score->ApplyRaveBonus();
    RenderScore();
    Effects().PlayRaveComplete(bonus);
  }
  if (Life.CurrentFeverState > before.CurrentFeverState) PlayFeverSfx();
  RenderGauge();
  if (before.CurrentLifeGauge > 0 && Life.CurrentLifeGauge <= 0) OnLifeOut();
}

void IngameView::SetFeverState(FEVER fever) {
  bool isHigher = fever > Life.CurrentFeverState;
  Life.Enter(fever);
  if (isHigher) PlayFeverSfx();
  if (EnableRaveAndGauge) RenderGauge();
}

void IngameView::PlayFeverSfx() {
  if (RhythmPorts::IsMusicBattle()) return;
  switch (Life.CurrentFeverState) {
    case FEVER::Fever:
      PlaySfx(INGAME_SFX::RAVE1);
      break;
    case FEVER::FeverEx:
      PlaySfx(INGAME_SFX::RAVE2);
      break;
    case FEVER::FeverEx2:
      PlaySfx(INGAME_SFX::RAVE3);
      break;
    case FEVER::FeverFinal:
      if (!PlayVoice(VoiceType::InGame_Rave_Entry)) PlaySfx(INGAME_SFX::RAVE4);
      break;
    default:
      break;
  }
}

bool IngameView::IsGameOverReachability() const {
  if (!EnableNetwork) return true;
  return !IsTutorialPlay && !IsSyncMode && !IsInvincible && !RhythmPorts::IsMusicBattle();
}

void IngameView::OnLifeOut() {
  if (!IsLogin || !IsGameOverReachability()) return;
  if (!RhythmPorts::RehearsalModeState()) return OnGameOver();
  float last = Notes->back().Sec;
  RhythmPorts::SetRehearsalProgress(Sequencer->Sec() / last);
}

// --- Cards.

void IngameView::LoadCard() {
  IngameCards cards;
  std::vector<int32_t> order;
  if (IngameLoadingDatas::IsSucceed(LoadingDatas)) {
    auto& datas = *LoadingDatas;
    order = datas.LoadedCardRandomList;
    if (IsLogin && EnableCardData) cards = datas.LoadedCardList;
    Effects().LoadCardSprites_FromLoadedData(datas.LoadedCardAtlasSprites);
    Effects().LoadTierSprites_FromLoadedData(datas.LoadedTierAtlasSprites);
    Effects().LoadSignSprites_FromLoadedData(datas.LoadedSignatureAtlasSprites);
    Effects().LoadPrismSprites_FromLoadedData(datas.LoadedPrismAtlasSprites);
  } else {
    int32_t count = SystemExtension::RandomRange(3, 7);
    order = ArrayExtension::ToIndexArray(count);
    ArrayExtension::Shuffle(order);
    Effects().LoadCardSprites(count);
    Effects().LoadTierSprites(count);
  }
  if (cards.empty()) cards.resize(order.size());
  Cards.Open(std::move(cards), std::move(order));
  bool isTutorial = RhythmPorts::PlayMode() == RhythmPorts::PLAYMODE_TYPE::Tutorial;
  if (!isTutorial && !RhythmPorts::IsMusicBattle()) PlayVoice(VoiceType::InGame_Ready);
}

void IngameView::StartCards() {
  Cards.Restart();
  CardAnimation = false;
  SetCardInfo();
  if (Cards.FrontIndex() != -1) ResetCardImage();
}

void IngameView::UpdateCard(bool isPlaying, float measure) {
  if (!EnableCardAction || !EnableCardChange || Cards.FrontIndex() == -1) return;
  if (CardAnimation && Effects().IsPlayCardChangeEnd()) {
    CardAnimation = false;
    ResetCardImage();
  }
  if (!isPlaying || !Cards.Turn(measure, CardRotation)) return;
  CardAnimation = true;
  SetCardInfo();
  Effects().PlayCardChange();
}

void IngameView::SetCardInfo() {
  auto* front = Cards.Find(Cards.FrontIndex());
  CurrentCardTier = front ? front->Grade : -1;
  Score->NextCard(Cards.FrontIndex());
  ScoreData::CurrentCardPointValue = front ? front->Score : 0;
  Life.CurrentLifeGaugeCardPoint = front ? front->Energy : 0;
  if (ScoreData::TestCardSytemValue) {
    ScoreData::CurrentCardPointValue = ScoreData::TestCardPoint;
    Life.CurrentLifeGaugeCardPoint = LifeAndFever::TestLifeGaugePoint;
  }
  if (EnableCardAction) Effects().SetCardTierColor(CurrentCardTier);
  RenderScore();
}

void IngameView::ResetCardImage() {
  Effects().ResetCardImage(Cards.ImageOf(Cards.FrontIndex()), Cards.ImageOf(Cards.RearIndex()),
                           Cards.ImageOf(Cards.TempIndex()));
}
