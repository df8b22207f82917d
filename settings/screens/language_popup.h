#pragma once
#include "app/popups/popup.h"
#include "net/enums.h"

// Each language by its own name. The message speaks the one that is lit.
class LanguagePopup : public Popup {
 public:
  struct Params : Popup::Params {
    std::optional<Language> language;  // lit at first. None: the player has to choose one
  };

  std::optional<Language> Chosen() const { return chosen_; }

  void OnBuild() override;
  void OnSelect(int32_t language);

  Ref<Object> buttons;  // its children are named after their Language
  FIELDS(LanguagePopup, Popup, buttons, OnSelect)

 private:
  std::optional<Language> chosen_;

  void Choose(std::optional<Language>);
};
