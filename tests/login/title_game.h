#pragma once
#include "app/scenes/scene_control.h"
#include "content/pending.h"
#include "login/title/title_scene.h"
#include "net/client.h"
#include "net/network_control.h"
#include "server/standin.h"
#include "stage/tutorial_control.h"
#include "tests/support/test.h"

struct TitleServer {  // it outlives the game that asks it
  standin::Server server{{.content = Paths::build() / "demo"}};
};

// The game from its first logo on, as a player sees it.
class TitleGame : public TitleServer, public Headless {
 public:
  using STATE = TitleScene::STATE;

  explicit TitleGame(const App::Options& options = {}) : Headless(options) {
    mapAddress(standin::homeAddress, server.address());
    Client::accessToken = Client::accessTokenNext = "";  // of the test before: this server doesn't know it
    Client::isRefreshAccessToken = false;
    AssetControl::ClearDownloadPaths();  // ... nor what that one wanted to download
    Log::written.add(listen_);
  }
  ~TitleGame() { Log::written.remove(listen_); }
  bool hasQuit = false;  // the player or a popup ended the game; here it goes on

  void start() { Scenes::loadNow("Game"); }
  // ... of somebody who has accepted the terms and declined the tutorial. The download is confirmed.
  void startDownloaded() {
    start();
    ASSERT_TRUE(reach(STATE::Intro));
    NetworkControl::SetTermsAndPolicy(true);
    TutorialControl::SetInGameTutorialDone(true);
    ASSERT_TRUE(reach(STATE::ResourceDownload, 60));
    touch("Popup_Notice_2Btn/btnOk");
    ASSERT_TRUE(reach(STATE::LoadingDone, 60));
  }

  static int32_t state() {  // of the title; -2 elsewhere
    bool isTitle = SceneControl::SceneId() == SCENE_TYPE::Title && SceneControl::SceneInstance();
    return isTitle ? SceneControl::SceneInstance()->State() : -2;
  }
  bool reach(STATE wanted, double seconds = 30) {
    return runUntil([&] { return state() == int32_t(wanted); }, seconds);
  }
  bool sees(const std::string& path, double seconds = 10) {
    return runUntil([&] { return !dump(path).empty(); }, seconds);
  }
  // Through the choice, and past all that a new player is asked there.
  void choose(const std::string& way) {
    touch("Popup_Title_Login/" + way);
    touch("Popup_Title_Login/btnOk");
  }
  void choose(const std::string& way, const std::string& nickname) {
    choose(way);
    touch("Popup_Notice_1Btn/btnOk");
    touch("Popup_Input_1Btn/input");
    type(nickname);
    touch("Popup_Input_1Btn/btnOk");
    touch("Popup_Confirm_2Btn/btnOk");
  }
  bool isIn(SCENE_TYPE scene, double seconds = 30) {
    return runUntil([=] { return SceneControl::SceneId() == scene && !SceneControl::IsSceneChanging(); }, seconds);
  }
  std::vector<std::string> requests(bool areFiles = false) {  // of files, or all others
    std::vector<std::string> all;
    for (auto& seen : server.log())
      if (seen.what.starts_with("/content/") == areFiles) all.push_back(seen.what);
    return all;
  }

  void touch(const std::string& path) {
    ASSERT_TRUE(sees(path)) << path;
    run(0.3);
    tap(path);
    run(0.3);
  }

 private:
  Delegate<void(LogLevel, const std::string&, const std::string&)> listen_ =
      [this](LogLevel, const std::string& text, const std::string&) { hasQuit |= text == "ENGINE_EXTENSION_QUIT"; };
};
