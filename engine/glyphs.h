#pragma once
#include "engine/graphics.h"

// Font files, and the pictures of their letters.
struct FT_FaceRec_;
struct hb_font_t;
struct hb_blob_t;

namespace engine {

// One opened font file. Sizes are multiples of the font size.
struct Font::Face {
  static std::shared_ptr<Face> open(const std::filesystem::path&, int index = 0);  // null when it is no font
  ~Face();

  bool has(char32_t) const;
  double advance(char32_t, double size) const;  // in whole units, so that texts break alike on every screen
  double ascender = 0, descender = 0;           // of a line with capitals in its middle: from its foot up, and down
  int weight = 400;                             // 400 regular, 700 bold, 900 black
  double lean = 0;                              // how far a point moves to the right for each unit upwards

  FT_FaceRec_* drawing = nullptr;
  hb_font_t* shaping = nullptr;  // in units of the font: unitsPerSize of them are the font size
  double unitsPerSize = 1;

 private:
  Face() = default;
  void readStyle();
  hb_blob_t* file_ = nullptr;
};

bool isKana(char32_t);
// The first font that has the letter: the text's own, then the system's, as heavy as it. Chinese characters look
// different in each country; in a text with kana they are Japanese.
const Font::Face& faceFor(char32_t, const Font::Face& own, bool withKana);
// By how much a letter of another face is drawn thicker to look as heavy as the text's own; in font sizes.
double thickerFor(const Font::Face& own, const Font::Face&);

// All texts share pages of letters. The oldest page is used again, but never one that this frame draws from.
namespace Glyphs {

constexpr int pageSize = 1024;

struct Look {
  const Font::Face* face = nullptr;
  uint32_t glyph = 0;
  int size = 0;     // in 64ths of a pixel
  int outline = 0;  // width of the line around it, which is then drawn alone; in 64ths of a pixel
  int thicker = 0;  // than its face has it; in 64ths of a pixel
  bool operator==(const Look&) const = default;
};
struct Picture {
  int page = -1;  // -1: nothing to see
  Rect box;       // in pixels, from the point on the line's foot where the letter stands
  Rect uv;
};

Picture picture(const Look&);
void forget(const Font::Face&);  // that ends; another one may have its address later
// Of a page that this frame draws from. The edition is another one when the page was used for other letters.
const Shared<Texture>& page(int number);
int64_t edition(int number);

}  // namespace Glyphs
}  // namespace engine
