#pragma once
#include "app/scenes/scene.h"
#include "content/start/asset_state.h"
#include "login/sns_login_result.h"
#include "login/title/title_login_assist.h"

class TitleView;
struct OutsideSignIn;

// From the name of the game to the lobby: network, terms, content, login queue, sign-in. Each state is one operation,
// which ends by going to the next one. Those of the loading stand in title_loading.cpp, the ways to sign in in
// title_login.cpp.
class TitleScene : public Scene {
 public:
  enum class STATE : int32_t {
    NetworkStatusCheck,
    SelectLanguage,
    Intro,
    TermsAndPolicy,
    Tutorial,
    Loading,  // the master tables
    SDKInitialize,
    LoadingDone,
    Main,  // touch to start
    CreateUser,
    SelectLogin,
    GuestLogin,
    MembershipLogin,
    GoogleLogin,
    QuarvAccountLogin,
    LoginSNS,
    LoginAuto,
    InAppInitialize,
    NextScene,
    ResourceDownload  // all else that the game needs before it begins
  };

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override;

 private:
  Ref<TitleView> sceneView_;
  std::string versionString_;
  bool isRetry_ = false;  // the server was waited for once, without a word

  AssetControl::STATE loadingState_{};  // of the frame before
  bool isOpenTryDownloadPopup_ = false;

  LOGIN_INDEX heldLogin_ = LOGIN_INDEX::None;  // the player is signed in, and waits for the end of the download

  void Go(Task state);  // ends with the scene
  void BindViewEvents();

  Task SetStateNetworkStatusCheck();
  Task TellServerState();
  static answered<bool> TriesAgainWithoutNetwork();
  Task SetStateSelectLanguage();
  Task SetStateIntro();
  Task SetStateTermsAndPolicy();
  void OnAgreeTerms(bool isAll);
  Task SetStateTutorial();
  Task SetStateLoadingDone();
  void ExcuteLogin();
  Task SetStateMain();
  Task SetStateNextScene();
  void OpenLobby(bool isQuarvAccount);

  // --- title_loading.cpp
  Task SetStateLoading();
  Task SetStateResourceDownload();
  Task SetStateSDKInitialize();
  void WatchLoading();
  void WatchDownload();
  bool IsNewLoadingState();
  void ShowTips();
  void ShowRejectDownload();
  void ShowDownload();
  void CheckTryDownload();
  Task AskForMobileData();
  Task OnLoadingFailed();
  Task OnDownloadFailed();

  // --- title_login.cpp
  Task BeginChoice();
  Task SetStateSelectLogin(LOGIN_INDEX toggleIndex);
  Task SetStateLogin(LOGIN_INDEX);  // one of the next four
  Task SetStateGuestLogin();
  Task SetStateMembershipLogin();
  Task SetStateOutsideLogin(LOGIN_INDEX);
  Task SetStateQuarvAccountLogin();
  Task ReturnToChoice(LOGIN_INDEX);
  void SignOutAndReturn(const OutsideSignIn&);
  Task RestartWithAccount(SNSLoginResult);
  Task LookForPlayer(SNSLoginResult);
  Task LookForPlayerFailed(SNSLoginResult, int32_t code);
  Task CreatePlayer(SNSLoginResult);
  Task SetStateLoginSNS(SNSLoginResult, bool isNew);
  void EnterLobby(LOGIN_INDEX);  // or first the rest of the download
  Task SetStateLoginAuto();
  Task LoginStored();
  void RepairLinks();
  Task ResumeLink(LOGIN_INDEX);
};
