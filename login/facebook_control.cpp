#include "login/facebook_control.h"

#include "app/ports/login.h"
#include "app/startup.h"
#include "device/platform/platform.h"

namespace {

struct Profile {
  bool isSuccess = false;
  std::string id, email, name;
};

struct State {
  bool isInit = false, isOpened = false;
  FacebookControl::Callback callback;  // of the latest sign-in
  std::optional<Profile> profile;      // the last answer, good or bad; another player may have signed in since
} state;

void CompleteInit() {
  if (!FacebookKit().IsInitialized()) return;
  state.isInit = true;
  if (ThisDevice::IsPhone()) FacebookKit().ActivateApp();
}

void Init() {
  if (state.isInit) return;
  if (FacebookKit().IsInitialized())
    CompleteInit();
  else
    FacebookKit().Init(&CompleteInit, [](bool) {});
}

}  // namespace

class FacebookPart : public Component {
 public:
  void whenFirstFrame() override { Init(); }
  void whenDestroyed() override { state = {}; }
  FIELDS(FacebookPart, Component)
};
COMPONENT(FacebookPart)
static GamePart<FacebookPart> part;

namespace {

void Answer(SNSLoginResult result) {
  state.isOpened = false;
  if (auto callback = std::exchange(state.callback, nullptr)) callback(std::move(result));
}

void AnswerWithProfile(SNSLoginResult result) {
  if (state.profile && state.profile->isSuccess) {
    result.facebookResult->id = state.profile->id;
    result.facebookResult->name = state.profile->name;
    result.facebookResult->email = state.profile->email;
  }
  Answer(std::move(result));
}

void AskForProfile(std::function<void()> done) {
  FacebookKit().Graph("/me?fields=id,name,email", [done = std::move(done)](IFacebookKit::GraphAnswer answer) {
    auto& profile = state.profile.emplace();
    profile.isSuccess = !answer.error && !answer.isCancelled;
    if (profile.isSuccess) {
      profile.id = answer.entries["id"];
      profile.name = answer.entries["name"];
      profile.email = answer.entries["email"];  // not every account has one
    }
    done();
  });
}

void CompleteLogIn(const std::optional<IFacebookKit::LoginAnswer>& answer) {
  state.isOpened = false;
  SNSLoginResult result(SNSLoginResult::LoginType::FACEBOOK);
  bool isAnswered = answer && answer->error.empty();
  result.facebookResult->isCancel = isAnswered && answer->isCancelled;
  result.facebookResult->isSuccess = isAnswered && !answer->isCancelled && !answer->rawResult.empty();
  if (!result.facebookResult->isSuccess) return Answer(std::move(result));
  result.facebookResult->accessToken = FacebookKit().AccessToken();
  AskForProfile([result] { AnswerWithProfile(result); });
}

const bool isFilled = [] { return Ports::FacebookControl_IsOpened = &FacebookControl::IsOpened, true; }();

}  // namespace

void FacebookControl::OnSignIn(Callback done, bool) {
  state.callback = std::move(done);
  state.isOpened = true;
  if (!FacebookKit().IsLoggedIn()) return FacebookKit().LogIn({"public_profile", "email"}, &CompleteLogIn);

  SNSLoginResult result(SNSLoginResult::LoginType::FACEBOOK);
  result.facebookResult->isSuccess = true;
  result.facebookResult->accessToken = FacebookKit().AccessToken();
  if (state.profile) return AnswerWithProfile(std::move(result));
  AskForProfile([result] { AnswerWithProfile(result); });
}

void FacebookControl::OnSignOut() {
  if (FacebookKit().IsLoggedIn()) FacebookKit().LogOut();
}
bool FacebookControl::IsOpened() { return state.isOpened; }
bool FacebookControl::IsSignIn() { return FacebookKit().IsLoggedIn(); }
std::string FacebookControl::GetUserUniqueID() { return IsSignIn() ? FacebookKit().AccessTokenUserId() : ""; }
std::string FacebookControl::AccountOf(const SNSLoginResult::Facebook& record) {
  return record.GetAccount().empty() ? GetUserUniqueID() : record.GetAccount();
}
