#include "app/texts/locale.h"

// For labels in layouts that always say the same:  header  use=label  LocaleText code=110503002
class LocaleText : public Component {
 public:
  void whenEnabled() override {
    Super::whenEnabled();
    auto label = object()->get<Label>();
    if (label && code) label->text = LocaleControl::GetString(code);
  }

  int32_t code = 0;  // 0: the screen writes it
  FIELDS(LocaleText, Component, code)
};
COMPONENT(LocaleText)
