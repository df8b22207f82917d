#pragma once
#include "foundation/types.h"

// The name of a sprite or of a frame. Each text exists once in the program, so that names are copied and compared in
// every frame without looking at their letters.
class Name {
 public:
  Name() = default;
  Name(std::string_view text);
  Name(const char* text) : Name(std::string_view(text)) {}
  Name(const std::string& text) : Name(std::string_view(text)) {}

  bool IsEmpty() const { return !text_; }
  const std::string& Text() const;
  bool operator==(const Name&) const = default;

  static Name FromText(std::string_view text) { return text; }  // as layouts write it
  GROUP_FIELDS(Name, text_)

 private:
  const std::string* text_ = nullptr;  // null: the empty name
};
