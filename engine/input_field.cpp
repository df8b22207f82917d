#include "engine/controls.h"
#include "engine/kinds.h"

namespace engine {

const std::string& InputField::text() const { return text_; }
void InputField::set(std::string text, bool tell) {
  if (text == text_) return;
  text_ = std::move(text);
  if (tell) changed(text_);
}
bool InputField::editing() const { return editing_; }
void InputField::edit() {}
Ref<Object> InputField::caret() const { return caret_; }
void InputField::whenEnabled() { Super::whenEnabled(); }
void InputField::whenDisabled() { Super::whenDisabled(); }
void InputField::eachFrame() { Super::eachFrame(); }
bool InputField::pointer(const PointerEvent& event) { return Super::pointer(event); }
COMPONENT(InputField)

}  // namespace engine
