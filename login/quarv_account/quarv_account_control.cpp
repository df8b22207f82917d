#include "login/quarv_account/quarv_account_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/network.h"
#include "app/popups/popup_root.h"
#include "app/ports/login.h"
#include "app/system_control.h"
#include "app/uri_execute.h"
#include "data/ports.h"
#include "device/platform/system_bridge.h"
#include "foundation/event_bus.h"
#include "foundation/event_keys.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "net/commands/account.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "net/version.h"

namespace {

using EngineExtension::ResponseData;
using Code = QuarvAccount::ResponseCode;
using Record = SNSLoginResult::QuarvAccount;

constexpr const char *expiryKey = "xhzmsaksfytlrks", *refreshTokenKey = "rodtlsxhzmswjdqh";

// These outlive a restart of the game.
std::optional<QuarvAccountInfo> loginInfo;
std::string makerToken;  // the newest

enum class CHECK_RESULT : int32_t {  // what an answer means
  SUCCESS,
  FAILED,
  FAILED_ID_OR_PASSWORD_IS_INCORRECT,
  RETRY,  // the player wants to
  TIMEOUT,
  REFRESH_TOKEN,  // the token was renewed: ask again with that
  LOGIN_FAILED_NOT_VERIFY_EMAIL
};
using enum CHECK_RESULT;
using Checked = std::function<void(CHECK_RESULT)>;

// --- Tokens

// A guest may hold tokens of an account that they never went on to play with.
bool IsGameAccount() { return LoginControl::IsQuarvAccount() || !LoginControl::IsAccountExists(); }
std::string PresentToken() { return IsGameAccount() ? LoginControl::LoginAccessToken() : makerToken; }

// "20271231235959", also with signs between.
std::optional<DateTime> ToDate(std::string text) try {
  std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
  if (text.size() != 14) return std::nullopt;
  auto part = [&](size_t from, size_t count) { return std::stoi(text.substr(from, count)); };
  return DateTime(part(0, 4), part(4, 2), part(6, 2), part(8, 2), part(10, 2), part(12, 2));
} catch (const std::out_of_range&) {
  return std::nullopt;
}

bool IsTokenExpired() {
  if (!secrets().has(expiryKey)) return false;
  auto expiry = ToDate(secrets().getText(expiryKey));
  return expiry && *expiry <= TimeControl::CurrentTime();  // an unreadable one counts as good
}

void StoreTokens(const TokenInfo& info) {
  constexpr int64_t longest = 100LL * 365 * 24 * 3600;
  auto end = TimeControl::CurrentTime() + std::chrono::seconds(std::clamp<int64_t>(info.expires_in, 0, longest));
  secrets().setText(expiryKey, fmt::format("{:04}{:02}{:02}{:02}{:02}{:02}", end.Year(), end.Month(), end.Day(),
                                           end.Hour(), end.Minute(), end.Second()));
  secrets().setText(refreshTokenKey, info.refresh_token);
  secrets().save();
}

// --- What answers mean

struct Told {
  int64_t code;
  int32_t popup;
  CHECK_RESULT result = FAILED;
};
constexpr Told toldCodes[] = {
    {Code::INVALID_ID_FORMAT, 1008},
    {Code::INVALID_PASSWORD_FORMAT, 1009},
    {Code::INVALID_EMAIL_FORMAT, 1010},
    {Code::ID_ALREADY_EXISTS, 1011},
    {Code::EMAIL_ALREADY_EXISTS, 1012},
    {Code::ID_OR_PASSWORD_IS_INCORRECT, 1013, FAILED_ID_OR_PASSWORD_IS_INCORRECT},
    {Code::EMAIL_COULD_NOT_BE_SENT, 1014},
    {Code::VERIFICATION_CODE_IS_INVALID, 1015},
    {Code::PARAMETER_ERROR, 1020},
    {Code::SIGNED_ACCOUNT, 1024},
    {Code::UNSIGNED_ID, 1025},
    {Code::LOGIN_FAILED_NOT_FOUND_EMAIL, 1027},
    {Code::LOGIN_FAILED_NOT_VERIFY_EMAIL, 1028, LOGIN_FAILED_NOT_VERIFY_EMAIL},
    {Code::LOGIN_FAILED_NOT_FOUND_ACCOUNT, 1034},
    {Code::VERIFY_CODE_EXPIRED, 1040},
};

void Tell(int32_t popup, CHECK_RESULT result, bool isNotice, const Checked& done) {
  if (!isNotice) return done(result);
  LoadingIndicator::Complete();
  ViewControl::OpenLocalePopup(popup, [done, result](bool) { done(result); });
}

void TellUnknown(const std::string& message, bool isNotice, const Checked& done) {
  if (!isNotice) return done(FAILED);
  LoadingIndicator::Complete();
  ViewControl::OpenUnknownPopup(message, [done] { done(FAILED); });
}

// The service doesn't know this device any more. Whoever plays with that account signs in anew; others keep theirs.
void EndSignIn(bool isNotice, const Checked& done) {
  auto forget = [done] {
    if (!IsGameAccount()) {
      QuarvAccountControl::DeleteQuarvAccountData();
      return done(FAILED);
    }
    LoginControl::ClearAccount(true);
    SystemControl::Reset();
  };
  if (!isNotice) return forget();
  LoadingIndicator::Complete();
  ViewControl::OpenLocalePopup(1019, [forget](bool) { forget(); });
}

std::optional<int64_t> CodeOf(const Json& body) {
  auto code = body.as<Json::Object>() ? body["code"].as<int64_t>() : nullptr;
  return code ? std::optional(*code) : std::nullopt;
}

Json BodyOf(const ResponseData& response) try { return Json::parse(response.response_byte); } catch (const JsonError&) {
  return {};
}

enum class Renewal { Done, Failed, SignInEnded };
void Renew(bool isNotice, std::function<void(Renewal)>);

// mayRenew: the request carried a token that wasn't renewed just before, so a renewal may help.
void APIErrorCheck(const ResponseData& response, const Json& body, bool isNotice, bool mayRenew, const Checked& done) {
  if (response.isTimeOut) return Tell(1007, TIMEOUT, isNotice, done);
  if (response.isNetworkError) {
    if (!isNotice) return done(FAILED);
    LoadingIndicator::Complete();
    ViewControl::OpenNetworkNotConnectedPopup(
        [done](Ref<Popup>, const PopupResult& result) { done(result.isOk ? RETRY : FAILED); });
    return;
  }
  auto code = response.isSuccess ? CodeOf(body) : std::nullopt;
  if (!code) return TellUnknown(Text::Format("Unknown Error. Code : {0}", response.responseCode), isNotice, done);

  switch (*code) {
    case Code::OK:
    case Code::IS_NOT_IN_THE_PROCESS_OF_SIGN_IN:
      return done(SUCCESS);
    case Code::ACCESS_TOKEN_EXPIRED:
      if (!mayRenew) return done(FAILED);
      return Renew(true, [isNotice, done](Renewal renewal) {
        if (renewal == Renewal::Done) return done(REFRESH_TOKEN);
        if (renewal == Renewal::SignInEnded) return done(FAILED);  // it has been told already
        EndSignIn(isNotice, done);
      });
    case Code::REFRESH_TOKEN_EXPIRED:
    case Code::TOKEN_VERITY_FAILED:
      return EndSignIn(isNotice, done);
    case Code::UNKNOWN:
      return TellUnknown(Text::Format("URL:{0}\nErrorCode:{1}", response.url.substr(0, response.url.find('?')), *code),
                         isNotice, done);
  }
  auto told = std::ranges::find(toldCodes, *code, &Told::code);
  if (told == std::end(toldCodes)) return done(FAILED);
  Tell(told->popup, told->result, isNotice, done);
}

// --- Asking

enum class Waiting { Shares, Takes };  // the loading indicator: only while nobody else holds it, or in any case

struct Question {
  std::function<void(const std::string& token, QuarvAccount::Callback)> send;  // once more after a renewal or a retry
  std::string token{};
  bool isNotice = true, mayRenew = true;
  Waiting waiting = Waiting::Shares;
};
using Answered = std::function<void(CHECK_RESULT, const Json& body)>;

Task Ask(Question question, Answered done) {
  for (bool isRenewed = false;;) {
    bool isWaiting = question.waiting == Waiting::Takes || !LoadingIndicator::IsHeld();
    if (isWaiting) LoadingIndicator::Active();
    auto response = co_await answered<ResponseData>([&](auto answer) { question.send(question.token, answer); });
    if (isWaiting) LoadingIndicator::Complete();

    auto body = BodyOf(response);
    auto result = co_await answered<CHECK_RESULT>([&](auto checked) {
      APIErrorCheck(response, body, question.isNotice, question.mayRenew && !isRenewed, checked);
    });
    if (result == REFRESH_TOKEN) {
      isRenewed = true;
      question.token = PresentToken();
    } else if (result != RETRY) {
      co_return done(result, body);
    }
  }
}

void Start(Question question, Answered done) {
  CoroutineTaskManager::AddTask(Ask(std::move(question), std::move(done)));
}
void Start(Question question, QuarvAccountControl::Answer done) {
  Start(std::move(question), [done = std::move(done)](CHECK_RESULT result, const Json&) { done(result == SUCCESS); });
}

// For requests without a token.
Question Plain(std::function<void(bool isDev, QuarvAccount::Callback)> send) {
  return {.send = [send = std::move(send)](const std::string&, QuarvAccount::Callback callback) {
    send(NetworkControl::IsQuarvAccountDev(), std::move(callback));
  }};
}

// A member of the answer as a record. One that doesn't fit is a failure, like none at all.
template <class Entity>
std::optional<Entity> Read(const Json& body) try {
  if (!body["info"].as<Json::Object>()) return std::nullopt;
  return fromJson<Entity>(body);
} catch (const JsonError& error) {
  DebugX::LogWarning("The maker's account service: {0}", error.what());
  return std::nullopt;
}

void Renew(bool isNotice, std::function<void(Renewal)> done) {
  auto refreshToken = secrets().getText(refreshTokenKey);
  if (refreshToken.empty()) return done(Renewal::Failed);
  auto question = Plain([refreshToken](bool isDev, auto callback) {
    QuarvAccount::RefreshToken(refreshToken, isDev, std::move(callback));
  });
  question.isNotice = isNotice;
  question.mayRenew = false;
  Start(std::move(question), [done = std::move(done)](CHECK_RESULT result, const Json& body) {
    auto entity = result == SUCCESS ? Read<QuarvAccountLoginEntity>(body) : std::nullopt;
    if (!entity) return done(secrets().has(refreshTokenKey) ? Renewal::Failed : Renewal::SignInEnded);
    StoreTokens(entity->info);
    makerToken = entity->info.access_token;
    if (IsGameAccount())
      LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::QUARV_ACCOUNT, LoginControl::AccountCode(),
                                 makerToken);
    done(Renewal::Done);
  });
}

void Fill(Record& record, const QuarvAccountInfo& info) {
  record.id = info.id;
  record.user_id = info.user_id;
  record.email = info.email;
  record.birth_year = info.birth_year;
  record.gender = info.gender;
  record.mailing = info.mailing;
  record.is_linked = info.is_linked;
  record.enable_reward = info.enable_reward;
}

Task DoLogin(std::string id, std::string pw, bool isSimple, bool isNotice, QuarvAccountControl::LoginAnswer done) {
  auto question =
      Plain([id, pw](bool isDev, auto callback) { QuarvAccount::Login(id, pw, isDev, std::move(callback)); });
  question.isNotice = isNotice;
  SNSLoginResult login(SNSLoginResult::LoginType::QUARV_ACCOUNT);
  auto& record = *login.quarvResult;

  std::optional<QuarvAccountLoginEntity> entity;
  co_await Ask(std::move(question), [&](CHECK_RESULT result, const Json& body) {
    record.isIncorrectIDorPassword = result == FAILED_ID_OR_PASSWORD_IS_INCORRECT;
    record.isNeedEmailVerify = result == LOGIN_FAILED_NOT_VERIFY_EMAIL;
    if (result == SUCCESS) entity = Read<QuarvAccountLoginEntity>(body);
  });
  if (!entity) co_return done(std::move(login));
  record.token = entity->info.access_token;
  record.isSuccess = isSimple;
  if (isSimple) co_return done(std::move(login));

  makerToken = record.token;
  StoreTokens(entity->info);
  auto info = co_await answered<std::optional<QuarvAccountInfo>>(
      [&](auto told) { QuarvAccountControl::GetInfo(record.token, [told](bool, const auto& info) { told(info); }); });
  if (info) Fill(record, *info);
  record.isSuccess = info.has_value();
  done(std::move(login));
}

constexpr const char* birthYear = "1900";  // the game asks for neither year nor gender
constexpr int32_t genderNone = 0;

const ConfiguredSetting settings[] = {
    {"QuarvAccountControl._isQuarvAccountJoinEventPopup", &QuarvAccountControl::IsQuarvAccountJoinEventPopup},
    {"QuarvAccountControl._isEnableQuarvAccountJoin",     &QuarvAccountControl::IsEnableQuarvAccount        },
};

const bool isFilled = [] {
  Ports::QuarvAccountControl_GetEnableReward = &QuarvAccountControl::GetEnableReward;
  Ports::QuarvAccountControl_IsQuarvAccountJoinEventPopup = [] {
    return QuarvAccountControl::IsQuarvAccountJoinEventPopup;
  };
  Ports::QuarvAccountControl_RequestQuarvAccountReward = &QuarvAccountControl::RequestQuarvAccountReward;
  return true;
}();

}  // namespace

void QuarvAccountControl::CreateAccount(std::string id, std::string pw, std::string packageName, Answer done) {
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
          auto& data = body["data"];
          auto step = result == SUCCESS ? data["step"].as<int64_t>() : nullptr;
          if (!step || *step < 0 || *step > 2) return done(false, -1);
          if (*step == 1) {
            auto info = Read<QuarvAccountInfoEntity>(Json::Object{
                {"info", data}
            });
            if (!info) return done(false, -1);
            info->info.is_linked = true;
            info->info.enable_reward = 1;
            loginInfo = info->info;
          }
          done(true, int32_t(*step));
        });
}

void QuarvAccountControl::Login(std::string id, std::string pw, bool isSimple, bool isNotice, LoginAnswer done) {
  auto login = [=] { CoroutineTaskManager::AddTask(DoLogin(id, pw, isSimple, isNotice, done)); };
  if (!IsTokenExpired()) return login();
  RefreshAccessToken(true, [=](bool isOk) {
    if (isOk) return login();
    DeleteQuarvAccountData();
    done(SNSLoginResult(SNSLoginResult::LoginType::QUARV_ACCOUNT));
  });
}

void QuarvAccountControl::RefreshAccessToken(bool isNotice, Answer done) {
  Renew(isNotice, [done = std::move(done)](Renewal renewal) { done(renewal == Renewal::Done); });
}

void QuarvAccountControl::GetInfo(std::string accessToken, std::function<void(bool, std::optional<Info>)> done) {
  auto send = [](const std::string& token, QuarvAccount::Callback callback) {
    QuarvAccount::GetInfo(token, NetworkControl::IsQuarvAccountDev(), std::move(callback));
  };
  Start({.send = send, .token = std::move(accessToken)},
        [done = std::move(done)](CHECK_RESULT result, const Json& body) {
          auto entity = result == SUCCESS ? Read<QuarvAccountInfoEntity>(body) : std::nullopt;
          if (!entity) return done(false, {});
          loginInfo = entity->info;
          BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::QuarvIDReward);
          done(true, std::move(entity->info));
        });
}

void QuarvAccountControl::UpdateInfo(std::string accessToken, bool isMailing, Answer done) {
  auto send = [isMailing](const std::string& token, QuarvAccount::Callback callback) {
    QuarvAccount::UpdateInfo(token, birthYear, genderNone, isMailing, NetworkControl::IsQuarvAccountDev(),
                             std::move(callback));
  };
  Start({.send = send, .token = std::move(accessToken)},
        [isMailing, done = std::move(done)](CHECK_RESULT result, const Json&) {
          if (result != SUCCESS) return done(false);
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
  question.isNotice = isNotice;
  Start(std::move(question), std::move(done));
}

void QuarvAccountControl::ChangeAccountInfo(const std::string& email, const std::string& token, bool isUpdateState) {
  using namespace LoginControl;
  if (isUpdateState) {
    if (IsGoogle()) ConnectingGoogleStep.Set(ConnectingNone);
    if (IsFacebook()) ConnectingFacebookStep.Set(ConnectingNone);
    if (IsAppleAccount()) ConnectingAppleStep.Set(ConnectingNone);
    ConnectingQuarvAccountStep.Set(ConnectingLogin);
  }
  SetupAccount(AuthProvider::GUEST, SNSPlatformType::QUARV_ACCOUNT, email, token);
}

void QuarvAccountControl::DeleteQuarvAccountData() {
  secrets().remove(expiryKey);
  secrets().remove(refreshTokenKey);
  secrets().save();
  LoginControl::ConnectingQuarvAccountStep.Set(LoginControl::ConnectingNone);
  loginInfo.reset();
  makerToken.clear();
}

std::string QuarvAccountControl::GetToken() { return makerToken; }
std::string QuarvAccountControl::GetEmail() { return loginInfo ? loginInfo->email : ""; }
std::string QuarvAccountControl::GetID() { return loginInfo ? loginInfo->id : ""; }
std::string QuarvAccountControl::GetUserID() { return loginInfo ? loginInfo->user_id : ""; }
bool QuarvAccountControl::GetMailing() { return !loginInfo || loginInfo->mailing; }
bool QuarvAccountControl::GetIsLinked() { return loginInfo && loginInfo->is_linked; }
bool QuarvAccountControl::GetEnableReward() { return loginInfo && loginInfo->enable_reward == 1; }
void QuarvAccountControl::SetEnableReward(int32_t value) {
  if (loginInfo) loginInfo->enable_reward = value > 0;
}

void QuarvAccountControl::RequestQuarvAccountReward(Answer done) {
  Account::requestReward(
      [done = std::move(done)](const Handle& reply) {
        if (!reply->isSucceed()) return done(false);
        if (auto root = PopupRoot::Instance()) root->HideAllPopup();
        ViewControl::OpenLocalePopup(1029, [done](bool) {
          if (auto root = PopupRoot::Instance()) {
            root->ShowAllPopup();
            root->ClosePopupForce();
          }
          SetEnableReward(false);
          done(true);
        });
      },
      "sso");
}

void QuarvAccountControl::ViewMyGamePage() {
  Renew(true, [](Renewal renewal) {
    if (renewal == Renewal::Failed) EndSignIn(true, [](CHECK_RESULT) {});
    if (renewal != Renewal::Done) return;
    constexpr int device = VersionControl::TargetDevice == Channel::ANDROID ? 2 : 1;
    auto url = Text::Format(QuarvAccount::MyGamePageUrl(NetworkControl::IsQuarvAccountDev()),
                            StringExtension::EscapeURL(PresentToken()), SystemBridgeCS::BundleIdentifier(), device,
                            NetworkControl::Region());
    UriExecuteControl::OpenUrlSafeWithoutEncoded(url, false, 0.5, nullptr);
  });
}
