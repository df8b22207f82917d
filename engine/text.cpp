#include <hb.h>

#include "engine/draw_list.h"
#include "engine/kinds.h"
#include "engine/lines.h"

// Labels: their lines become pictures of letters, which are kept until something of the text changes.
namespace engine {

COMPONENT(Label)

namespace {

// --- Where the lines of a label stand.

struct Block {
  std::vector<Letter> letters;
  std::vector<Line> lines;
  double ascender, descender;  // of the text's own font, whatever fonts its letters come from
  double spacing, fontSize;

  double heightOf(const Line& l) const { return (ascender + descender) * l.size; }
  double height() const {
    double sum = heightOf(lines.back());
    for (size_t i = 0; i + 1 < lines.size(); ++i) sum += heightOf(lines[i]) * spacing;
    return sum;
  }
  double width() const {
    return std::max_element(lines.begin(), lines.end(), [](auto& a, auto& b) { return a.width < b.width; })->width;
  }
};

// The storage is used again for the next text. Without a width only line ends break it.
const Block& lay(const Label& label, std::string_view text, std::optional<double> width, double fontSize) {
  static Block block;
  auto& own = faceOf(label, label.bold);
  block.ascender = own.ascender, block.descender = own.descender;
  block.spacing = label.lineSpacing, block.fontSize = fontSize;
  readLetters(text, label, fontSize, block.letters);
  breakLines(block.letters, fontSize, width, block.lines);
  return block;
}

std::optional<double> lineWidth(const Label& label, const Rect& box) {
  return label.wrap && box.width > 0 ? std::optional(box.width) : std::nullopt;
}

const Block& layInside(const Label& label, std::string_view text, const Rect& box) {
  auto width = lineWidth(label, box);
  auto fits = [&](double size) {
    auto& block = lay(label, text, width, size);
    bool torn = std::ranges::any_of(block.lines, &Line::torn);
    return !torn && block.width() <= box.width && block.height() <= box.height;
  };
  if (!label.bestFit || fits(label.fontSize)) return lay(label, text, width, label.fontSize);
  int low = int(std::min(label.smallest, label.fontSize)), high = int(std::ceil(label.fontSize));
  while (high - low > 1) {
    int middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  return lay(label, text, width, low);
}

double left(Label::Align align, const Rect& box, const Line& line) {
  return box.x + (box.width - line.width) * (align % 3) / 2;
}
double top(Label::Align align, const Rect& box, double height) {
  return box.yMax() - (box.height - height) * (align / 3) / 2;
}

}  // namespace

// --- Places of letters.

// Calls `each` with every place that a caret can have.
template <class F>
static void forCarets(const Label& label, F each) {
  Rect box = label.object()->rect();
  auto& block = layInside(label, label.drawnText(), box);
  double y = top(label.align, box, block.height());
  for (auto& line : block.lines) {
    double x = left(label.align, box, line), height = block.heightOf(line);
    for (size_t i = line.begin; i <= line.end; ++i) {
      each(int(i), Rect{x, y - height, 0, height});
      if (i < line.end) x += block.letters[i].advance;
    }
    y -= height * block.spacing;
  }
}

Written placeOfText(const Label& label) {
  Rect box = label.object()->rect();
  auto& block = layInside(label, label.drawnText(), box);
  auto widest = std::ranges::max_element(block.lines, {}, &Line::width);
  double height = block.height();
  return {
      {left(label.align, box, *widest), top(label.align, box, height) - height, widest->width, height},
      std::ranges::any_of(block.lines, &Line::torn)
  };
}

Rect caretPlace(const Label& label, int letter) {
  Rect found;
  forCarets(label, [&](int i, const Rect& place) {
    if (i <= letter) found = place;
  });
  return found;
}

int letterAt(const Label& label, Vec2 point) {
  int found = 0;
  double nearest = std::numeric_limits<double>::infinity();
  forCarets(label, [&](int i, const Rect& place) {
    double above = std::max({place.y - point.y, point.y - place.yMax(), 0.0});
    double distance = std::hypot(point.x - place.x, above * 1000);  // the right line first
    if (distance < nearest) nearest = distance, found = i;
  });
  return found;
}

// --- What the pictures of a label were made from, and the pictures.

namespace {

struct Look {
  Shared<Font> font;
  double fontSize = 0, spacing = 0, width = 0;
  double height = 0, smallest = 0;  // only when the text is made to fit into it
  double scale = 0;                 // pixels a unit
  Label::Align align = Label::MiddleCenter;
  bool bold = false, wrap = false, richText = false, outlined = false;
  bool operator==(const Look&) const = default;

  Look() = default;
  Look(const Label& l, const Rect& box)
      : font(l.font),
        fontSize(l.fontSize),
        spacing(l.lineSpacing),
        width(box.width),
        bold(l.bold),
        wrap(l.wrap),
        richText(l.richText) {}
};

struct Sign {  // a letter, or the line around it
  int page;
  Rect box, uv;              // box: in units, from the upper left corner of the text
  double leanLow, leanHigh;  // how far a slanted letter's lower and upper side are moved to the right
  std::optional<Color> color;
};

}  // namespace

struct Label::Shaped {
  std::string text;
  Look look;
  std::vector<Sign> outlines, letters;
  std::vector<std::pair<int, int64_t>> pages;  // with the editions that the letters stand in
  double height = 0;
  Rect reach;            // of all signs
  double lastScale = 0;  // of the frame before

  struct Preferred {
    std::string text;
    Look look;
    double width = 0, height = 0;
  } preferred;

  bool isCurrent() const {
    return std::all_of(pages.begin(), pages.end(), [](auto& p) { return Glyphs::edition(p.first) == p.second; });
  }
  double restingScale(const DrawList&);
  void shape(const Label&, const Rect& box);
  void add(const Letter&, uint32_t glyph, Vec2 foot);
};

namespace {

// Calls `each` with the glyphs of letters that share font and size, and with their places from the first letter's foot.
// Each letter is as wide as its advance, so that a text has the width by which it was broken and cut.
template <class F>
void shapeRun(std::span<const Letter> letters, size_t begin, size_t end, F each) {
  static hb_buffer_t* buffer = hb_buffer_create();
  static constexpr auto off = [](hb_tag_t tag) { return hb_feature_t{tag, 0, 0, unsigned(-1)}; };
  static const hb_feature_t features[] = {off(HB_TAG('k', 'e', 'r', 'n')), off(HB_TAG('l', 'i', 'g', 'a')),
                                          off(HB_TAG('c', 'l', 'i', 'g')), off(HB_TAG('c', 'a', 'l', 't'))};
  hb_buffer_clear_contents(buffer);
  for (size_t i = begin; i < end; ++i)
    hb_buffer_add(buffer, letters[i].code == '\t' ? ' ' : letters[i].code, unsigned(i));
  hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
  hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  auto& first = letters[begin];
  hb_shape(first.face->shaping, buffer, features, std::size(features));

  unsigned count = 0;
  auto infos = hb_buffer_get_glyph_infos(buffer, &count);
  auto places = hb_buffer_get_glyph_positions(buffer, nullptr);
  double unit = first.size / first.face->unitsPerSize, pen = 0, inside = 0;
  size_t letter = begin;
  for (unsigned i = 0; i < count; ++i) {
    if (infos[i].cluster != letter) inside = 0;
    for (; letter < infos[i].cluster; ++letter) pen += letters[letter].advance;
    each(letters[letter], infos[i].codepoint,
         Vec2{pen + (inside + places[i].x_offset) * unit, places[i].y_offset * unit});
    inside += places[i].x_advance;
  }
}

}  // namespace

// Letters are rendered anew for an object that has grown. While it grows they are stretched.
double Label::Shaped::restingScale(const DrawList& list) {
  double scale = std::max(list.objectScale(), list.scale());
  bool isAtRest = std::exchange(lastScale, scale) == scale;
  return isAtRest ? scale : look.scale > 0 ? look.scale : list.scale();
}

void Label::Shaped::add(const Letter& letter, uint32_t glyph, Vec2 foot) {
  constexpr double largest = 400;  // pixels; a larger letter is stretched
  double wanted = letter.size * look.scale, drawn = std::min(wanted, largest);
  double pixel = wanted / drawn / look.scale;  // in units
  Glyphs::Look sign{letter.face, glyph, int(std::lround(drawn * 64)), 0, int(std::lround(drawn * 64 * letter.thicker))};
  auto draw = [&](std::vector<Sign>& into) {
    auto picture = Glyphs::picture(sign);
    if (picture.page < 0) return;
    std::pair page(picture.page, Glyphs::edition(picture.page));
    if (std::find(pages.begin(), pages.end(), page) == pages.end()) pages.push_back(page);
    // Only on whole pixels letters are sharp. Halves all go up, or two letters would part where the text begins.
    auto onPixel = [this](double units) { return std::floor(units * look.scale + 0.5) / look.scale; };
    Vec2 at{onPixel(foot.x), onPixel(foot.y)};
    Rect box{at.x + picture.box.x * pixel, at.y + picture.box.y * pixel, picture.box.width * pixel,
             picture.box.height * pixel};
    into.push_back(
        {picture.page, box, picture.uv, letter.lean * (box.y - at.y), letter.lean * (box.yMax() - at.y), letter.color});
    double lowest = std::min(reach.y, box.y), leftmost = std::min(reach.x, box.x - box.height);
    reach = {leftmost, lowest, std::max(reach.xMax(), box.xMax() + box.height) - leftmost,
             std::max(reach.yMax(), box.yMax()) - lowest};
  };
  draw(letters);
  if (!look.outlined) return;
  sign.outline = std::max(64, sign.size / 16);
  draw(outlines);
}

void Label::Shaped::shape(const Label& label, const Rect& box) {
  outlines.clear(), letters.clear(), pages.clear();
  reach = {};
  auto& block = layInside(label, text, box);
  height = block.height();
  double y = 0;
  for (auto& line : block.lines) {
    double x = left(label.align, {0, 0, box.width, 0}, line), foot = y - block.ascender * line.size;
    for (size_t begin = line.begin, end; begin < line.end; begin = end) {
      auto& first = block.letters[begin];
      for (end = begin; end < line.end; ++end) {
        auto& next = block.letters[end];
        if (next.face != first.face || next.size != first.size) break;
      }
      shapeRun(block.letters, begin, end,
               [&](const Letter& letter, uint32_t glyph, Vec2 at) { add(letter, glyph, Vec2{x, foot} + at); });
      for (size_t i = begin; i < end; ++i) x += block.letters[i].advance;
    }
    y -= block.heightOf(line) * block.spacing;
  }
}

Label::Label() = default;
Label::~Label() = default;

// --- Sizes.

const Label::Shaped& Label::measured() const {
  Rect box = object()->rect();
  Look look(*this, box);
  if (!shaped) shaped = std::make_unique<Shaped>();
  auto& p = shaped->preferred;
  if (p.text == text && p.look == look) return *shaped;
  p.text = text;
  p.look = look;
  p.width = lay(*this, text, {}, fontSize).width();
  p.height = lay(*this, text, lineWidth(*this, box), fontSize).height();
  return *shaped;
}
double Label::preferredWidth() const { return measured().preferred.width; }
double Label::preferredHeight() const { return measured().preferred.height; }

// --- Drawing.

void Label::paint(DrawList& list) const {
  const std::string& drawn = drawnText();
  if (drawn.empty() || fontSize <= 0) return;
  Rect box = object()->rect();
  Look look(*this, box);
  look.align = align;
  look.outlined = outline.a > 0;
  if (bestFit) look.height = box.height, look.smallest = smallest;

  if (!shaped) shaped = std::make_unique<Shaped>();
  auto& s = *shaped;
  look.scale = s.restingScale(list);
  if (s.text != drawn || s.look != look || !s.isCurrent()) {
    // Letters and lines have their limits, so a text that stands far away needn't be shaped to know that it isn't seen.
    double most = double(drawn.size()) * fontSize * 1.5 * std::max(lineSpacing, 1.0);
    bool hasSizes = richText && drawn.find("<size=") != drawn.npos;
    if (!hasSizes && !list.sees({box.x - most, box.y - most, box.width + 2 * most, box.height + 2 * most})) return;
    s.text = drawn;
    s.look = look;
    s.shape(*this, box);
  }

  Vec2 corner = list.onPixel({box.x, top(align, box, s.height)}, look.scale);
  if (!list.sees({corner.x + s.reach.x, corner.y + s.reach.y, s.reach.width, s.reach.height})) return;
  auto draw = [&](const Sign& sign, Color ink) {
    Rect r{corner.x + sign.box.x, corner.y + sign.box.y, sign.box.width, sign.box.height}, uv = sign.uv;
    std::array<Vec2, 4> box{}, shown{};
    for (size_t corner = 0; corner < 4; ++corner) {  // lower left, upper left, upper right, lower right
      bool right = corner >= 2, high = corner == 1 || corner == 2;
      box[corner] = {(right ? r.xMax() : r.x) + (high ? sign.leanHigh : sign.leanLow), high ? r.yMax() : r.y};
      shown[corner] = {right ? uv.xMax() : uv.x, high ? uv.yMax() : uv.y};
    }
    list.quad(Glyphs::page(sign.page), material, box, shown, ink, Ink::Text);
  };
  Color around = outline;
  around.a *= color.a;
  for (auto& sign : s.outlines) draw(sign, around);
  for (auto& sign : s.letters) {
    Color ink = sign.color.value_or(color);
    if (sign.color) ink.a *= color.a;
    draw(sign, ink);
  }
}

}  // namespace engine
