#include "app/texts/locale.h"
#include "foundation/task_manager.h"
#include "login/account_link.h"
#include "login/create_user_assist.h"
#include "net/commands/account.h"
#include "net/commands/game.h"
#include "net/commands/store.h"
#include "net/ports.h"
#include "net/version.h"
#include "stage/game_stage.h"
#include "stage/tutorial_control.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_control.h"
#include "wallet/user_items.h"

// Signing in until this folder is built: each time as a new guest.

namespace {

template <class T>
using ReplyWith = std::pair<Handle, T>;

Task SignIn(LoginControl::LoginCallback answer) {
  auto [made, guest] = co_await answered<ReplyWith<std::optional<Authentication>>>([](auto done) {
    Account::createAuthentication([done](const Handle& reply, const auto& guest) { done({reply, guest}); });
  });
  if (!guest) co_return answer(made->code(), {});

  auto created = co_await answered<Handle>([&guest](auto done) {
    Account::createAccount(done, guest->provider, guest->userID, guest->localPassword,
                           fmt::format("Guest{}", guest->userObjectID), LocaleControl::LanguageCode(),
                           VersionControl::TargetDevice);
  });
  if (!created->isSucceed()) co_return answer(created->code(), {});

  auto [entered, player] = co_await answered<ReplyWith<std::optional<Player>>>([&guest](auto done) {
    Account::login([done](const Handle& reply, const auto& player, auto&&...) { done({reply, player}); },
                   guest->provider, guest->userID, guest->localPassword, VersionControl::VersionString(),
                   VersionControl::TargetDevice, false, false, true);
  });
  if (!player) co_return answer(entered->code(), {});
  UserControl::Open(std::move(*player));

  auto [listed, items] = co_await answered<ReplyWith<std::vector<ConsumableItemCount>>>([](auto done) {
    Store::getConsumableItemCount([done](const Handle& reply, const auto& items) { done({reply, items}); });
  });
  for (auto& item : items) {
    if (item.paymentCategory == PaymentCategory::JUMPUP_TICKET)
      UserControl::Item().jumpUpTicket = item;
    else
      UserControl::AddSelectCardCount(item.paymentCategory, item.code, int32_t(item.count));
  }

  // New players have done the first steps: before them plays are free, and can't be lost.
  for (auto step : {TutorialStep::AUTOSYNC_PLAY, TutorialStep::PROFILE_SETTING}) {
    auto [reported, rewards] = co_await answered<ReplyWith<std::vector<RecentProvide>>>([step](auto done) {
      Game::tutorialStepComplete([done](const Handle& reply, const auto& rewards) { done({reply, rewards}); },
                                 int16_t(step));
    });
    if (!reported->isSucceed()) co_return answer(reported->code(), {});
    TutorialControl::SetStep(step);
    ProvideControl::Clear();
    ProvideControl::AddRewards(ProvideControl::CreateList(rewards), "");
  }
  ProvideControl::Clear();

  auto result = co_await answered<int32_t>([](auto done) { GameControl::GetStageStatus(done); });
  answer(listed->isSucceed() ? result : listed->code(), ProvideList());
}

}  // namespace

void LoginControl::LoginAuto(LoginCallback done) { CoroutineTaskManager::AddTask(SignIn(std::move(done))); }
void LoginControl::Login(AuthProvider, SNSPlatformType, std::string, std::string, bool, LoginCallback done) {
  App::runOnMain([done] { done(-1000, {}); });
}
void LoginControl::LoginSNS(SNSPlatformType, SNSLoginResult, bool, LoginCallback done) {
  App::runOnMain([done] { done(-1000, {}); });
}
void LoginControl::CreateAuthentication(AuthProvider, SNSPlatformType, std::string, std::string, Language,
                                        Answer done) {
  App::runOnMain([done] { done(-1000); });
}
void LoginControl::UpdateAccessToken(Answer done) { done(-1000); }
void LoginControl::RefreshAccessToken(Answer done) { done(-1000); }

void LoginControl::ChangeAuth(AuthProvider, SNSPlatformType, std::string, std::string, AuthAnswer done) {
  App::runOnMain([done] { done(-1000, {}); });
}
void LoginControl::ChangeEmail(std::string, std::string, Answer done) {
  App::runOnMain([done] { done(-1000); });
}
void LoginControl::ChangePassword(std::string, std::string, Answer done) {
  App::runOnMain([done] { done(-1000); });
}
void LoginControl::ConnectSNS(SNSPlatformType, std::string, std::string, Answer done) {
  App::runOnMain([done] { done(-1000); });
}
void LoginControl::DisconnectSNS(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void LoginControl::DisconnectQuarvAccount(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void LoginControl::DeleteAppleToken(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}

void CreateUserAssist::Open(CompleteCallback done, AuthProvider, SNSPlatformType, std::string) {
  App::runOnMain([done] { done(false); });
}
void CreateUserAssist::Close() {}
