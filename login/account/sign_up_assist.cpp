#include "login/account/sign_up_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/ports/login.h"
#include "cards/book/card_book_control.h"
#include "foundation/task_manager.h"
#include "login/account/screens/sign_up_popup.h"
#include "login/account_link.h"
#include "login/show_rewards.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/text_lengths.h"

namespace {

using ViewControl::Texts;

constexpr Texts alreadyMember{112401001, 112402001, 112403001, 112404001};
constexpr Texts signUp{110401001, 110402001, 0, 110604001};  // OK confirms the address
constexpr Texts signedUp{110401001, 110402001, 110703001, 110704001};
constexpr Texts serverError{111201001, 110402001, 110803001, 111204001};
constexpr Texts gifts{120101001, 120102001, 15, 120104001};
constexpr AccountRequest::Refusal refusals[] = {
    {-3006, {111201001, 110402001, 111203002, 111204001}, true},
    {-3002, {111201001, 110402001, 111703002, 111204001}},
};

// The account is a member's by now, whatever becomes of the gifts.
Task ShowGifts(std::vector<RecentProvide> given) {
  auto list = ProvideControl::CreateList(given);
  LoadingIndicator::Active();
  co_await answered<int32_t>([&](auto done) { CardBookControl::RegistWithProvideList(list, done); });
  LoadingIndicator::Complete();

  co_await answered([](auto done) { ViewControl::Notice{signedUp}(done); });
  co_await ShowRewards(list, gifts);
}

Task Send(Ref<SignUpPopup> popup) {
  using Changed = std::pair<int32_t, std::vector<RecentProvide>>;
  auto email = popup->GetInputString(0), password = popup->GetInputString(1);
  LoadingIndicator::Active();
  auto [result, given] = co_await answered<Changed>([&](auto done) {
    LoginControl::ChangeAuth(AuthProvider::MEMBERSHIP, SNSPlatformType::NONE, email, password,
                             [done](int32_t result, auto rewards) { done({result, std::move(rewards)}); });
  });
  LoadingIndicator::Complete();
  if (result != 1000) {
    AccountRequest request{.ask = {}, .success = {}, .refusals = refusals, .address = email};
    co_await answered([&](auto done) { request.TellRefusal(result, done); });
    if (!popup) co_return;
    popup->OnNo();
    popup->Show();
    co_return;
  }
  co_await ShowGifts(std::move(given));
  if (popup) popup->OnOk();
}

void OpenPopup(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  signUp.Fill(*params);
  TextLimits limits{LoginControl::PasswordMinLength, LoginControl::PasswordMaxLength};
  params->defaultInputValues = {{}, {.characterLimit = limits.most}, {.characterLimit = limits.most}};
  params->judge = [limits](const AccountPopup& popup) {
    return JudgeSignUp(popup.GetInputString(0), popup.GetInputString(1), popup.GetInputString(2), limits);
  };
  params->send = [](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(Send(popup.as<SignUpPopup>())); };
  ViewControl::OpenPopup("Custom/Popup_Sign_Up", params, ViewControl::TellingIsOk(std::move(done)));
}

const bool isFilled = [] { return Ports::SignUpAssist_Open = &SignUpAssist::Open, true; }();

}  // namespace

void SignUpAssist::Open(std::function<void(bool)> done) {
  if (LoginControl::IsMembership())
    ViewControl::OpenNoticePopup(alreadyMember.Params(), std::move(done));
  else
    OpenPopup(std::move(done));
}

void SignUpAssist::OpenServerErrorPopup(std::function<void()> closed) { ViewControl::Notice{serverError}(closed); }
