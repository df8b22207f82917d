#pragma once
#include "engine/engine.h"

// The services whose accounts players sign in with. The game reaches them through GoogleSignInControl, FacebookControl
// and AppleLoginControl.

// Its answers may come on any thread.
struct IGoogleSignInKit {
  struct Configuration {
    std::string webClientId;
    bool requestEmail = true, requestIdToken = true;
    bool useGameSignIn = false;
    bool forceTokenRefresh = false;  // not a token from its cache
  };
  struct Answer {
    enum { Succeeded, Failed, Cancelled } end = Failed;
    std::string email{}, idToken{};
  };
  virtual ~IGoogleSignInKit() = default;
  virtual void Configure(const Configuration&) = 0;
  virtual void SignIn(std::function<void(Answer)>) = 0;
  virtual void SignInSilently(std::function<void(Answer)>) = 0;  // shows nothing; fails when nobody was signed in
  virtual void SignOut() = 0;
  virtual void Disconnect() = 0;  // the account forgets this app
};
IGoogleSignInKit& GoogleSignInKit();
void AttachGoogleSignInKit(Shared<IGoogleSignInKit>);  // null: the one of this machine

// Its answers come on the main thread.
struct IFacebookKit {
  struct LoginAnswer {
    std::string error{};
    bool isCancelled = false;
    std::string rawResult{};
  };
  struct GraphAnswer {
    std::optional<std::string> error{};
    bool isCancelled = false;
    std::map<std::string, std::string> entries{};
  };
  virtual ~IFacebookKit() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Init(std::function<void()> done, std::function<void(bool isGameShown)> hideGame) = 0;
  virtual void ActivateApp() = 0;
  virtual bool IsLoggedIn() const = 0;
  virtual std::string AccessToken() const = 0;        // of whoever is signed in
  virtual std::string AccessTokenUserId() const = 0;  // their number
  virtual void LogIn(const std::vector<std::string>& permissions, std::function<void(std::optional<LoginAnswer>)>) = 0;
  virtual void LogOut() = 0;
  virtual void Graph(const std::string& query, std::function<void(GraphAnswer)>) = 0;  // a GET request
};
IFacebookKit& FacebookKit();
void AttachFacebookKit(Shared<IFacebookKit>);  // null: the one of this machine

struct AppleIdCredential {
  std::string user;
  std::vector<uint8_t> authorizationCode, identityToken;
  std::vector<std::string> authorizedScopes;
  std::string fullName;
};
struct ApplePasswordCredential {
  std::string user, password;
};

// Its answers come out of Update, on the main thread.
struct IAppleKit {
  enum class CredentialState { Revoked, Authorized, NotFound };
  struct Credentials {
    std::optional<AppleIdCredential> appleId{};
    std::optional<ApplePasswordCredential> password{};
  };
  using Failed = std::function<void(std::string description)>;
  virtual ~IAppleKit() = default;
  virtual void GetCredentialState(const std::string& userId, std::function<void(CredentialState)>, Failed) = 0;
  virtual void LogIn(std::function<void(Credentials)>, Failed) = 0;  // asks for e-mail address and full name
  virtual void SetRevoked(std::function<void()>) = 0;                // empty: nobody listens any more
  virtual void Update() = 0;
};
