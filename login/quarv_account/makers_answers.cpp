#include "login/quarv_account/makers_answers.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/network.h"
#include "app/system_control.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "net/network_control.h"
#include "net/time_control.h"

using namespace MakersAnswers;
using enum CHECK_RESULT;

namespace {

using EngineExtension::ResponseData;
using Code = QuarvAccount::ResponseCode;
using Checked = std::function<void(CHECK_RESULT)>;

// Korean, typed on Latin keys: the end of the token, and the one that renews it.
constexpr const char *expiryKey = "xhzmsaksfytlrks", *refreshTokenKey = "rodtlsxhzmswjdqh";

std::string makerToken;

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

}  // namespace

std::string MakersAnswers::Token() { return makerToken; }

bool MakersAnswers::IsTokenExpired() {
  if (!secrets().has(expiryKey)) return false;
  auto expiry = ToDate(secrets().getText(expiryKey));
  return expiry && *expiry <= TimeControl::CurrentTime();  // an unreadable one counts as good
}

void MakersAnswers::StoreTokens(const TokenInfo& info) {
  makerToken = info.access_token;
  constexpr int64_t longest = 100LL * 365 * 24 * 3600;
  auto end = TimeControl::CurrentTime() + std::chrono::seconds(std::clamp<int64_t>(info.expires_in, 0, longest));
  secrets().setText(expiryKey, fmt::format("{:04}{:02}{:02}{:02}{:02}{:02}", end.Year(), end.Month(), end.Day(),
                                           end.Hour(), end.Minute(), end.Second()));
  secrets().setText(refreshTokenKey, info.refresh_token);
  secrets().save();
}

void MakersAnswers::ForgetTokens() {
  secrets().remove(expiryKey);
  secrets().remove(refreshTokenKey);
  secrets().save();
  makerToken.clear();
}

void MakersAnswers::EndSignIn(bool isNotice, std::function<void()> goesOn) {
  auto forget = [goesOn = std::move(goesOn)] {
    if (!IsGameAccount()) {
      QuarvAccountControl::DeleteQuarvAccountData();
      return goesOn();
    }
    LoginControl::ClearAccount(true);
    SystemControl::Reset();
  };
  if (!isNotice) return forget();
  LoadingIndicator::Complete();
  ViewControl::OpenLocalePopup(1019, [forget](bool) { forget(); });
}

// --- What answers mean

namespace {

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

std::optional<int64_t> CodeOf(const Json& body) {
  auto code = body.as<Json::Object>() ? body["code"].as<int64_t>() : nullptr;
  return code ? std::optional(*code) : std::nullopt;
}

Json BodyOf(const ResponseData& response) try { return Json::parse(response.response_byte); } catch (const JsonError&) {
  return {};
}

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
        EndSignIn(isNotice, [done] { done(FAILED); });
      });
    case Code::REFRESH_TOKEN_EXPIRED:
    case Code::TOKEN_VERITY_FAILED:
      return EndSignIn(isNotice, [done] { done(FAILED); });
    case Code::UNKNOWN:
      return TellUnknown(Text::Format("URL:{0}\nErrorCode:{1}", response.url.substr(0, response.url.find('?')), *code),
                         isNotice, done);
  }
  auto told = std::ranges::find(toldCodes, *code, &Told::code);
  if (told == std::end(toldCodes)) return done(FAILED);
  Tell(told->popup, told->result, isNotice, done);
}

}  // namespace

Task MakersAnswers::Ask(Question question, std::function<void(CHECK_RESULT, const Json&)> done) {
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

void MakersAnswers::Renew(bool isNotice, std::function<void(Renewal)> done) {
  auto refreshToken = secrets().getText(refreshTokenKey);
  if (refreshToken.empty()) return done(Renewal::Failed);
  auto send = [refreshToken](const std::string&, QuarvAccount::Callback callback) {
    QuarvAccount::RefreshToken(refreshToken, NetworkControl::IsQuarvAccountDev(), std::move(callback));
  };
  auto onAnswer = [done = std::move(done)](CHECK_RESULT result, const Json& body) {
    auto entity = result == SUCCESS ? Read<QuarvAccountLoginEntity>(body) : std::nullopt;
    if (!entity) return done(secrets().has(refreshTokenKey) ? Renewal::Failed : Renewal::SignInEnded);
    StoreTokens(entity->info);
    if (IsGameAccount())
      LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::QUARV_ACCOUNT, LoginControl::AccountCode(),
                                 makerToken);
    done(Renewal::Done);
  };
  CoroutineTaskManager::AddTask(Ask({.send = send, .isNotice = isNotice, .mayRenew = false}, onAnswer));
}
