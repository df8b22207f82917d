/*
 * Runs the true-or-false mini-game of the AR contents and shows the AR notices. The info page
 * starts the quiz, each answer is shown and judged, and the view's callback then moves to the next
 * question or to the result, from which a retry can begin. The row of AR data in the view's param
 * supplies the rules throughout, and the quiz's param holds the state of play.
 */
#include "ar/ar_assist.h"

#include "app/popups/notices/notice.h"
#include "foundation/system.h"
#include "net/commands/account.h"

namespace {

constexpr ViewControl::CodedNotice arNotice{2068}, unsupported{2069};
constexpr int32_t rules = 2070;
constexpr int32_t secondsForWrongAnswer = 5;

}  // namespace

void ARAssist::OpenPopup(Done completeCallback) { arNotice(std::move(completeCallback)); }
void ARAssist::OpenUnsupportedPopup(Done completeCallback) { unsupported(std::move(completeCallback)); }

// False also covers a failed request or a reply without a status, so it doesn't prove that the
// reward is still open.
void ARAssist::IsRewardReceived(int16_t code, std::function<void(bool)> callback) {
  Account::getUserARContentsStatus(
      [callback](const Handle& reply, const std::optional<ARRewardStatus>& status) {
        callback(reply->isSucceed() && status && status->status == 1);
      },
      code);
}

// --- The mini-game

Shared<ARMiniGameView::Param> ARAssist::GetParam_Minigame(View, Row data) {
  auto param = std::make_shared<ARMiniGameView::Param>();
  param->arData = std::move(data);
  return param;
}

Shared<ARMiniGameSubView_Info::Param> ARAssist::GetParam_MinigameInfo(View view, Row) {
  auto param = std::make_shared<ARMiniGameSubView_Info::Param>();
  param->view = view;
  param->localeData = LocalePopupControl::Find(rules);
  param->onClickStartButton = &OnClickMinigameStart;
  return param;
}

// Builds a new quiz param at each start, so score and questions begin afresh.
void ARAssist::OnClickMinigameStart(View view) {
  view->OpenQuiz(GetParam_MinigameQuiz(view, view->GetParam()->arData));
}

Shared<ARMiniGameSubView_OXQuiz::Param> ARAssist::GetParam_MinigameQuiz(View view, Row data) {
  // A row without a group code asks for group -1; a missing time limit becomes 0 below.
  auto questions = ARQuizControl::GetARQuizData(data->GroupCode().value_or(-1));
  auto chance = [](int32_t below) { return SystemExtension::RandomRange(0, below); };
  auto param = std::make_shared<ARMiniGameSubView_OXQuiz::Param>(
      TrueOrFalse(data->AnswerScore(), float(data->TimeLimit().value_or(0)), std::move(questions), chance));
  param->view = view;
  param->onClickTrueButton = &OnClickMinigameTrue;
  param->onClickFalseButton = &OnClickMinigameFalse;
  return param;
}

// Both buttons end here. The view is given the score from before this answer and the amount of
// change separately, since Judge runs only afterwards.
void ARAssist::OnClickMinigameSelect(View view, bool isTrueBtnClicked) {
  auto game = view->oxQuiz->GetParam();
  bool isCorrect = game->IsRight(isTrueBtnClicked);
  view->oxQuiz->OnMiniGameBtnClicked({.isTrueBtn = isTrueBtnClicked,
                                      .isCorrect = isCorrect,
                                      .changeScoreAmount = game->AnswerScore,
                                      .score = game->Score},
                                     [view] { RefreshQuiz(view); });
  game->Judge(isCorrect, float(view->GetParam()->arData->WronAnswerTime().value_or(secondsForWrongAnswer)));
}

// Called back by the view after an answer, when the view may no longer exist. Dequeue returning
// false means that no question is left.
void ARAssist::RefreshQuiz(View view) {
  if (!view) return;
  auto game = view->oxQuiz->GetParam();
  game->Dequeue() ? view->RefreshQuiz() : OnFinishedMiniGame(view, *game);
}

void ARAssist::OnFinishedMiniGame(View view, const TrueOrFalse& game) {
  auto& param = view->GetParam();
  // The flag lets only the first call through, so the result can't open twice. Without data the
  // flag stays unset.
  if (!param->arData || std::exchange(param->isMiniGameEndReceived, true)) return;
  view->StopPlayBGM();
  view->OpenResult(GetParam_MinigameResult(view, game));
}

Shared<ARMiniGameSubView_Result::Param> ARAssist::GetParam_MinigameResult(View view, const TrueOrFalse& game) {
  auto param = std::make_shared<ARMiniGameSubView_Result::Param>();
  param->view = view;
  // Reaching the reward score exactly is enough; without one, a score of 0 succeeds.
  param->IsSuccess = game.Score >= view->GetParam()->arData->RewardScore().value_or(0);
  param->Score = game.Score;
  param->Correct = game.Correct;
  param->Incorrect = game.InCorrect;
  param->onClickRetry = &OnClickMinigameRetry;
  return param;
}

void ARAssist::OnClickMinigameRetry(View view) {
  // Calls a copy, which stays valid even if the retry replaces the view's param.
  if (auto retry = view->GetParam()->onRetryAR) retry();
}
