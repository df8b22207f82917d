/*
 * Runs the account popup from its opening to one final answer. A Walk turns button presses into
 * coroutines, which may hide the popup, wait for a request or a notice and then change the page,
 * show it again or confirm. What was typed stays in the Walk, since later sign-up steps and the
 * closing sign-in send it again. When the present player has to move onto the account, the
 * conversion comes before the confirmation, and the sign-in that goes with it is kept. Closing the
 * popup leads to Finish, which signs in if no such result is kept and then answers the caller.
 */
#include "login/quarv_account/quarv_account_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "device/platform/system_bridge.h"
#include "device/tracking/tracking_control.h"
#include "events/attendance/playtime_control.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "login/quarv_account/login_assist.h"
#include "login/quarv_account/quarv_account_control.h"
#include "login/quarv_account/screens/quarv_account_popup.h"
#include "net/commands/account.h"
#include "net/key_vault.h"
#include "net/network_control.h"

namespace {

using STATE = QuarvAccountAssist::STATE;
using RESULT_STATE = QuarvAccountAssist::RESULT_STATE;
using BUTTON = QuarvAccountPopup::BUTTON;
using enum STATE;

// --- Waiting for answers

answered<bool> Told(int32_t popup) {
  // The bool is the popup's answer. SignIn takes it as the player's choice, the other callers just
  // wait for it.
  return answered<bool>([=](auto done) { ViewControl::OpenLocalePopup(popup, done); });
}
answered<> ToldUnknown(std::string message) {
  return answered<>([=](auto done) { ViewControl::OpenUnknownPopup(message, done); });
}
// With isSimple the result carries a token and no account info, which is enough for a conversion
// but not for Finish.
answered<SNSLoginResult> SignedIn(std::string id, std::string pw, bool isSimple = false, bool isNotice = true) {
  return answered<SNSLoginResult>([=](auto done) { QuarvAccountControl::Login(id, pw, isSimple, isNotice, done); });
}
answered<int32_t> Converted(std::string token) {  // the player now belongs to whoever holds it
  LoadingIndicator::Active();                     // nothing may end the flow meanwhile
  return answered<int32_t>([=](auto done) {
    auto tell = [done](const Handle& reply) {
      // Comes before done, because done resumes the flow, which may open a popup at once.
      LoadingIndicator::Complete();
      done(reply->code());
    };
    Account::conversion(tell, token);
  });
}

using Credentials = std::tuple<bool, std::string, std::string>;  // whether there are any
// An awaited answer is a single value, so the three arguments of the callback are packed into one
// tuple.
answered<Credentials> TypedAccount() {
  return answered<Credentials>([](auto done) {
    LoginAssist::OpenQuarvAccountLogin(
        [done](bool isOk, std::string id, std::string pw) { done({isOk, std::move(id), std::move(pw)}); });
  });
}

// --- Reports

void ReportJoin() { TrackingControl::TrackEvent({.category = "08_connecting", .name = "Join_QuarvAccount"}); }

void ReportConversion() {
  TrackingControl::TrackEvent({.category = "08_connecting", .name = "Connect_QuarvGame"});
  LoginControl::ReportChange();
  PlaytimeAttendanceControl::SetupPlayTimePrefabs(0);
  preferences().remove("uyts");
}

// One walk through the pages. The popup holds it until it closes; passwords go with it.
class Walk : public std::enable_shared_from_this<Walk> {
 public:
  Walk(bool isNeedConversion, bool isInLobby, std::function<void(QuarvAccountAssist::PopupResult)> done)
      : isNeedConversion_(isNeedConversion), isInLobby_(isInLobby), done_(std::move(done)) {}

  // Needs a Walk that a shared pointer owns, for shared_from_this. The popup's callbacks hold it
  // from here on.
  void Open(STATE startState) {
    auto params = std::make_shared<QuarvAccountPopup::Params>();
    params->btnCancelText = LocaleControl::GetString(114004349);
    params->startState = startState;
    auto self = shared_from_this();
    // Self goes in as an argument so that it is stored in the coroutine's own frame and the walk
    // outlasts the popup's callbacks if an answer comes late.
    params->pressed = [self](BUTTON button) { CoroutineTaskManager::AddTask(self->Press(self, button)); };
    ViewControl::OpenPopup(
        "Custom/Popup_QuarvAccount", params,
        [self](Ref<Popup>, const PopupResult& result) {
          CoroutineTaskManager::AddTask(self->Finish(self, result.isOk));
        },
        [self](Ref<Popup> popup) { self->popup_ = popup.as<QuarvAccountPopup>(); });
  }

 private:
  using Self = Shared<Walk>;  // each coroutine holds the walk

  const bool isNeedConversion_, isInLobby_;
  std::function<void(QuarvAccountAssist::PopupResult)> done_;
  // Empty until the popup has been made, hence the checks in Show, Confirm and Go.
  Ref<QuarvAccountPopup> popup_;
  // Filled as the pages are passed. MailedCode, AfterConversion and Finish send id_ and pw_, so a
  // path that leads there has to set them first.
  std::string id_, pw_, email_;
  std::optional<SNSLoginResult> conversionResult_;  // the player is on the account already
  // Set before Confirm, because Finish copies both into the result when the popup closes.
  bool isRestartSystem_ = false, isCreateAccount_ = false;

  void Show() {
    if (popup_) popup_->Show();
  }
  void Confirm() {
    if (popup_) popup_->OnOk();
  }
  // Changes the page without showing the popup: whoever has hidden it calls Show afterwards.
  void Go(STATE page, const std::string& email = "") {
    if (popup_) popup_->SetContent(page, email);
  }

  Task Press(Self, BUTTON button) {
    switch (button) {
      case BUTTON::CREATE_ACCOUNT:
        co_return Go(EMAIL_RECEIVED_CHECK);
      case BUTTON::CONVERSION:
        co_return Go(PageAfter(popup_->Content()));
      case BUTTON::PRIVACY_POLICY_INFO:
        co_return ViewControl::OpenWebBrowser(KeyVault::ETCInfo().GetPrivacyPolicyUrl(), 1, true);
      case BUTTON::JOIN:
        // Hidden for the whole sign-in. The ways out of SignIn end in Show, Confirm or a system
        // reset, and a new branch must do the same or the popup stays hidden.
        popup_->Hide();
        co_return co_await SignIn();
      case BUTTON::REFRESH_CERTIFICATE_CODE:
        popup_->Hide();
        co_return co_await MailAgain();
      case BUTTON::CONTINUE:
        co_return co_await Continue();
    }
  }

  // Takes no Self, because Press awaits it and holds the walk meanwhile. The same goes for the
  // other steps awaited from here.
  Task Continue() {
    auto typed = popup_->Typed();
    switch (auto page = popup_->Content()) {
      case NOTICE:
      case EMAIL_RECEIVED_CHECK:
        // Without the age box the page stays the same: the web sign-up is opened instead, and the
        // popup comes back afterwards.
        if (popup_->IsOver14()) co_return Go(PageAfter(page));
        popup_->Hide();
        co_await answered<>([](auto done) { ViewControl::OpenWebSignUpPopup(done); });
        co_return Show();
      case CONVERSION_QUARV_ACCOUNT:
        popup_->Hide();
        co_return co_await UseAccount(typed.id, typed.pw);
      case CREATE_ID_PW:
        popup_->Hide();
        // Kept before the request, as the e-mail and certificate steps identify the account by
        // them. If the request fails, the same page is shown again.
        id_ = typed.id;
        pw_ = typed.pw;
        if (co_await answered<bool>([this](auto done) {
              QuarvAccountControl::CreateAccount(id_, pw_, SystemBridgeCS::BundleIdentifier(), done);
            }))
          Go(INPUT_EMAIL);
        co_return Show();
      case INPUT_EMAIL:
        popup_->Hide();
        email_ = typed.email;
        if (co_await answered<bool>([this](auto done) {
              QuarvAccountControl::InsertInfo(id_, pw_, email_, popup_->IsEmailReceived(), NetworkControl::Region(),
                                              done);
            }))
          Go(CERTIFICATE, email_);
        co_return Show();
      case CERTIFICATE:
        popup_->Hide();
        co_return co_await CompleteSignUp(typed.code);
      default:
        break;
    }
  }

  // --- A new account

  Task MailAgain() {
    bool isMailed = co_await MailedCode();
    if (isMailed)
      co_await answered<bool>([this](auto done) { ViewControl::OpenLocalePopupMessageFormat(1018, email_, done); });
    else
      co_await Told(1014);
    Show();
  }
  // Sends id_ and pw_, which CREATE_ID_PW or GoOnWithSignUp has set by then.
  answered<bool> MailedCode() {
    return answered<bool>([this](auto done) {
      QuarvAccountControl::RefreshCertificateEmailCode(id_, pw_, NetworkControl::Region(), done);
    });
  }

  Task CompleteSignUp(std::string code) {
    bool isConfirmed =
        co_await answered<bool>([&](auto done) { QuarvAccountControl::CertificateEmailCode(email_, code, done); });
    if (!isConfirmed) co_return Show();
    if (isNeedConversion_) {
      // The conversion needs a token, so a sign-in comes first. If either fails, the certificate
      // page returns and nothing is reported as joined.
      auto login = co_await SignedIn(id_, pw_);
      if (!login.quarvResult->isSuccess) co_return Show();
      if (auto result = co_await Converted(login.quarvResult->token); result != 1000) {
        co_await ToldUnknown(Text::Format("Unknown Error. Code : {0}", result));
        co_return Show();
      }
      // Spares Finish a second sign-in, and tells it that a conversion took place.
      conversionResult_ = std::move(login);
    }
    isCreateAccount_ = true;
    ReportJoin();
    if (isNeedConversion_) ReportConversion();
    Confirm();
  }

  // --- One that exists

  Task SignIn() {
    // Goes round again after a wrong id or password, and after the player declines to switch to
    // the other player. Cancelling the input leaves the loop.
    for (;;) {
      auto [isOk, id, pw] = co_await TypedAccount();
      if (!isOk) co_return Show();
      id_ = id;
      pw_ = pw;

      auto login = co_await SignedIn(id_, pw_);
      if (!login.quarvResult->isSuccess) {
        if (login.quarvResult->isIncorrectIDorPassword) continue;
        co_return Show();
      }
      // The account may exist with its sign-up unfinished, so its state is checked before the
      // popup is confirmed.
      if (!isNeedConversion_) co_return co_await GoOnWithSignUp(id_, pw_, [this] { Confirm(); });
      // A linked account may have this very player, whose device died before it knew. Only the server can tell.
      auto result = co_await Converted(login.quarvResult->token);
      // GetIsLinked reads the info fetched by the full sign-in above, so a simple one would not do
      // here. With 1000, or a refusal on an unlinked account, AfterConversion finishes the matter.
      // A refusal on a linked one goes on below.
      if (result == 1000 || !QuarvAccountControl::GetIsLinked()) co_return co_await AfterConversion(result, false);
      if (!isInLobby_) {
        co_await Told(1037);
        co_return Show();
      }
      // Another player is on it, who can be played with instead.
      isRestartSystem_ = co_await Told(LoginControl::IsGuest() ? 1038 : 1039);
      // No conversionResult_ is set on this path, so Finish signs in again with id_ and pw_.
      if (isRestartSystem_) co_return Confirm();
    }
  }

  Task UseAccount(std::string id, std::string pw) {
    if (id.empty() || pw.empty()) {
      co_await Told(1025);
      co_return Show();
    }
    if (isNeedConversion_) {
      // Tried without a notice, because a failure is not the end: the sign-up may have been left
      // halfway, and GoOnWithSignUp below finds out.
      auto login = co_await SignedIn(id, pw, true, false);
      if (login.quarvResult->isSuccess) {
        id_ = id;
        pw_ = pw;
        co_return co_await AfterConversion(co_await Converted(login.quarvResult->token), true);
      }
    }
    bool isComplete = false;
    co_await GoOnWithSignUp(id, pw, [&] { isComplete = true; });
    // GoOnWithSignUp has then shown the popup itself, on the page where the sign-up continues or
    // on the old one after a failure.
    if (!isComplete) co_return;
    if (!isNeedConversion_) co_await Told(1037);
    Go(SELECT_LOGIN_TYPE);
    Show();
  }

  // Where the sign-up of that account was left; `complete` when there is nothing left to do.
  Task GoOnWithSignUp(std::string id, std::string pw, std::function<void()> complete) {
    auto step = co_await answered<int32_t>(
        [&](auto done) { QuarvAccountControl::AccountStateCheck(id, pw, [done](bool, int32_t step) { done(step); }); });
    // A failed check arrives as step -1, so the bool can be dropped above.
    if (step < 0) co_return Show();
    id_ = id;
    pw_ = pw;
    // Step 2 is a finished sign-up, 0 still lacks the e-mail address, and 1 lacks the confirmation
    // code. At step 1, for example, a new code is mailed and CERTIFICATE opens, but if the mailing
    // fails the present page stays.
    if (step == 2) co_return complete();
    if (step == 0) {
      Go(INPUT_EMAIL);
    } else {
      // AccountStateCheck has stored this address along with step 1.
      email_ = QuarvAccountControl::GetEmail();
      if (co_await MailedCode()) Go(CERTIFICATE, email_);
    }
    Show();
  }

  // After a success the server knows the player by the account: without a sign-in there is no way back.
  Task AfterConversion(int32_t result, bool isToldOfSuccess) {
    if (result != 1000) {
      if (result == -3124 || result == -3123) co_await ToldUnknown(fmt::format("ErrorCode - {}", result));
      co_await Told(1024);
      co_return Show();
    }
    if (isToldOfSuccess) co_await Told(1030);
    // A full sign-in, since UseAccount came here with a simple one that has no account info.
    auto login = co_await SignedIn(id_, pw_);
    if (!login.quarvResult->isSuccess) co_return SystemControl::Reset();
    if (!isToldOfSuccess) ReportConversion();
    conversionResult_ = std::move(login);
    Confirm();
  }

  // --- The end

  Task Finish(Self, bool isOk) {
    // An empty PopupResult has the state FAILED.
    if (!isOk) co_return Complete({});
    auto login = conversionResult_ ? *conversionResult_ : co_await SignedIn(id_, pw_);
    if (!login.quarvResult->isSuccess) co_return Complete({});
    login.quarvResult->isRestartSystem = isRestartSystem_;
    login.quarvResult->isCreateAccount = isCreateAccount_;
    // The kept sign-in may be older than the conversion, as in CompleteSignUp, so the gift is
    // asked for separately.
    if (conversionResult_) co_await LookForGift(login.quarvResult->token);
    // Comes before Complete, so that the caller finds the account already set up.
    QuarvAccountControl::ChangeAccountInfo(login.quarvResult->email, login.quarvResult->token, true);
    Complete({RESULT_STATE::SUCCESS, std::move(login)});
  }

  Task LookForGift(std::string token) {
    LoadingIndicator::Active();
    auto gift = co_await answered<std::optional<CheckQuarvSSORewardEntity>>([&](auto done) {
      Account::checkQuarvSSOReward([done](const Handle&, const auto& reward) { done(reward); }, token);
    });
    LoadingIndicator::Complete();
    if (gift) QuarvAccountControl::SetEnableReward(gift->enable_reward);
  }

  // Takes done_ out before calling it, so the caller is answered at most once and what the
  // callback holds is let go.
  void Complete(QuarvAccountAssist::PopupResult result) {
    if (auto done = std::exchange(done_, nullptr)) done(std::move(result));
  }
};

}  // namespace

void QuarvAccountAssist::Open(STATE startState, bool isNeedConversion, bool isInLobby,
                              std::function<void(PopupResult)> done) {
  // The local pointer ends with this statement. The callbacks given to the popup keep the walk
  // alive.
  std::make_shared<Walk>(isNeedConversion, isInLobby, std::move(done))->Open(startState);
}
