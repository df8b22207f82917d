#pragma once
#include "engine/glyphs.h"

// A text as its letters, and where its lines end. Neither needs more than the widths of letters.
namespace engine {

struct Letter {
  char32_t code;
  const Font::Face* face;
  double size, advance;
  bool bold = false, italic = false;
  std::optional<Color> color = {};  // of a tag
};

struct Line {
  size_t begin, end;  // letters; the spaces at which it was broken stand in no line
  double width;
  double size;  // of its largest letter
};

// Understands <b> <i> <size=20> <color=#FF8000>, each with its end; anything else between such brackets is text.
// Both functions reuse the storage that they fill.
void readLetters(std::string_view text, const Label& style, double fontSize, std::vector<Letter>& into);
void breakLines(std::span<const Letter>, double fontSize, std::optional<double> width, std::vector<Line>& into);

// The letter cannot stand without the one before it: accents, Thai vowels and tones.
bool clings(char32_t);

}  // namespace engine
