/*
 * Shows popups that ask for a text or offer three answers, filled with fixed English examples.
 * Each function makes the parameters once and returns an entry whose opener holds on to them.
 */
#include "app/popups/input_popup.h"
#include "app/popups/three_button_popup.h"
#include "tools/tours/gallery_popups.h"

// Screens fill these by themselves, so the texts are only examples.
namespace {

using Heard = PopupGallery::Heard;
using Entry = PopupGallery::Entry;

// The parameters always carry a Cancel text; the argument says what the layout is expected to
// show, so the layout with one button passes "".
Entry AskForText(const char* name, const char* layout, const char* cancel) {
  auto params = std::make_shared<InputPopup::Params>();
  params->title = "Nickname";
  params->message = "What should other players call you? Letters and digits, please.";
  params->btnOkText = "OK";
  params->btnCancelText = "Cancel";
  params->verify = "This name is taken.";
  params->defaultInputValues = {
      {.characterLimit = 12, .text = "Nick42", .placeHolder = "Your name"}
  };
  // Copies the shared pointer, not the parameters, so opening the entry again uses the same
  // object.
  auto open = [=](Heard heard) { ViewControl::OpenPopup(layout, params, heard); };
  return {
      name, open, {layout, params->title, {params->message}, "OK", cancel}
  };
}

// Cancel and OK serve as the outer answers, "Equip" and "Draw again". The middle one, "Save", is
// set in the parameters but has no place among the expected texts.
Entry AskWithThreeAnswers() {
  auto params = std::make_shared<ThreeButtonConfirmPopup::Params>();
  params->title = "New card";
  params->message = "Equip it, save it, or draw again?";
  params->btnCancelText = "Equip";
  params->CenterButtonText = "Save";
  params->btnOkText = "Draw again";
  constexpr const char* layout = "Custom/Popup_1Text_3Btn";
  auto open = [=](Heard heard) { ViewControl::OpenPopup(layout, params, heard); };
  return {
      "Three answers", open, {layout, params->title, {params->message}, "Draw again", "Equip"}
  };
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {AskForText("A text", "System/Popup_Input_1Btn", ""),
          AskForText("A text, or none", "System/Popup_Input_2Btn", "Cancel"), AskWithThreeAnswers()};
}};

}  // namespace
