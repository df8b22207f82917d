#pragma once
#include "settings/setting_assist.h"
#include "tests/login/popup_game.h"
#include "tools/tours/settings_page.h"

// A signed-in player before the page of the settings.
struct SettingsGame : PopupGame {
  SettingsPage page{*this};
  std::vector<bool> closed;  // what was told to who opened the page

  SettingsGame() {
    Setting::SetInventorySort(true);  // as on a fresh device
    open();
  }
  void open() {
    SettingAssist::Open([this](bool isOk) { closed.push_back(isOk); });
    PopupGame::await("Popup_Setting");
  }
  void awaitPage() {
    EXPECT_TRUE(runUntil([] { return SettingsPage::isShown() && !LoadingIndicator::IsActive(); }, 20));
    run(0.3);
  }
};
