#include "login/apple_login_control.h"

#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "foundation/log.h"
#include "login/login_control.h"

namespace {

constexpr const char* userKey = "dovmfdbwjdkdlel";
constexpr std::string_view notOpened = "is not opened. or authmanager is null.";

struct State {
  Shared<IAppleKit> kit;
  bool isListening = false;
} state;

SNSLoginResult Failure(std::string error) {
  SNSLoginResult result(SNSLoginResult::LoginType::APPLE);
  result.appleResult->error = std::move(error);
  return result;
}

void Fail(const AppleLoginControl::Callback& done, std::string error) {
  if (state.kit) state.kit->SetRevoked(nullptr);
  state = {};
  done(Failure(std::move(error)));
}

void Succeed(const AppleLoginControl::Callback& done, std::string userId, IAppleKit::Credentials credentials = {}) {
  SNSLoginResult result(SNSLoginResult::LoginType::APPLE);
  auto& apple = *result.appleResult;
  apple.isSuccess = true;
  apple.userId = std::move(userId);
  apple.appleIdCredential = std::move(credentials.appleId);
  apple.passwordCredential = std::move(credentials.password);
  done(std::move(result));
}

void Ask(const AppleLoginControl::Callback& done, const std::string& otherwise = "") {
  state.kit->LogIn(
      [done](IAppleKit::Credentials credentials) {
        auto user = credentials.appleId    ? credentials.appleId->user
                    : credentials.password ? credentials.password->user
                                           : "";
        preferences().setText(userKey, user);
        Succeed(done, user, std::move(credentials));
      },
      [done, otherwise](const std::string& error) { Fail(done, error.empty() ? otherwise : error); });
}

void OnRevoked() {
  if (!LoginControl::IsAppleAccount()) return;
  ViewControl::OpenLocalePopup(1003, [](bool) {
    AppleLoginControl::Close(false);
    LoginControl::ClearAccount(true);
    SystemControl::Reset();
  });
}

}  // namespace

void AppleLoginControl::Open(bool, Callback done) {
  done(Failure("Disable APPLE SIGNIN"));
  Close(false);
}
void AppleLoginControl::Close(bool) { state = {}; }
void AppleLoginControl::GetAuthorizationCode(std::function<void(std::string)> done) { done(""); }

void AppleLoginControl::OpenWith(Shared<IAppleKit> kit) { state = {std::move(kit)}; }
bool AppleLoginControl::IsOpened() { return bool(state.kit); }

void AppleLoginControl::SignInAgain(Callback done) {
  if (!state.kit) return Fail(done, std::string(notOpened));
  auto user = preferences().getText(userKey);
  if (user.empty()) return Fail(done, fmt::format("there is no {}", userKey));
  state.kit->GetCredentialState(
      user,
      [done, user](IAppleKit::CredentialState now) {
        using enum IAppleKit::CredentialState;
        if (now == Authorized) return Succeed(done, user);
        Ask(done, now == Revoked ? "Revoked. > error is empty." : "NotFound > error is empty.");
      },
      [done](const std::string& error) {
        DebugX::LogWarning("Error while trying to get credential state. >> {0}", error);
        Fail(done, error.empty() ? "GetCredentialState. > error is empty." : error);
      });
}

void AppleLoginControl::SignIn(Callback done) {
  if (!state.kit) return Fail(done, std::string(notOpened));
  Ask(done);
}

Task AppleLoginControl::ListenForRevocation() {
  auto kit = state.kit;
  if (!kit) co_return;
  kit->SetRevoked(&OnRevoked);
  co_await realSeconds(0.3);
  if (state.kit == kit) state.isListening = true;
}

void AppleLoginControl::Update() {
  if (!state.kit || !state.isListening) return;
  try {
    Shared<IAppleKit>(state.kit)->Update();  // its answers may close this
  } catch (const std::exception& e) {
    DebugX::LogWarning("AppleLoginControl.Update Exception > {0}", e.what());
  }
}
