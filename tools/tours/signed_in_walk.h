#pragma once
#include "app/popups/popup.h"
#include "app/scenes/scene_control.h"
#include "engine/drive.h"
#include "server/standin.h"
#include "wallet/user_control.h"

// What tours of the features begin with: a new player's way from the first logo to the lobby, by taps.
struct SignedInWalk {
  Headless& game;
  standin::Server server{{.content = Paths::build() / "demo"}};

  explicit SignedInWalk(Headless& game) : game(game) { mapAddress(standin::homeAddress, server.address()); }
  virtual ~SignedInWalk() = default;

  void await(const std::string& what, const std::function<bool()>& condition, double seconds = 30) {
    if (!game.runUntil(condition, seconds)) throw std::runtime_error("the game doesn't get as far as: " + what);
  }
  void awaitObject(const std::string& path, double seconds = 30) {
    await(path, [&] { return !game.dump(path).empty(); }, seconds);
    game.run(0.3);
  }
  void tap(const std::string& path, double seconds = 30) {
    awaitObject(path, seconds);
    game.tap(path);
    game.run(0.3);
  }
  void reach(SCENE_TYPE type, double seconds = 30) {
    await(
        std::string(ToString(type)),
        [type] {
          return SceneControl::SceneId() == type && SceneControl::SceneInstance() && !SceneControl::IsSceneChanging();
        },
        seconds);
    game.run(0.3);
  }

  void signIn() {  // and stays in the lobby
    Scenes::loadNow("Game");
    acceptTerms();
    download();
    choose();
    nameThePlayer("Mina");
  }

  // --- The parts of the way. Tours that show more of one put their own in its place.
  virtual void acceptTerms() {
    tap("terms/button");
    tap("policy/button");
    tap("btnAgree");
  }
  virtual void download() {
    tap("Popup_Notice_2Btn/btnCancel");  // no tutorial
    tap("Popup_Notice_2Btn/btnOk", 120);
  }
  virtual void choose() {  // as a guest
    tap("mainBase", 300);
    tap("Popup_Title_Login/btnOk");
  }
  virtual void nameThePlayer(const std::string& nickname) {
    tap("Popup_Notice_1Btn/btnOk");
    typeName(nickname);
    tap("Popup_Input_1Btn/btnOk");
    tap("Popup_Confirm_2Btn/btnOk");
    reach(SCENE_TYPE::Lobby, 60);
  }
  void typeName(const std::string& nickname) {
    tap("Popup_Input_1Btn/input");
    game.type(nickname);
    game.run(0.1);
  }
};
