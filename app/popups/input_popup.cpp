#include "app/popups/input_popup.h"

COMPONENT(InputPopup)

Ref<InputField> InputPopup::GetInputField(int index) const {
  return index >= 0 && index < InputCount() ? input[size_t(index)] : nullptr;
}
std::string InputPopup::GetInputString(int index) const {
  auto field = GetInputField(index);
  return field ? field->text() : "";
}
void InputPopup::SetInputString(int index, const std::string& text) {
  if (auto field = GetInputField(index)) field->set(text);
}
void InputPopup::ClearInputFields() {
  for (auto& field : input)
    if (field) field->object()->setActive(false);
}

std::string InputPopup::VerifyString() const { return verify ? verify->text : ""; }
void InputPopup::SetVerifyString(const std::string& text) {
  if (verify) verify->text = text;
  SetVerifyVisible(!text.empty());
}
bool InputPopup::VerifyVisible() const { return verifyBase && verifyBase->activeSelf(); }
void InputPopup::SetVerifyVisible(bool isVisible) {
  if (verifyBase) verifyBase->setActive(isVisible);
}

void InputPopup::OnCheckEmpty(const std::string&) {
  btnOk.SetInteractable(std::ranges::none_of(input, [](auto& field) { return field && field->text().empty(); }));
}

void InputPopup::OnBuild() {
  Super::OnBuild();
  ListenNoMore();
  ClearInputFields();
  auto params = GetParam<Params>();
  if (!params) return;
  SetVerifyString(params->verify);
  for (auto& field : input) {
    if (!field) continue;
    field->set("", false);
    field->object()->setActive(true);
    if (params->isAutoDisableIfEmpty) Listen(field, &InputField::changed, {this, &InputPopup::OnCheckEmpty});
  }
  Listen(params->updateCallback, &InputField::changed);
  Listen(params->endEditCallback, &InputField::ended);
  for (int i = 0; i < int(params->defaultInputValues.size()); ++i) {
    auto& value = params->defaultInputValues[size_t(i)];
    auto field = GetInputField(i);
    if (!field) continue;
    field->limit = value.characterLimit;
    field->set(value.text);
    auto placeholder = field->placeholder.as<Label>();
    if (placeholder && value.placeHolder) placeholder->text = *value.placeHolder;
  }
  if (params->isAutoDisableIfEmpty) OnCheckEmpty("");
}

bool InputPopup::OnClickOverride(Ref<Object>) {
  auto params = GetParam<Params>();
  return !GetResult().isOk || !params || !params->tryConfirmCallback || params->tryConfirmCallback(this);
}

void InputPopup::OnClose() {
  Super::OnClose();
  ListenNoMore();
  for (auto& field : input)
    if (field) field->set("", false);
}

void InputPopup::Listen(const std::vector<Params::TextCallback>& callbacks,
                        Event<const std::string&> InputField::* event) {
  for (int i = 0; i < int(callbacks.size()); ++i)
    if (auto& callback = callbacks[size_t(i)])
      Listen(GetInputField(i), event, [this, callback](const std::string& text) { callback(this, text); });
}

void InputPopup::Listen(Ref<InputField> field, Event<const std::string&> InputField::* event, TextListener listener) {
  if (!field) return;
  (field.get()->*event).add(listener);
  listening_.push_back({field, event, listener});
}

void InputPopup::ListenNoMore() {
  for (auto& [field, event, listener] : std::exchange(listening_, {}))
    if (field) (field.get()->*event).remove(listener);
}
