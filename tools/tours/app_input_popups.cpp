#include "app/input_popup.h"
#include "app/three_button_popup.h"
#include "tools/tours/popup_gallery.h"

namespace {

using Heard = PopupGallery::Heard;

constexpr const char* question = "How shall the others call you? Letters and digits, please.";

// Screens fill these by themselves, so the texts are only examples.
std::function<void(Heard)> Typed(const char* layout) {
  return [layout](Heard heard) {
    auto params = std::make_shared<InputPopup::Params>();
    params->title = "Nickname";
    params->message = question;
    params->btnOkText = "OK";
    params->btnCancelText = "Cancel";
    params->verify = "This name is taken.";
    params->defaultInputValues = {
        {.characterLimit = 12, .text = "Nick42", .placeHolder = "Your name"}
    };
    ViewControl::OpenPopup(layout, params, heard);
  };
}

void AskWithThreeAnswers(Heard heard) {
  auto params = std::make_shared<ThreeButtonConfirmPopup::Params>();
  params->title = "New card";
  params->message = "Equip it, save it, or draw again?";
  params->btnCancelText = "Equip";
  params->CenterButtonText = "Save";
  params->btnOkText = "Draw again";
  ViewControl::OpenPopup("Custom/Popup_1Text_3Btn", params, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"A text",          Typed("System/Popup_Input_1Btn"), {"System/Popup_Input_1Btn", "Nickname", {question}, "OK"}                                            },
      {"A text, or none",
       Typed("System/Popup_Input_2Btn"),
       {"System/Popup_Input_2Btn", "Nickname", {question}, "OK", "Cancel"}                                                                                       },
      {"Three answers",
       AskWithThreeAnswers,                                 {"Custom/Popup_1Text_3Btn", "New card", {"Equip it, save it, or draw again?"}, "Draw again", "Equip"}},
  };
}};

}  // namespace
