#include "login/quarv_account/screens/marked_input.h"

COMPONENT(MarkedInput)

void MarkedInput::Mark(bool isGood) {
  check->setActive(!Text().empty() && isGood);
  caution->setActive(!Text().empty() && !isGood);
}

void MarkedInput::Empty() {
  input->set("", false);
  Mark(false);
}
