#include "stage/tutorial_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "cards/book/card_book_control.h"
#include "cards/change_group_assist.h"
#include "cards/inventory_control.h"
#include "content/start/asset_control.h"
#include "data/storage.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "stage/tutorial_control.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_control.h"
#include "wallet/user_wallet.h"

namespace {

std::optional<TaskHandle> run;

std::string Text(int32_t code) { return LocaleControl::GetString(code); }

// What was refused counts all the same: the player isn't held up.
void Report(TutorialStep step, const std::function<void(ProvideList)>& done) {
  LoadingIndicator::Active();
  TutorialControl::TutorialStepComplete(step, [=](int32_t, const ProvideList& rewards) {
    LoadingIndicator::Complete();
    TutorialControl::SetStep(step);
    done(rewards);
  });
}

void ShowCards(const ProvideList& rewards, const std::function<void(bool)>& closed) {
  constexpr const char* firstCards = "tutorialNormalCardPack30";
  ProvideControl::Clear();
  ProvideControl::AddRewards(rewards, firstCards);
  ProvideControl::Open({.type = ProvideType::Card,
                        .icon = Text(120101001),
                        .title = Text(120102001),
                        .message = Text(15),
                        .btnOkText = Text(120104001)},
                       closed, firstCards);
}

// Only those who signed in with Google may begin anew; to the others it is told.
void AskToKeepAccount(const std::function<void(bool isKept)>& answer) {
  bool isQuestion = LoginControl::SNSPlatform() == SNSPlatformType::GOOGLE;
  auto params = std::make_shared<PopupParams>();
  params->icon = Text(20801001);
  params->title = Text(20802001);
  params->message = Text(isQuestion ? 20803001 : 20803002);
  if (params->message.empty()) params->message = Text(20803001);
  params->btnOkText = Text(20804001);
  if (isQuestion) params->btnCancelText = Text(20804002);
  params->backBtnIsOk = !isQuestion;
  ViewControl::OpenNoticePopup(params, [=](bool isOk) { answer(isOk || !isQuestion); });
}

// The same account, as if it were new. The server makes it so when it hears of the last step once more.
void BeginAnew() {
  TutorialControl::SetStep(TutorialStep::NONE);
  UserControl::SetNicknameChanger(UserControl::NicknameChanger() + 1);
  UserControl::SetProfileCode(-1);
  Storage<int64_t, Card>::Clear();
  InventoryControl::Open();
  CardBookControl::Clear();
  LoginControl::SetResetCard(true);
  LoginControl::SetIsCreatedNow(false);
  LoginControl::SetIsAutoLogin(true);
}

Task Start(TutorialAssist::CompleteCallback completed) {
  using enum TutorialStep;
  auto complete = [completed](bool isReset) {
    run.reset();  // the lobby may close in answer, and this task isn't over yet
    completed(isReset);
  };
  if (TutorialControl::Step() >= PROFILE_SETTING) co_return complete(false);

  co_await answered<ProvideList>([](auto done) { Report(AUTOSYNC_PLAY, done); });
  if (!AssetControl::IsResourceDownloadComplete()) {
    AssetControl::SetReturnTitle(true);
    co_return complete(true);
  }

  co_await answered<>([](auto done) { ChangeGroupAssist::Open(false, [done](bool, int32_t) { done(); }); });
  auto rewards = co_await answered<ProvideList>([](auto done) { Report(PROFILE_SETTING, done); });
  co_await answered<bool>([&](auto done) { ShowCards(rewards, done); });

  bool isKept = co_await answered<bool>(&AskToKeepAccount);
  if (isKept) {
    LoginControl::SetIsCreatedNow(true);
  } else {
    co_await answered<ProvideList>([](auto done) { Report(PROFILE_SETTING, done); });
    BeginAnew();
  }
  complete(!isKept);
}

}  // namespace

void TutorialAssist::Open(CompleteCallback complete) {
  Close();
  run = CoroutineTaskManager::AddTask(Start(std::move(complete)));
}

void TutorialAssist::Close() { CoroutineTaskManager::RemoveTask(std::exchange(run, std::nullopt)); }
