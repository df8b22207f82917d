#pragma once
#include "engine/engine.h"

// A text that ends in ".." where it is too long for its rectangle. Its colour and size survive that; bold and italic
// don't.
class TextExt : public Label {
 public:
  static constexpr std::string_view STR_LIMIT_WIDTH_CHAR = "..";
  bool showLimit = false;

  const std::string& drawnText() const override;
  FIELDS(TextExt, Label, showLimit)

 private:
  mutable struct {
    std::string of, editText;
    double width = -1, fontSize = 0;
    Shared<Font> font;
    bool bold = false, richText = false;
  } cut_;
  std::string Cut(double width) const;
};
