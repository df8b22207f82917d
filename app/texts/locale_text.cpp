#include "app/texts/locale.h"

// For labels in layouts that always say the same:  header  use=label  LocaleText code=110503002
class LocaleText : public Component {
 public:
  void whenEnabled() override {
    Super::whenEnabled();
    if (auto label = object()->get<Label>()) label->text = LocaleControl::GetString(code);
  }

  int32_t code = 0;
  FIELDS(LocaleText, Component, code)
};
COMPONENT(LocaleText)
