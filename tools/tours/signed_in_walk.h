#pragma once
#include "app/popups/popup.h"
#include "app/scenes/scene_control.h"
#include "engine/drive.h"
#include "server/standin.h"
#include "wallet/user_control.h"

// What tours of the features begin with: from the first scene to a signed-in guest, by taps.
struct SignedInWalk {
  Headless& game;
  standin::Server server{{.content = Paths::build() / "demo"}};

  explicit SignedInWalk(Headless& game) : game(game) { mapAddress(standin::homeAddress, server.address()); }

  void await(const std::string& what, const std::function<bool()>& condition, double seconds = 30) {
    if (!game.runUntil(condition, seconds)) throw std::runtime_error("the game doesn't get as far as: " + what);
  }
  void tap(const std::string& path) {
    await(path, [&] { return !game.dump(path).empty(); });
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
  void signIn() {  // and stays at the title
    Scenes::loadNow("Game");
    reach(SCENE_TYPE::Entry);
    tap("next");
    reach(SCENE_TYPE::Title);
    tap("signIn");
    await("the sign-in", [this] { return answerQuestions(), UserControl::IsOpened(); }, 300);
    game.run(0.5);
  }

 private:
  void answerQuestions() {  // about the download
    auto popup = Popup::Focused();
    if (popup && popup->btnOk && popup->btnOk.Interactable()) popup->OnOk();
  }
};
