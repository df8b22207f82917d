#pragma once
#include "engine/glyphs.h"

// A text as its letters, and where its lines end. Neither needs more than the widths of letters.
namespace engine {

struct Letter {
  char32_t code;
  const Font::Face* face;
  double size, advance;
  double thicker = 0, lean = 0;     // than its face has them
  std::optional<Color> color = {};  // of a tag
};

struct Line {
  size_t begin, end;  // letters; the spaces at which it was broken stand in no line
  double width;
  double size;        // of its largest letter
  bool torn = false;  // it ends inside a word that is longer than a line
};

const Font::Face& faceOf(const Label&, bool bold);  // only a label without a font has a bold one, else it is thickened

// Understands <b> <i> <size=20> <color=#FF8000>, each with its end; anything else between such brackets is text.
// Both functions reuse the storage that they fill.
void readLetters(std::string_view text, const Label& style, double fontSize, std::vector<Letter>& into);
void breakLines(std::span<const Letter>, double fontSize, std::optional<double> width, std::vector<Line>& into);

// The next character, and its bytes taken off. What is no UTF-8 becomes the mark for it.
char32_t takeCharacter(std::string_view& text);

// The letter cannot stand without the one before it: accents, Thai vowels and tones.
bool clings(char32_t);

// Where the letters of a label stand, in its units, and whether a word breaks because it is longer than a line.
struct Written {
  Rect place;
  bool isTorn = false;
};
Written placeOfText(const Label&);

// Where a caret stands before this letter of a label; behind the last one, at the text's end. In the label's units,
// without width.
Rect caretPlace(const Label&, int letter);
int letterAt(const Label&, Vec2);  // before which a caret comes nearest to this place

}  // namespace engine
