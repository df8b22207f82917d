#include "battle/screens/judgment_popups.h"

#include "content/managed.h"

COMPONENT(MusicBattleJudgmentPopup)
COMPONENT(MusicBattleReversalPopup)

namespace {

const Layouts::For<MusicBattleJudgmentPopup> judgment{"Prefabs/Popup/Custom/Popup_MusicBattle_Judgment"};
const Layouts::For<MusicBattleReversalPopup> reversal{"Prefabs/Popup/Custom/Popup_MusicBattle_Reversal"};

Task Played(Ref<Animation> animation) {
  if (!animation) co_return;
  animation->rewind();
  animation->play();
  co_await until([animation] { return !animation || !animation->isPlaying(); });
}

void Lock(Popup& popup, bool isLocked) {
  popup.btnOk.SetInteractable(!isLocked);
  if (auto& params = popup.GetParam()) params->backBtnLock = isLocked;
}

}  // namespace

void MusicBattleJudgmentPopup::OnBuild() {
  Super::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  for (auto& verdict : verdicts) verdict->setActive(false);
  winSweepAnim->object()->setActive(false);
  nickname->SetNickName(p->nicknameParam);
  profile->UpdateFace(p->profilePath, false);
  WWWManaged::SetCdnTexture(album, p->albumImage, nullptr, {}, false);
  musicText->text = p->musicTitle;
  score->text = p->score;
  Lock(*this, true);
  telling_ = startTask(Tell());
}

// It may be opened again soon.
void MusicBattleJudgmentPopup::OnClose() {
  stop(telling_);
  Wait::Stop(pause_);
}

Task MusicBattleJudgmentPopup::Tell() {
  auto p = GetParam<Params>();
  co_await answered<>([this](auto done) { pause_ = Wait::Active(waitTime, true, done); });
  auto& verdict = verdicts.at(size_t(p->state));
  verdict->setActive(true);
  if (p->playJudgmentSound) p->playJudgmentSound();
  co_await Played(verdict->get<Animation>());
  if (p->state == MusicBattleResultState::Win) {
    winSweepAnim->object()->setActive(true);
    winSweepAnim->rewind();
    winSweepAnim->play();
  }
  Lock(*this, false);
}

void MusicBattleReversalPopup::OnBuild() {
  Super::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  highItem->Refresh(p->highItemParams);
  lowItem->Refresh(p->lowItemParams);
  Lock(*this, true);
  telling_ = startTask(Tell());
}

Task MusicBattleReversalPopup::Tell() {
  co_await Played(anim);
  Lock(*this, false);
}
