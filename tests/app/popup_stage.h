#pragma once
#include "app/popups/popup_root.h"
#include "engine/layout_files.h"
#include "foundation/task_manager.h"
#include "tests/support/test.h"

// A screen with everything that popups stand on, and nothing else.
struct PopupStage {
  Headless game;
  int hides = 0;  // how often the scene behind is hidden

  PopupStage() {
    Object::create("Tasks")->add<CoroutineTaskManager>();
    add("overlays");
    openScene();
    Popup::OnPopupShowEvents.add(listener_);
  }
  PopupStage(const PopupStage&) = delete;
  ~PopupStage() { Popup::OnPopupShowEvents.remove(listener_); }

  void openScene() {  // in place of the one before
    if (scene_) scene_->destroyNow();
    scene_ = add("popup_root");
  }
  Ref<Object> add(std::string_view fragment) { return makeTree("fragments", fragment, "", {}); }

  static Shared<Popup::Params> notice(std::string_view message = "Hello") {
    auto params = std::make_shared<Popup::Params>();
    params->title = "Notice";
    params->message = message;
    params->btnOkText = "OK";
    return params;
  }
  // Its result is written down: "ok", "x", "none"; "+" when the player has pressed a button.
  Ref<Popup> open(Shared<Popup::Params> params = notice(), const std::string& name = "System/Popup_Notice_1Btn") {
    auto popup = Popup::Load(name);
    popup->Open(params, [this](Ref<Popup>, const Popup::Result& result) {
      told += result.isOk ? "ok" : result.isX ? "x" : "none";
      told += result.isUserAction ? "+ " : " ";
    });
    game.step();
    return popup;
  }
  std::string told;
  std::string heard() { return std::exchange(told, ""); }

 private:
  Ref<Object> scene_;
  Delegate<void(bool)> listener_ = [this](bool hide) { hides = std::max(0, hides + (hide ? 1 : -1)); };
};
