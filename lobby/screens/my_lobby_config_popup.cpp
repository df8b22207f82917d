/*
 * Turns the stored lobby choices into toggles and, at OK, the toggles back into stored choices.
 * OnBuild and OnClickOverride share the same Params, and a row of the view belongs to the choice
 * with the same index. Nothing is stored while the player is still switching.
 */
#include "lobby/screens/my_lobby_config_popup.h"

#include "ui/ports.h"

COMPONENT(MyLobbyConfigPopup)

namespace {

const Layouts::For<MyLobbyConfigPopup> popup{"Prefabs/Popup/Custom/Popup_MyLobby_Config"};

enum : size_t { LiveTheme, Emblem, LobbyType };
constexpr double rowHeight = 108;  // with the gap below

}  // namespace

void MyLobbyConfigPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  double height = ContentsDefaultSize().y;
  // Both rows go when there are no live themes, so the contents shrink by 2 * 108 = 216.
  for (auto which : {LiveTheme, Emblem}) {
    choices.at(which).item->setActive(params->liveThemeOpen);
    if (!params->liveThemeOpen) height -= rowHeight;
  }
  SetContentsHeight(height);
  liveThemeObj->setActive(params->liveThemeState);
  noLiveThemeObj->setActive(!params->liveThemeState);
  noLiveThemeText->text = params->liveThemeNoTitle;

  for (size_t i = 0; i < choices.size(); ++i) {
    auto& view = choices[i];
    auto& [texts, setting] = params->choices.at(i);
    view.header->text = texts.header;
    view.description->text = texts.description;
    view.on->text = texts.on;
    view.off->text = texts.off;
    for (size_t index = 0; index < view.toggles.size(); ++index) {
      auto& toggle = view.toggles[index];
      // Handlers go first and the sound is added last, so a rebuild doesn't add it twice and
      // setting the stored value is silent.
      toggle->changed.clear();
      toggle->set(int32_t(index) == setting(), false);
      toggle->changed.add([](bool isOn) {
        if (isOn) UIPorts::PlaySound(UIPorts::selectSound);
      });
    }
  }
}

bool MyLobbyConfigPopup::OnClickOverride(Ref<Object>) {
  if (!GetResult().isOk) return true;
  auto params = GetParam<Params>();
  // A row without a toggle that is on keeps its stored value.
  for (size_t i = 0; i < choices.size(); ++i) {
    auto chosen = std::ranges::find_if(choices[i].toggles, &Toggle::isOn);
    if (chosen != choices[i].toggles.end())
      params->choices.at(i).setting.Set(int32_t(chosen - choices[i].toggles.begin()));
  }
  return true;
}
