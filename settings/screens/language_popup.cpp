#include "settings/screens/language_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "ui/ports.h"

COMPONENT(LanguagePopup)
static const Layouts::For<LanguagePopup> popup{"Prefabs/Popup/Custom/Popup_Language"};

void LanguagePopup::OnBuild() {
  Super::OnBuild();
  EngineExtension::FindObject(buttons, std::to_string(int(Language::jpJP)))->setActive(LocaleControl::IsOnJapanese());
  Choose(GetParam<Params>()->language);
}

void LanguagePopup::OnSelect(int32_t language) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  Choose(Language(language));
  SetMessageString(LocaleControl::GetStringWantlang(40803001, Language(language)));
}

void LanguagePopup::Choose(std::optional<Language> language) {
  chosen_ = language;
  auto name = language ? std::to_string(int(*language)) : "";
  for (auto& button : buttons->children())
    EngineExtension::FindObject(button, "selected")->setActive(button->name == name);
  btnOk.SetInteractable(language.has_value());
  SetBtnXVisible(language.has_value());
}
