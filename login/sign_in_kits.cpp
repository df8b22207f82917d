#include "login/sign_in_kits.h"

#include "device/kits/stand_ins.h"

namespace {

// An account at a provider, in place of its service. The player who signs in is always the one whose name the stand-in
// has; this device remembers who that was. The identity token is the account's name.
class LocalAccount {
 public:
  explicit LocalAccount(std::string_view standIn) : standIn_(standIn), key_(fmt::format("signedIn.{}", standIn)) {
    StandIns::Changed.add([this](std::string_view name) {
      if (name == standIn_) isRenewed_ = false;
    });
  }

  bool Is(std::string_view value) const { return StandIns::Is(standIn_, value); }
  std::string Name() const { return preferences().getText(key_); }  // empty: nobody is signed in
  std::string Token() const { return Name() + (Is("expired") && !isRenewed_ ? "-expired" : ""); }
  void Renew() { isRenewed_ = true; }

  void SignIn() {
    constexpr std::string_view manners[] = {"expired", "noMail", "noProfile"};
    // These three values name a behaviour and not a player, so a fixed address is stored for them;
    // any other value becomes the name itself.
    bool isManner = std::ranges::any_of(manners, [this](auto each) { return Is(each); });
    preferences().setText(key_, isManner ? "player@example.com" : StandIns::Value(standIn_));
  }
  void SignOut() {
    preferences().remove(key_);
    Renew();
  }

 private:
  const std::string standIn_, key_;
  bool isRenewed_ = false;  // the expired token isn't used any more
};

class LocalGoogleKit : public IGoogleSignInKit {
 public:
  void Configure(const Configuration& configuration) override {
    if (configuration.forceTokenRefresh) account_.Renew();
  }
  void SignIn(std::function<void(Answer)> done) override {
    // "cancel" and "fail" leave the stored name as it was.
    if (!account_.Is("cancel") && !account_.Is("fail")) account_.SignIn();
    Tell(done);
  }
  // Stores nothing: it only reports who is remembered from an earlier SignIn.
  void SignInSilently(std::function<void(Answer)> done) override { Tell(done); }
  void SignOut() override { account_.SignOut(); }
  void Disconnect() override { account_.SignOut(); }

 private:
  LocalAccount account_{"google"};

  void Tell(const std::function<void(Answer)>& done) {
    // An Answer starts as Failed, so neither "fail" nor an empty name needs a branch. "cancel"
    // comes first and wins even over a remembered account.
    Answer answer;
    if (account_.Is("cancel"))
      answer.end = Answer::Cancelled;
    else if (!account_.Is("fail") && !account_.Name().empty())
      answer = {Answer::Succeeded, account_.Name(), account_.Token()};
    // Both are captured by value, as the task may run after Tell has returned.
    App::runOnMain([done, answer] { done(answer); });
  }
};

class LocalFacebookKit : public IFacebookKit {
 public:
  bool IsInitialized() const override { return isInitialized_; }
  void Init(std::function<void()> done, std::function<void(bool)>) override {
    App::runOnMain([this, done] {
      // Set before done runs, so that done already finds IsInitialized true.
      isInitialized_ = true;
      done();
    });
  }
  void ActivateApp() override { StandIns::Note("facebook", "activate"); }
  bool IsLoggedIn() const override { return !account_.Name().empty(); }
  std::string AccessToken() const override { return account_.Token(); }
  std::string AccessTokenUserId() const override { return "id-of-" + account_.Name(); }

  // The permissions play no part here. After "cancel" or "fail" an account from an earlier login
  // stays signed in.
  void LogIn(const std::vector<std::string>&, std::function<void(std::optional<LoginAnswer>)> done) override {
    LoginAnswer answer;
    if (account_.Is("cancel")) {
      answer.isCancelled = true;
    } else if (account_.Is("fail")) {
      answer.error = "the stand-in \"facebook\" says so";
    } else {
      account_.SignIn();
      answer.rawResult = "{}";
    }
    App::runOnMain([done, answer] { done(answer); });
  }
  void LogOut() override { account_.SignOut(); }

  // The query isn't looked at: the entries are the same for each one. "noProfile" fails the
  // request, while "noMail" only leaves out "email".
  void Graph(const std::string&, std::function<void(GraphAnswer)> done) override {
    GraphAnswer answer;
    if (account_.Is("noProfile")) {
      answer.error = "the stand-in \"facebook\" says so";
    } else {
      answer.entries = {
          {"id",   AccessTokenUserId()},
          {"name", account_.Name()    }
      };
      if (!account_.Is("noMail")) answer.entries["email"] = account_.Name();
    }
    App::runOnMain([done, answer] { done(answer); });
  }

 private:
  LocalAccount account_{"facebook"};
  bool isInitialized_ = false;
};

Shared<IGoogleSignInKit> google;
Shared<IFacebookKit> facebook;

}  // namespace

IGoogleSignInKit& GoogleSignInKit() {
  static LocalGoogleKit local;
  return google ? *google : local;
}
void AttachGoogleSignInKit(Shared<IGoogleSignInKit> kit) { google = std::move(kit); }

IFacebookKit& FacebookKit() {
  static LocalFacebookKit local;
  return facebook ? *facebook : local;
}
void AttachFacebookKit(Shared<IFacebookKit> kit) { facebook = std::move(kit); }
