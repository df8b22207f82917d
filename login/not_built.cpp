#include "app/ports/login.h"
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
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
using Answer = std::function<void(int32_t result, std::optional<ProvideList>)>;

DateTime createdAt = DateNone;

LoginControl::Marks ReadMarks(std::string_view key) {
  LoginControl::Marks marks;
  auto text = UserControl::Prefs::GetString(key);
  auto parts = StringExtension::Split(text, ",");
  for (size_t i = 0; i + 1 < parts.size(); i += 2)
    if (auto code = StringExtension::TryParse<int32_t>(parts[i])) marks[*code] = parts[i + 1] == "1";
  return marks;
}
void WriteMarks(std::string_view key, const LoginControl::Marks& marks) {
  std::string text;
  for (auto& [code, isNew] : marks) text += fmt::format("{}{},{}", text.empty() ? "" : ",", code, int(isNew));
  UserControl::Prefs::SetString(key, text, true);
}
constexpr std::string_view favoriteSongs = "faewaacaberryzef", favoriteGroups = "aeeaacaberryzxez";

Task SignIn(Answer answer) {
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
    Account::login(
        [done](const Handle& reply, const auto& player, DateTime made, auto&&...) {
          createdAt = made;
          done({reply, player});
        },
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

const bool isFilled = [] {
  Ports::LoginControl_LoginAuto = [](Answer answer) { CoroutineTaskManager::AddTask(SignIn(std::move(answer))); };
  NetPorts::IsLogined = &UserControl::IsOpened;
  return true;
}();

}  // namespace

AuthProvider LoginControl::Provider() { return AuthProvider::GUEST; }
std::string LoginControl::AccountCode() { return ""; }
void LoginControl::ClearAccount(bool) {}
DateTime LoginControl::CreatedAt() { return createdAt; }
LoginControl::Marks LoginControl::MusicFavoriteList() { return ReadMarks(favoriteSongs); }
LoginControl::Marks LoginControl::GroupFavoriteList() { return ReadMarks(favoriteGroups); }
void LoginControl::SetMusicFavoriteList(const Marks& marks) { WriteMarks(favoriteSongs, marks); }
void LoginControl::SetGroupFavoriteList(const Marks& marks) { WriteMarks(favoriteGroups, marks); }
