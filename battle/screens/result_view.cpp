#include "battle/screens/result_view.h"

#include "app/texts/locale.h"
#include "foundation/format.h"
#include "foundation/string.h"

COMPONENT(MusicBattleResultInfoView)
COMPONENT(MusicBattleResultView)

void MusicBattleResultInfoView::Refresh(const Params& p) {
  profile->UpdateFace(p.profile, false);
  nickname->text = p.nickname;
  hitText->text = T(185001003);
  hitScoreText->text = skillScoreText->text = T(185001004);
  skillText->text = T(185001006);
  totalText->text = T(185001007);
  totalSkillText->text = T(185001008);
  for (size_t i = 0; i < skillScore.size(); ++i) skillScore[i]->text = Grouped(p.skillScores.at(i));
  winFrame->setActive(p.scoreResultState != MusicBattleResultState::Lose);
}
void MusicBattleResultInfoView::SetViewState(ViewState state) {
  hitScoreView->setActive(state == ViewState::HitScore);
  skillScoreView->setActive(state == ViewState::SkillScroe);
}
void MusicBattleResultInfoView::SetTopScore(int32_t score) { topScore->text = Grouped(score); }
void MusicBattleResultInfoView::SetTotalSkillScore(int32_t score) { totalSkillScore->text = Grouped(score); }

void MusicBattleResultView::SetViewState(MusicBattleResultInfoView::ViewState state) {
  bool isHits = state == MusicBattleResultInfoView::ViewState::HitScore;
  hitScoreButton.gameObject->setActive(!isHits);
  skillScoreButton.gameObject->setActive(isHits);
  leftInfoView->SetViewState(state);
  rightInfoView->SetViewState(state);
}
void MusicBattleResultView::OnLobby() { DoEvent(EVENT::Lobby); }
void MusicBattleResultView::OnMusicBattle() { DoEvent(EVENT::MusicBattle); }
void MusicBattleResultView::OnHitScore() { DoEvent(EVENT::HitScore); }
void MusicBattleResultView::OnSkillScore() { DoEvent(EVENT::SkillScore); }
void MusicBattleResultView::OnSkipA() { DoEvent(EVENT::SkipA); }
void MusicBattleResultView::OnSkipB() { DoEvent(EVENT::SkipB); }
