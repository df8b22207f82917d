#include "login/google_sign_in_control.h"

#include "app/ports/login.h"
#include "app/startup.h"
#include "net/key_vault.h"

namespace {

constexpr const char* forceRefreshKey = "lcharhfowtpkar";

struct State {
  bool isOpened = false;
  GoogleSignInControl::Callback callback;  // of the latest sign-in, which gets the answers of earlier ones, too
} state;

}  // namespace

// The callback lives as long as the game's root object: a restart forgets whoever waited.
class GoogleSignInPart : public Component {
 public:
  void whenDestroyed() override { state = {}; }
  FIELDS(GoogleSignInPart, Component)
};
COMPONENT(GoogleSignInPart)
static GamePart<GoogleSignInPart> part;

namespace {

void Complete(const IGoogleSignInKit::Answer& answer) {
  state.isOpened = false;
  SNSLoginResult result(SNSLoginResult::LoginType::GOOGLE);
  auto& google = *result.googleResult;
  google.isSuccess = answer.end == answer.Succeeded;
  google.isUserCancel = answer.end == answer.Cancelled;
  if (google.isSuccess) {
    google.email = answer.email;
    google.idToken = answer.idToken;
  }
  if (auto callback = state.callback) callback(std::move(result));
  if (answer.end == answer.Failed) GoogleSignInControl::SetForceRefresh(false);
}

using SignIn = void (IGoogleSignInKit::*)(std::function<void(IGoogleSignInKit::Answer)>);

void Begin(SignIn signIn, GoogleSignInControl::Callback callback) {
  state = {true, std::move(callback)};
  auto& kit = GoogleSignInKit();
  kit.Configure({.webClientId = KeyVault::WebClientIdDataInfo().webClientID,
                 .forceTokenRefresh = GoogleSignInControl::ForceRefresh()});
  (kit.*
   signIn)([](IGoogleSignInKit::Answer answer) { App::runOnMain([answer = std::move(answer)] { Complete(answer); }); });
}

const bool isFilled = [] { return Ports::GoogleSignInControl_IsOpened = &GoogleSignInControl::IsOpened, true; }();

}  // namespace

void GoogleSignInControl::OnSignIn(Callback done) { Begin(&IGoogleSignInKit::SignIn, std::move(done)); }
void GoogleSignInControl::OnSignInSilently(Callback done) { Begin(&IGoogleSignInKit::SignInSilently, std::move(done)); }
void GoogleSignInControl::OnSignOut() { GoogleSignInKit().SignOut(); }
bool GoogleSignInControl::IsOpened() { return state.isOpened; }

bool GoogleSignInControl::ForceRefresh() { return preferences().getInt(forceRefreshKey) == 1; }
void GoogleSignInControl::SetForceRefresh(bool isForced) { preferences().setInt(forceRefreshKey, isForced); }
