/*
 * Shows the player's card with two palettes, of which one is visible at a time. A toggle's name is
 * read as a number, which gives the colour or the menu it stands for. A palette passes the colour
 * on through OnColor; the popup then repaints the card and raises an event with the colour's code.
 */
#include "lobby/profile/screens/change_info_popup_color_popup.h"

#include "foundation/log.h"
#include "foundation/string.h"
#include "lobby/info/rules/card_color.h"

COMPONENT(ColorPalette)
COMPONENT(ChangeInfoPopupColorPopup)
static const Layouts::For<ChangeInfoPopupColorPopup> popup{"Prefabs/Popup/Custom/Popup_Info_ChangeColor"};

namespace {

// The place for which a toggle stands that was switched on; none when it was switched off.
std::optional<int32_t> ChosenBy(const Ref<Object>& toggle) {
  if (!toggle->get<Toggle>()->isOn()) return {};
  auto index = StringExtension::TryParse<int32_t>(toggle->name);
  if (!index) DebugX::LogError("\"{0}\" is no place of a toggle", toggle->name);
  return index;
}

}  // namespace

void ColorPalette::Select(Color32 color) {
  // Stops at the shorter list, so a toggle without a colour is left as it is.
  for (size_t i = 0; i < std::min(toggles.size(), colors.size()); ++i)
    toggles[i]->set(Color32(colors[i]->color) == color, false);
}

void ColorPalette::OnToggle(Ref<Object> toggle) {
  auto touched = toggle->get<Toggle>();
  // Covers a tap on the chosen toggle, which would leave the group without any; it is switched on
  // again and nothing is reported.
  if (!touched->isOn() && !touched->group()->selected()) return touched->set(true, false);  // it stays the chosen one
  auto index = ChosenBy(toggle);
  // A name like "-1" becomes a huge size_t and is turned away by this comparison.
  if (index && size_t(*index) < colors.size() && OnColor) OnColor(colors[size_t(*index)]->color);
}

void ChangeInfoPopupColorPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  infoBasic->Refresh(params->infoBasicParams);
  infoBasic->SetEditVisible(false);
  topColorText->text = params->topColorToggleText;
  bottomColorText->text = params->bottomColorToggleText;
  // The toggles are set without telling anyone, so ShowMenu has to be called here directly.
  topColorToogleOn->set(true, false);
  bottomColorToogleOn->set(false, false);
  ShowMenu(0);
  topColorPalette->Select(ToCardColor(params->initTopColorCode));
  bottomColorPalette->Select(ToCardColor(params->initBottomColorCode));
  topColorPalette->OnColor = [this](Color color) {
    infoBasic->RefreshTopColor(color);
    DoEvent(EVENT::ChangeTopColor, ToColorCode(Color32(color)));
  };
  bottomColorPalette->OnColor = [this](Color color) {
    infoBasic->RefreshBottomColor(color);
    DoEvent(EVENT::ChangeBottomColor, ToColorCode(Color32(color)));
  };
}

void ChangeInfoPopupColorPopup::OnChangeMenuState(Ref<Object> toggle) {
  auto index = ChosenBy(toggle);
  // A change of menu also switches the other toggle off; that call ends here, and only the one
  // switched on raises the event.
  if (!index) return;
  ShowMenu(*index);
  DoEvent(EVENT::ChangeMenuState, int64_t(*index));
}

// An index other than 0 or 1 hides both palettes.
void ChangeInfoPopupColorPopup::ShowMenu(int32_t index) {
  topColorPalette->object()->setActive(index == 0);
  bottomColorPalette->object()->setActive(index == 1);
}
