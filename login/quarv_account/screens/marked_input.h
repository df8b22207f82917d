#pragma once
#include "engine/engine.h"

// A field that says beside itself whether its text will do.
class MarkedInput : public Component {
 public:
  const std::string& Text() const { return input->text(); }
  void Mark(bool isGood);  // an empty field has no mark
  void Empty();

  Ref<InputField> input;
  Ref<Object> check, caution;
  FIELDS(MarkedInput, Component, input, check, caution)
};
