#pragma once
#include "app/popups/popup.h"
#include "engine/drive.h"
#include "settings/screens/setting_popup.h"

// The open page of the settings as a player uses it, who scrolls to what is out of sight.
struct SettingsPage {
  Headless& game;

  static Ref<SettingPopup> popup() {  // none: it isn't open
    for (auto& each : Popup::Opened())
      if (auto page = each.as<SettingPopup>(); page && page->IsOpened()) return page;
    return {};
  }
  static bool isShown() { return popup() && !EngineExtension::IsHideTransform(popup()->popupBase); }

  void choose(const std::string& option, int32_t number) const {
    auto& rows = popup()->rows;
    auto row = std::ranges::find(rows, option, [](auto& each) { return each->option; });
    if (row == rows.end()) throw std::runtime_error("there is no setting " + option);
    press(EngineExtension::FindObject(row->as<Component>(), std::to_string(number)));
  }
  void press(std::string_view row, std::string_view button = "") const {
    press(EngineExtension::FindObject(EngineExtension::Search(popup(), row), button));
  }

 private:
  void press(const Ref<Object>& part) const {
    if (auto list = part->getInParents<ScrollView>()) {
      double height = 0;  // above the middle of the list
      for (auto at = part; at != list->viewport; at = at->parent()) height += at->localPosition().y;
      double hidden = list->content->rect().height - list->viewport->rect().height;
      list->setNormalized({0, std::clamp(list->normalized().y + height / hidden, 0.0, 1.0)});
      game.run(0.1);
    }
    game.tap(part);
    game.run(0.2);
  }
};
