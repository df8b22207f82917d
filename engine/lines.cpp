/*
 * Turns a text into styled letters and cuts their row into lines. readLetters decodes UTF-8
 * character by character, skips the tags that findTags has paired, and keeps a stack of styles so
 * that an end tag restores what was before. breakLines then works on the letters alone, summing
 * advances and asking mayBreak, clings and leads where a line may end. The lists of tags and outer
 * styles are static and reused, so readLetters must not run on two threads at once.
 */
#include "engine/lines.h"

#include "engine/kinds.h"

namespace engine {

// --- Characters.

namespace {

// The zero width space and the ideographic space count too. The newline doesn't, since breakLines
// handles it itself, and neither does the no-break space, so words joined by it stay together.
bool isSpace(char32_t c) { return c == ' ' || c == '\t' || c == 0x200B || c == 0x3000; }

// isEastAsian subtracts these, because some of them lie inside its wide ranges. Korean text
// therefore breaks at spaces and not between syllables.
bool isHangul(char32_t c) {
  return (c >= 0xAC00 && c <= 0xD7FF) || (c >= 0x1100 && c <= 0x11FF) || (c >= 0x3130 && c <= 0x318F) ||
         (c >= 0xA960 && c <= 0xA97F) || (c >= 0xFFA0 && c <= 0xFFDC);
}

// Chinese and Japanese, with their punctuation.
bool isEastAsian(char32_t c) {
  // Marks that Western text uses as well. That does no harm there, as mayBreak wants East Asian
  // characters on both sides.
  constexpr std::u32string_view shared = U"—―‘’“”‥…";
  return ((c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFE30 && c <= 0xFE4F) ||
          (c >= 0xFF00 && c <= 0xFFEF) || (c >= 0x20000 && c <= 0x3FFFF) || shared.find(c) != shared.npos) &&
         !isHangul(c);
}

bool mayNotBegin(char32_t c) {  // a line
  constexpr std::u32string_view closing =
      U"、。，．・：；？！‼⁇⁈⁉’”）〕］｝〉》」』】〙〗〟｠…‥ー〜～—―゛゜ヽヾゝゞ々〻％"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ";
  return closing.find(c) != closing.npos || clings(c);
}

bool mayNotEnd(char32_t c) {
  constexpr std::u32string_view opening = U"‘“（〔［｛〈《「『【〘〖〝｟｢￥＄";
  return opening.find(c) != opening.npos;
}

// In a run of spaces only the place behind the last one counts: "a  b" may break before b, and the
// spaces stay with the line that ends.
bool mayBreak(char32_t before, char32_t after) {
  if (isSpace(after)) return false;
  if (isSpace(before)) return true;
  return isEastAsian(before) && isEastAsian(after) && !mayNotBegin(after) && !mayNotEnd(before);
}

// Thai vowels that are written before their consonant.
bool leads(char32_t c) { return c >= 0x0E40 && c <= 0x0E44; }

}  // namespace

// The text must not be empty, since at least one byte is taken off. After a bad sequence exactly
// one byte goes, so decoding picks up again at the next one.
char32_t takeCharacter(std::string_view& text) {
  // Bytes past the end read as 0, which is no continuation byte, so a sequence cut short fails the
  // check below.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(0);
  // First bytes that can't begin a character, such as 0x80 or 0xC1, also land on 4 and are refused
  // by the test of whole.
  size_t length = first < 0x80 ? 1 : first >= 0xC2 && first < 0xE0 ? 2 : first >= 0xE0 && first < 0xF0 ? 3 : 4;
  // The mask leaves the payload of the first byte. E3 81 82 gives 3, then 0xC1, then 0x3042.
  char32_t c = length == 1 ? first : first & (0x7F >> length);
  bool whole = length < 4 || (first >= 0xF0 && first < 0xF5);
  for (size_t i = 1; i < length && whole; ++i) {
    whole = (byte(i) & 0xC0) == 0x80;
    c = c << 6 | (byte(i) & 0x3F);
  }
  // The smallest code that needs each length. E0 80 AF would decode to 0x2F, which is below 0x800
  // and so refused as overlong.
  constexpr std::array<char32_t, 5> least{0, 0, 0x80, 0x800, 0x10000};
  whole = whole && c >= least[length] && c <= 0x10FFFF && !(c >= 0xD800 && c < 0xE000);
  text.remove_prefix(whole ? length : 1);
  return whole ? c : 0xFFFD;
}

bool clings(char32_t c) {
  return (c >= 0x0300 && c <= 0x036F) || c == 0x0E31 || (c >= 0x0E33 && c <= 0x0E3A) || (c >= 0x0E47 && c <= 0x0E4E) ||
         (c >= 0x1160 && c <= 0x11FF) || c == 0x200D || (c >= 0x20D0 && c <= 0x20FF) || c == 0x3099 || c == 0x309A ||
         (c >= 0xFE00 && c <= 0xFE0F);
}

// --- Tags.

namespace {

struct Tag {
  // Kinds with a value must stand from Size on, as readTag compares with >=.
  enum Kind { Bold, Italic, Size, Color } kind;
  bool closing = false;
  double size = 0;
  engine::Color color = {};
  size_t at = 0, length = 0;  // in the text
  bool paired = false;        // an end without its beginning is text, and the other way round
};

std::optional<Color> readColor(std::string_view text) {
  constexpr std::pair<std::string_view, uint32_t> names[] = {
      {"aqua",      0x00FFFF},
      {"black",     0x000000},
      {"blue",      0x0000FF},
      {"brown",     0xA52A2A},
      {"cyan",      0x00FFFF},
      {"darkblue",  0x0000A0},
      {"fuchsia",   0xFF00FF},
      {"green",     0x008000},
      {"grey",      0x808080},
      {"lightblue", 0xADD8E6},
      {"lime",      0x00FF00},
      {"magenta",   0xFF00FF},
      {"maroon",    0x800000},
      {"navy",      0x000080},
      {"olive",     0x808000},
      {"orange",    0xFFA500},
      {"purple",    0x800080},
      {"red",       0xFF0000},
      {"silver",    0xC0C0C0},
      {"teal",      0x008080},
      {"white",     0xFFFFFF},
      {"yellow",    0xFFFF00},
  };
  for (auto& [name, rgb] : names)
    if (text == name) return Color32{uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255};
  // The size is tested first, so an empty value never gets as far as text[0].
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
  if (text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos) return {};
  return kinds::parseColor(text.substr(1));
}

std::optional<Tag> readTag(std::string_view text) {  // that begins here
  auto end = text.find('>');
  // Also bounds the tag: at most 39 bytes may stand between the brackets.
  if (end == text.npos || end > 40) return {};
  std::string_view inner = text.substr(1, end - 1);
  Tag tag{.kind = Tag::Bold, .length = end + 1};
  if (inner.starts_with('/')) tag.closing = true, inner.remove_prefix(1);

  constexpr std::pair<std::string_view, Tag::Kind> names[] = {
      {"b",     Tag::Bold  },
      {"i",     Tag::Italic},
      {"size",  Tag::Size  },
      {"color", Tag::Color }
  };
  auto equals = inner.find('=');
  auto name =
      std::find_if(std::begin(names), std::end(names), [&](auto& n) { return n.first == inner.substr(0, equals); });
  if (name == std::end(names)) return {};
  tag.kind = name->second;
  // A value must be there exactly when an opening size or color asks for it. <b=1>, <size> and
  // </size=20> all stay text.
  bool hasValue = equals != inner.npos, wantsValue = !tag.closing && tag.kind >= Tag::Size;
  if (hasValue != wantsValue) return {};
  if (!hasValue) return tag;

  std::string_view value = inner.substr(equals + 1);
  if (value.size() > 1 && (value[0] == '"' || value[0] == '\'') && value.back() == value[0])
    value = value.substr(1, value.size() - 2);
  if (tag.kind == Tag::Color) {
    auto color = readColor(value);
    if (!color) return {};
    tag.color = *color;
    return tag;
  }
  // Four digits at most, so the sum below ends at 9999. A size of 0 is refused at the end.
  if (value.empty() || value.size() > 4 || value.find_first_not_of("0123456789") != value.npos) return {};
  for (char digit : value) tag.size = tag.size * 10 + digit - '0';
  return tag.size > 0 ? std::optional(tag) : std::nullopt;
}

// An end closes the latest beginning of its kind; what was begun in between, and has no end, is text.
const std::vector<Tag>& findTags(std::string_view text) {
  // Handed out by reference, so the result holds only until the next call.
  static std::vector<Tag> tags;
  static std::vector<size_t> open;
  tags.clear(), open.clear();
  for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
    auto tag = readTag(text.substr(at));
    if (!tag) continue;
    tag->at = at;
    if (tag->closing) {
      auto same = std::find_if(open.rbegin(), open.rend(), [&](size_t i) { return tags[i].kind == tag->kind; });
      if (same == open.rend()) continue;
      tags[*same].paired = tag->paired = true;
      // Drops the matched beginning and those opened after it. In <b><i></b></i> the </b> removes
      // the open <i>, so </i> finds no partner and both italic tags stay text.
      open.erase(std::next(same).base(), open.end());
    } else {
      // An index and not a pointer, because tags may move as it grows.
      open.push_back(tags.size());
    }
    tags.push_back(*tag);
  }
  std::erase_if(tags, [](const Tag& t) { return !t.paired; });
  return tags;
}

}  // namespace

// --- Letters and lines.

const Font::Face& faceOf(const Label& label, bool bold) {
  return label.font && label.font->face ? *label.font->face : *Font::usual(bold).face;
}

void readLetters(std::string_view text, const Label& label, double fontSize, std::vector<Letter>& into) {
  into.clear();
  static const std::vector<Tag> none;
  auto& tags = label.richText && text.find('<') != text.npos ? findTags(text) : none;
  bool withKana = false;
  // One kana anywhere affects the choice of face for all letters, those before it included, so the
  // text is searched in advance.
  for (auto rest = text; !rest.empty() && !withKana;) withKana = isKana(takeCharacter(rest));

  struct Style {
    double size;
    bool bold, italic;
    std::optional<Color> color;
  };
  static std::vector<Style> outer;  // how it goes on when a tag ends
  outer.clear();
  Style style{fontSize, label.bold, false, {}};
  auto tag = tags.begin();
  for (auto rest = text; !rest.empty();) {
    if (tag != tags.end() && size_t(rest.data() - text.data()) == tag->at) {
      if (tag->closing) {
        // Never empty here: findTags leaves only pairs, properly nested, so each end has its
        // beginning's entry on top.
        style = outer.back();
        outer.pop_back();
      } else {
        outer.push_back(style);
        if (tag->kind == Tag::Bold) style.bold = true;
        if (tag->kind == Tag::Italic) style.italic = true;
        // Sizes in tags are relative to the label's own size. With label.fontSize 40 and fontSize
        // 20, <size=30> gives 15.
        if (tag->kind == Tag::Size) style.size = tag->size * (label.fontSize > 0 ? fontSize / label.fontSize : 1);
        if (tag->kind == Tag::Color) style.color = tag->color;
      }
      rest.remove_prefix(tag++->length);
      continue;
    }
    // A tab is measured as a space but keeps its code.
    char32_t code = takeCharacter(rest), drawn = code == '\t' ? ' ' : code;
    if (code == '\r') continue;
    const Font::Face& own = faceOf(label, style.bold);
    const Font::Face& face = faceFor(drawn, own, withKana);
    Letter letter{code, &face, style.size, face.advance(drawn, style.size)};
    letter.thicker = thickerFor(own, face) + (label.font && style.bold ? 1.0 / 24 : 0);
    // Makes up for a substitute face that leans differently from the label's own.
    letter.lean = own.lean - face.lean + (style.italic ? 0.2 : 0);
    letter.color = style.color;
    into.push_back(letter);
  }
}

void breakLines(std::span<const Letter> letters, double fontSize, std::optional<double> width,
                std::vector<Line>& into) {
  into.clear();
  size_t begin = 0;
  // Closes the line before at and begins the following one at next; letters between the two belong
  // to neither.
  auto end = [&](size_t at, size_t next) {
    Line line{begin, at, 0, 0};
    for (size_t i = begin; i < at; ++i)
      line.width += letters[i].advance, line.size = std::max(line.size, letters[i].size);
    // An empty line still needs a size, so it gets the label's.
    if (line.size == 0) line.size = fontSize;
    into.push_back(line);
    begin = next;
  };
  double sum = 0;
  size_t chance = 0;  // the latest place where the line may end
  for (size_t i = 0; i < letters.size(); ++i) {
    auto& letter = letters[i];
    if (letter.code == '\n') {
      end(i, i + 1);
      chance = begin, sum = 0;
      continue;
    }
    if (i > begin && mayBreak(letters[i - 1].code, letter.code)) chance = i;
    sum += letter.advance;
    // Spaces may hang over the edge. The first letter stays even when it is too wide, as the line
    // would otherwise never advance.
    if (!width || sum <= *width || isSpace(letter.code) || i == begin) continue;

    size_t next = chance;
    bool torn = next <= begin;
    if (torn) {
      // Steps back so that no accent is cut from its letter and no leading vowel from its
      // consonant. If nothing is left to cut, the line just grows on.
      next = i;
      while (next > begin && (clings(letters[next].code) || leads(letters[next - 1].code))) --next;
      if (next == begin) continue;
    }
    size_t last = next;
    while (last > begin && isSpace(letters[last - 1].code)) --last;
    end(last, next);
    into.back().torn = torn;
    chance = begin, sum = 0;
    // The loop's ++i leads back to begin, so letters moved down are measured again. With advances
    // of 10 and a width of 50, "ab cdef" overflows at e, ends the line after "ab" and resumes at
    // c.
    i = begin - 1;
  }
  // Runs for an empty text too, so there is at least one line, and a final newline is followed by
  // an empty one.
  end(letters.size(), letters.size());
}

}  // namespace engine
