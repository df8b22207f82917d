#pragma once
#include "tools/tours/signed_in_walk.h"

// Waits until the player can leave the result screen, with a picture of each popup on the way. Those of the same kind
// have one name. `answers`: whether it has dealt with a popup itself.
inline void FinishResult(SignedInWalk& walk, const std::function<bool(const Ref<Popup>&)>& answers = {}) {
  auto canLeave = [] {
    auto scene = SceneControl::SceneObject();
    auto button = scene ? scene->find("Canvas/safe/btnLobby") : nullptr;
    return button && button->get<Button>()->interactable();
  };
  auto closePopup = [&] {
    auto& game = walk.game;
    auto popup = Popup::Focused();
    if (!popup || !popup->btnOk) return;
    game.run(1.5);
    if (answers && answers(popup)) return;
    game.stop("popup " + popup->object()->name);
    game.tap(popup->btnOk.gameObject);
    game.run(0.2);
  };
  walk.await("the buttons of the result", [&] { return closePopup(), canLeave(); }, 60);
  walk.game.run(0.5);
}
