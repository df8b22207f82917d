/*
 * Turns calls about the maker's account into questions, sends them as tasks and reduces the
 * answers to a yes or no, a sign-up step or a login result. A full sign-in stores the tokens first
 * and then asks for the account info with them. The last known info stays in loginInfo, which
 * successful answers fill, the getters read and DeleteQuarvAccountData clears. Requests that carry
 * a token get it handed in at sending, so that a renewed one can take the place of the old.
 * Callers get their answer through a callback, which may come long after the call has returned.
 */
#include "login/quarv_account/quarv_account_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/popup_root.h"
#include "app/popups/view_control.h"
#include "app/ports/login.h"
#include "app/uri_execute.h"
#include "data/ports.h"
#include "device/platform/system_bridge.h"
#include "foundation/event_bus.h"
#include "foundation/event_keys.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "login/quarv_account/makers_answers.h"
#include "login/rules/login_codes.h"
#include "net/commands/account.h"
#include "net/network_control.h"
#include "net/version.h"

namespace {

using namespace MakersAnswers;
using enum CHECK_RESULT;
using Answered = std::function<void(CHECK_RESULT, const Json& body)>;

// Empty until an answer fills it. The getters then fall back to empty strings and false, except
// GetMailing, which says true.
std::optional<QuarvAccountInfo> loginInfo;  // outlives a restart of the game

void Start(Question question, Answered done) {
  CoroutineTaskManager::AddTask(Ask(std::move(question), std::move(done)));
}
// For callers who need no body: every result but SUCCESS becomes false.
void Start(Question question, QuarvAccountControl::Answer done) {
  Start(std::move(question), [done = std::move(done)](CHECK_RESULT result, const Json&) { done(result == SUCCESS); });
}

// For requests without a token.
Question Plain(std::function<void(bool isDev, QuarvAccount::Callback)> send) {
  // The token is ignored, and the choice of the developers' address is read when the question is
  // sent, not when it is built.
  return {.send = [send = std::move(send)](const std::string&, QuarvAccount::Callback callback) {
    send(NetworkControl::IsQuarvAccountDev(), std::move(callback));
  }};
}

// The arguments are taken by value, because the coroutine outlives the call that started it.
Task DoLogin(std::string id, std::string pw, bool isSimple, bool isNotice, QuarvAccountControl::LoginAnswer done) {
  auto question =
      Plain([id, pw](bool isDev, auto callback) { QuarvAccount::Login(id, pw, isDev, std::move(callback)); });
  question.isNotice = isNotice;
  SNSLoginResult login(SNSLoginResult::LoginType::QUARV_ACCOUNT);
  // A reference into login, so it must be written before login is moved into done.
  auto& record = *login.quarvResult;

  std::optional<QuarvAccountLoginEntity> entity;
  co_await Ask(std::move(question), [&](CHECK_RESULT result, const Json& body) {
    // Both flags are set for failures too, so that the caller can tell a wrong password, which is
    // worth asking for again, from the rest.
    record.isIncorrectIDorPassword = result == FAILED_ID_OR_PASSWORD_IS_INCORRECT;
    record.isNeedEmailVerify = result == LOGIN_FAILED_NOT_VERIFY_EMAIL;
    // A SUCCESS whose body can't be read leaves entity empty and counts as a failure below.
    if (result == SUCCESS) entity = Read<QuarvAccountLoginEntity>(body);
  });
  // A simple sign-in ends here with the bare token: nothing is stored, and loginInfo stays as it
  // was.
  if (!entity || isSimple) {
    record.isSuccess = entity.has_value();
    if (entity) record.token = entity->info.access_token;
    co_return done(std::move(login));
  }

  // Has to precede GetInfo, whose argument is the stored token.
  StoreTokens(entity->info);
  auto info = co_await answered<std::optional<QuarvAccountInfo>>(
      [](auto told) { QuarvAccountControl::GetInfo(Token(), [told](bool, const auto& info) { told(info); }); });
  done(QuarvAccountControl::ToLoginResult(Token(), info));  // now: the question may have renewed it
}

constexpr const char* birthYear = "1900";  // the game asks for neither year nor gender
constexpr int32_t genderNone = 0;

const ConfiguredSetting settings[] = {
    {"QuarvAccountControl._isQuarvAccountJoinEventPopup", &QuarvAccountControl::IsQuarvAccountJoinEventPopup},
    {"QuarvAccountControl._isEnableQuarvAccountJoin",     &QuarvAccountControl::IsEnableQuarvAccount        },
};

// Runs while the globals are initialised. The bool is there just to give the lambda something to
// initialise.
const bool isFilled = [] {
  Ports::QuarvAccountControl_GetEnableReward = &QuarvAccountControl::GetEnableReward;
  // A lambda instead of a copied value, so that a later change of the setting is seen.
  Ports::QuarvAccountControl_IsQuarvAccountJoinEventPopup = [] {
    return QuarvAccountControl::IsQuarvAccountJoinEventPopup;
  };
  Ports::QuarvAccountControl_RequestQuarvAccountReward = &QuarvAccountControl::RequestQuarvAccountReward;
  return true;
}();

}  // namespace

void QuarvAccountControl::CreateAccount(std::string id, std::string pw, std::string packageName, Answer done) {
  // The strings are captured by copy, because the question is sent from a task after this call may
  // have returned. The other requests here do the same.
  Start(Plain([=](bool isDev, auto callback) {
          QuarvAccount::CreateAccount(id, pw, packageName, isDev, std::move(callback));
        }),
        std::move(done));
}

void QuarvAccountControl::InsertInfo(std::string id, std::string pw, std::string email, bool isMailing,
                                     std::string region, Answer done) {
  Start(Plain([=](bool isDev, auto callback) {
          QuarvAccount::InsertInfo(id, pw, email, birthYear, genderNone, isMailing, region, isDev, std::move(callback));
        }),
        std::move(done));
}

void QuarvAccountControl::CertificateEmailCode(std::string email, std::string code, Answer done) {
  Start(Plain([=](bool isDev, auto callback) {
          QuarvAccount::CertificateEmailCode(email, code, isDev, std::move(callback));
        }),
        std::move(done));
}

void QuarvAccountControl::RefreshCertificateEmailCode(std::string id, std::string pw, std::string region, Answer done) {
  auto question = Plain([=](bool isDev, auto callback) {
    QuarvAccount::RefreshCertificateEmailCode(id, pw, region, isDev, std::move(callback));
  });
  question.waiting = Waiting::Takes;
  Start(std::move(question), std::move(done));
}

void QuarvAccountControl::AccountStateCheck(std::string id, std::string pw, std::function<void(bool, int32_t)> done) {
  Start(Plain([=](bool isDev, auto callback) { QuarvAccount::AccountStateCheck(id, pw, isDev, std::move(callback)); }),
        [done = std::move(done)](CHECK_RESULT result, const Json& body) {
          // Answers true with a step from 0 to 2, or false with -1. A step of 3, a missing step
          // and a refused request all give -1, so the caller can test the number alone.
          auto& data = body["data"];
          auto step = result == SUCCESS ? data["step"].as<int64_t>() : nullptr;
          if (!step || *step < 0 || *step > 2) return done(false, -1);
          if (*step == 1) {
            // The data comes without the "info" level that QuarvAccountInfoEntity expects, so it
            // is wrapped to use the same reader.
            auto info = Read<QuarvAccountInfoEntity>(Json::Object{
                {"info", data}
            });
            if (!info) return done(false, -1);
            // These two are set here whatever the answer held, so GetIsLinked and GetEnableReward
            // say true until other info replaces this.
            info->info.is_linked = true;
            info->info.enable_reward = 1;
            // GoOnWithSignUp takes the e-mail address from here for its next page, so it must be
            // stored before done is called.
            loginInfo = info->info;
          }
          done(true, int32_t(*step));
        });
}

void QuarvAccountControl::Login(std::string id, std::string pw, bool isSimple, bool isNotice, LoginAnswer done) {
  // Captures copies, since it may run after the renewal has been answered.
  auto login = [=] { CoroutineTaskManager::AddTask(DoLogin(id, pw, isSimple, isNotice, done)); };
  if (!IsTokenExpired()) return login();
  // An expired token is renewed before the sign-in is sent. If that fails, the stored account data
  // is dropped and the caller gets a login result with nothing filled in.
  RefreshAccessToken(true, [=](bool isOk) {
    if (isOk) return login();
    DeleteQuarvAccountData();
    done(SNSLoginResult(SNSLoginResult::LoginType::QUARV_ACCOUNT));
  });
}

void QuarvAccountControl::RefreshAccessToken(bool isNotice, Answer done) {
  // Failed and other unfinished renewals look alike to the caller. ViewMyGamePage needs the
  // difference and calls Renew itself.
  Renew(isNotice, [done = std::move(done)](Renewal renewal) { done(renewal == Renewal::Done); });
}

// Sends the request at most twice. The second time follows a code that asks for the maker's
// renewal and a renewal that worked, otherwise the first code is handed on. As the same request is
// called again, it has to read the token inside itself, or it would repeat the old one.
static Task SendAndRenew(QuarvAccountControl::Request request, std::function<void(int32_t)> done) {
  auto result = co_await answered<int32_t>(request);
  if (AfterLoginSNS(result) == AfterRefusal::MakersRenewal) {
    bool isRenewed =
        co_await answered<bool>([](auto renewed) { QuarvAccountControl::RefreshAccessToken(true, renewed); });
    if (isRenewed) result = co_await answered<int32_t>(request);
  }
  done(result);
}

void QuarvAccountControl::SendWithToken(Request request, std::function<void(int32_t)> done) {
  CoroutineTaskManager::AddTask(SendAndRenew(std::move(request), std::move(done)));
}

void QuarvAccountControl::GetInfo(std::string accessToken, std::function<void(bool, std::optional<Info>)> done) {
  // Uses the token it is handed rather than a captured one, so that a question asked again can
  // carry a renewed token.
  auto send = [](const std::string& token, QuarvAccount::Callback callback) {
    QuarvAccount::GetInfo(token, NetworkControl::IsQuarvAccountDev(), std::move(callback));
  };
  Start({.send = send, .token = std::move(accessToken)},
        [done = std::move(done)](CHECK_RESULT result, const Json& body) {
          auto entity = result == SUCCESS ? Read<QuarvAccountInfoEntity>(body) : std::nullopt;
          if (!entity) return done(false, {});
          // Stored before the notification, so that listeners who call the getters see the new
          // info, and copied before the move below empties entity.
          loginInfo = entity->info;
          BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::QuarvIDReward);
          done(true, std::move(entity->info));
        });
}

SNSLoginResult QuarvAccountControl::ToLoginResult(const std::string& token, const std::optional<Info>& info) {
  SNSLoginResult result(SNSLoginResult::LoginType::QUARV_ACCOUNT);
  // Without info the result stays as constructed, so a sign-in whose GetInfo failed isn't marked
  // as a success here.
  if (info)
    result.quarvResult = {.isSuccess = true,
                          .token = token,
                          .id = info->id,
                          .user_id = info->user_id,
                          .email = info->email,
                          .birth_year = info->birth_year,
                          .gender = info->gender,
                          .mailing = info->mailing,
                          .is_linked = info->is_linked,
                          .enable_reward = info->enable_reward};
  return result;
}

void QuarvAccountControl::UpdateInfo(std::string accessToken, bool isMailing, Answer done) {
  auto send = [isMailing](const std::string& token, QuarvAccount::Callback callback) {
    QuarvAccount::UpdateInfo(token, birthYear, genderNone, isMailing, NetworkControl::IsQuarvAccountDev(),
                             std::move(callback));
  };
  Start({.send = send, .token = std::move(accessToken)},
        [isMailing, done = std::move(done)](CHECK_RESULT result, const Json&) {
          if (result != SUCCESS) return done(false);
          // Changed after the server has agreed, so a refusal leaves the old values. If there was
          // no info, a new record is made whose id and e-mail are empty.
          auto& info = loginInfo ? *loginInfo : loginInfo.emplace();
          info.birth_year = birthYear;
          info.gender = genderNone;
          info.mailing = isMailing;
          done(true);
        });
}

void QuarvAccountControl::FindID(std::string email, std::string region, Answer done) {
  Start(Plain([=](bool isDev, auto callback) { QuarvAccount::FindID(email, region, isDev, std::move(callback)); }),
        std::move(done));
}

void QuarvAccountControl::FindPassword(std::string email, std::string region, Answer done, bool isNotice) {
  auto question =
      Plain([=](bool isDev, auto callback) { QuarvAccount::FindPassword(email, region, isDev, std::move(callback)); });
  // With false the caller can deal with a failure without the question's own notice.
  question.isNotice = isNotice;
  Start(std::move(question), std::move(done));
}

void QuarvAccountControl::ChangeAccountInfo(const std::string& email, const std::string& token, bool isUpdateState) {
  using namespace LoginControl;
  // The checks ask which provider is in use now, so they come before SetupAccount puts the maker's
  // account in its place.
  if (isUpdateState) {
    if (IsGoogle()) ConnectingGoogleStep.Set(ConnectingNone);
    if (IsFacebook()) ConnectingFacebookStep.Set(ConnectingNone);
    if (IsAppleAccount()) ConnectingAppleStep.Set(ConnectingNone);
    ConnectingQuarvAccountStep.Set(ConnectingLogin);
  }
  SetupAccount(AuthProvider::GUEST, SNSPlatformType::QUARV_ACCOUNT, email, token);
}

// Tokens, connecting step and info go together. If loginInfo stayed, the getters would go on
// answering for the account that was left.
void QuarvAccountControl::DeleteQuarvAccountData() {
  ForgetTokens();
  LoginControl::ConnectingQuarvAccountStep.Set(LoginControl::ConnectingNone);
  loginInfo.reset();
}

std::string QuarvAccountControl::GetToken() { return Token(); }
std::string QuarvAccountControl::GetEmail() { return loginInfo ? loginInfo->email : ""; }
std::string QuarvAccountControl::GetID() { return loginInfo ? loginInfo->id : ""; }
std::string QuarvAccountControl::GetUserID() { return loginInfo ? loginInfo->user_id : ""; }
bool QuarvAccountControl::GetMailing() { return !loginInfo || loginInfo->mailing; }
bool QuarvAccountControl::GetIsLinked() { return loginInfo && loginInfo->is_linked; }
bool QuarvAccountControl::GetEnableReward() { return loginInfo && loginInfo->enable_reward == 1; }
void QuarvAccountControl::SetEnableReward(int32_t value) {
  if (!loginInfo) return;
  // Reduces the number to 0 or 1, because GetEnableReward compares with 1: 3 becomes 1, while 0
  // and -1 become 0. Without info nothing is stored and nobody is notified.
  loginInfo->enable_reward = value > 0;
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::QuarvIDReward);
}

void QuarvAccountControl::RequestQuarvAccountReward(Answer done) {
  LoadingIndicator::Active();
  Account::requestReward(
      [done = std::move(done)](const Handle& reply) {
        // Comes before the success check, so the indicator ends on a refusal as well.
        LoadingIndicator::Complete();
        if (!reply->isSucceed()) return done(false);
        // The open popups are hidden before the notice opens, so that the notice isn't hidden with
        // them. They return when it closes.
        if (auto root = PopupRoot::Instance()) root->HideAllPopup();
        ViewControl::OpenLocalePopup(1029, [done](bool) {
          // Fetched again, because the root may have changed or gone while the notice was open.
          if (auto root = PopupRoot::Instance()) {
            root->ShowAllPopup();
            root->ClosePopupForce();
          }
          // Precedes done, so a caller who asks GetEnableReward there already gets false.
          SetEnableReward(false);
          done(true);
        });
      },
      "sso");
}

void QuarvAccountControl::ViewMyGamePage() {
  // The token becomes part of the page's address, so it is renewed before the address is built.
  Renew(true, [](Renewal renewal) {
    // Failed ends the sign-in. Any other result short of Done just leaves the page unopened.
    if (renewal == Renewal::Failed) EndSignIn(true, [] {});
    if (renewal != Renewal::Done) return;
    constexpr int device = VersionControl::TargetDevice == Channel::ANDROID ? 2 : 1;
    // The order of the arguments must match {0} to {3} in MyGamePageUrl: token, app, device,
    // region. The token is escaped because it may hold characters that have a meaning in a URL.
    auto url = Text::Format(QuarvAccount::MyGamePageUrl(NetworkControl::IsQuarvAccountDev()),
                            StringExtension::EscapeURL(Token()), SystemBridgeCS::BundleIdentifier(), device,
                            NetworkControl::Region());
    UriExecuteControl::OpenUrlSafeWithoutEncoded(url, false, 0.5, nullptr);
  });
}
