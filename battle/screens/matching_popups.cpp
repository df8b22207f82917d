/*
 * Runs the popup shown while an opponent is sought, and a smaller one that shows a tip. OnBuild
 * copies the texts from the params and resets gauge and dots; after that the popup does not change
 * state by itself. The opener calls SetState and UpdateText, and the buttons only report back
 * through the callbacks in the params.
 */
#include "battle/screens/matching_popups.h"

COMPONENT(MusicBattleMatchingPopup)
COMPONENT(MusicBattleMatchingWaitPopup)

namespace {
const Layouts::For<MusicBattleMatchingPopup> matching{"Prefabs/Popup/Custom/Popup_MusicBattle_Matching"};
const Layouts::For<MusicBattleMatchingWaitPopup> wait{"Prefabs/Popup/Custom/Popup_MusicBattle_MatchingWait"};
}  // namespace

void MusicBattleMatchingPopup::OnBuild() {
  Super::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  matchingStartText->text = p->matchingStartText;
  findingUserText->text = p->findingUserText;
  findedUserText->text = p->findedUserText;
  matchingDoneText->text = p->matchingDoneText;
  matchingWaitText->text = p->matchingWaitText;
  matchingCancelDescText->text = p->matchingCancelDescText;
  matchingFailDescText->text = p->matchingFailDescText;
  // Not part of the params: it stays blank until SetMatchingErrorDesc is called.
  matchingErrorDescText->text = "";
  btnReadyToCancel.SetText(p->btnReadyToCancelText);
  btnBackToMatching.SetText(p->btnBackToMatchingText);
  btnMatchingCancel.SetText(p->btnMatchingCancelText);
  btnMatchingFail.SetText(p->btnMatchingFailText);
  tip->Setup(0, p->tipDisplayTerm, p->tipOnMessageCallback);
  SetProgressBar(0);
  loadingPoint_ = 0;
}

// Derives what is visible from the given state alone, so nothing of an earlier state has to be
// undone first.
void MusicBattleMatchingPopup::SetState(STATE state) {
  using enum STATE;
  auto show = [](auto& part, bool isShown) { part->object()->setActive(isShown); };
  // Relies on the order of the enum: WaitServer, ConnectServer, Matching and MatchingDone must
  // stay next to each other.
  bool isSought = state >= WaitServer && state <= MatchingDone;
  matchingState->setActive(isSought);
  matchingCancelState->setActive(state == ReadyToCancel);
  matchingFailState->setActive(state == MatchingFail);
  show(matchingWaitText, state == WaitServer);
  show(matchingStartText, state == ConnectServer);
  show(findingUserText, state == Matching);
  show(findedUserText, state == MatchingDone);
  show(matchingDoneText, state == MatchingDone);
  btnReadyToCancel.gameObject->setActive(isSought);
  // Once an opponent is found the button remains in view but can no longer be pressed.
  btnReadyToCancel.SetInteractable(isSought && state != MatchingDone);
  // Other states than this one and MatchingDone leave the gauge as it is.
  if (state == WaitServer) SetProgressBar(0);
  if (state != MatchingDone) return;
  SetProgressBar(1);
  if (auto jump = matchingDoneText->object()->get<Animation>()) jump->rewind(), jump->play();
}

void MusicBattleMatchingPopup::UpdateText(STATE state) {
  auto p = GetParam<Params>();
  if (!p) return;
  // Runs 1, 2, 3, 1 and so on; 0 occurs only before the first call.
  loadingPoint_ = loadingPoint_ >= 3 ? 1 : loadingPoint_ + 1;
  std::string dots(size_t(loadingPoint_), '.');
  // Built from the text in the params, not from the label, so that dots do not pile up.
  if (state == STATE::WaitServer) matchingWaitText->text = p->matchingWaitText + dots;
  if (state == STATE::ConnectServer) matchingStartText->text = p->matchingStartText + dots;
  if (state == STATE::Matching) findingUserText->text = p->findingUserText + dots;
}

bool MusicBattleMatchingPopup::IsPlayingMatchingDone() const {
  auto jump = matchingDoneText->object()->get<Animation>();
  // Without an animation this is false, so a caller that waits for the end goes on at once.
  return jump && jump->isPlaying();
}

void MusicBattleMatchingPopup::OnClickReadyToCancel() {
  // The callback is called without a test, and an empty std::function throws, so the opener has to
  // set it. The same holds for the other three.
  if (auto p = GetParam<Params>()) p->onReadyToCancel();
}
void MusicBattleMatchingPopup::OnClickBackToMatching() {
  if (auto p = GetParam<Params>()) p->onBackToMatching();
}
void MusicBattleMatchingPopup::OnClickCancel(Ref<Object> button) {
  // The opener hears of the cancel before the click is passed on to OnClick.
  if (auto p = GetParam<Params>()) p->onMatchingCancel();
  OnClick(button);
}
void MusicBattleMatchingPopup::OnBack() {
  // The base's OnBack is not called here, so what going back does is up to the callback.
  if (auto p = GetParam<Params>()) p->onBack();
}

void MusicBattleMatchingWaitPopup::OnBuild() {
  Super::OnBuild();
  userWaitingText->text = "";
  if (auto p = GetParam<Params>()) tipText->text = p->tipText;
}
