#pragma once
#include "app/popups/popup.h"
#include "lobby/info/info_basic_view.h"

// Colours to choose one of. Toggles and colours stand in the same order, and each toggle is named by its place.
class ColorPalette : public View {
 public:
  void Select(Color32);                // tells nobody
  std::function<void(Color)> OnColor;  // the player has chosen
  void OnToggle(Ref<Object> toggle);

  std::vector<Ref<Toggle>> toggles;
  std::vector<Ref<Graphic>> colors;
  FIELDS(ColorPalette, View, toggles, colors, OnToggle)
};

// "Custom/Popup_Info_ChangeColor": the player's card, and colours for its upper and its lower part.
class ChangeInfoPopupColorPopup : public Popup {
 public:
  // ChangeMenuState tells the menu, 0 or 1; the colours come as "rrggbb".
  enum class EVENT : int32_t { ChangeMenuState, ChangeTopColor, ChangeBottomColor, Confirm };

  struct Params : PopupParams {
    Shared<InfoBasicView::Params> infoBasicParams;  // null: an empty card
    std::string topColorToggleText, bottomColorToggleText;
    std::string initTopColorCode, initBottomColorCode;
  };

  void OnBuild() override;
  void OnChangeMenuState(Ref<Object> toggle);
  void OnClickConfirm() { DoEvent(EVENT::Confirm); }

  Ref<InfoBasicView> infoBasic;
  Ref<Toggle> topColorToogleOn, bottomColorToogleOn;  // the menus, named "0" and "1"
  Ref<Label> topColorText, bottomColorText;
  Ref<ColorPalette> topColorPalette, bottomColorPalette;
  FIELDS(ChangeInfoPopupColorPopup, Popup, infoBasic, topColorToogleOn, bottomColorToogleOn, topColorText,
         bottomColorText, topColorPalette, bottomColorPalette, OnChangeMenuState, OnClickConfirm)

 private:
  void ShowMenu(int32_t index);
};
