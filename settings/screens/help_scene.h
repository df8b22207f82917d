#pragma once
#include "app/scenes/scene.h"
#include "settings/screens/help_view.h"

// All pictures of HelpControl, by tabs. No other screen leads here yet, and SceneControl doesn't know its class.
class HelpScene : public Scene {
 public:
  enum class STATE : int32_t { Wait, WaitDone, Menu };

  static void ResetOpenPage(int32_t tab, int32_t page);  // where the next one begins

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override;

 private:
  struct Item {
    std::vector<Shared<Texture>> textures;
    bool isWait = true;  // they load
  };

  Ref<HelpView> sceneView_;
  std::vector<Shared<Item>> helpItemList_;  // by tab
  int32_t selectedIndex_ = 0;

  Task Enter();
  void OnSelect(int32_t tab);
  void ShowMenu(int32_t tab, int32_t page);
};
