/*
 * Converts, tests and lays out short texts held as UTF-8. ExtractInt, ToLong's trimming and the
 * space tests go by UTF-16 units, while the tests against ASCII tables count bytes. ToLong answers
 * unfit text with 0 and ToYYYY_MM_DD with Empty, but ExtractInt and a strict ToZeroFilledString
 * throw. The JSON helpers indent through AppendIndent, and those that open and close must be
 * called in pairs on the same `level`.
 */
#include "foundation/string.h"

#include <charconv>

#include "engine/web.h"
#include "foundation/pattern.h"

namespace StringExtension {

// --- Numbers

std::string ToSeparated(const Text::Value& number, char separator, int32_t mostDecimals) {
  // With 2 decimals this is "{0:#,##0.##}". The clamp keeps a negative count from turning into a
  // huge size_t.
  auto pattern = "{0:#,##0." + std::string(size_t(std::clamp(mostDecimals, 0, 20)), '#') + "}";
  std::string text = Text::Fill(pattern, {&number, 1});
  if (separator != ',') std::ranges::replace(text, ',', separator);
  return text;
}

// The integers up to uint32_t fit into int64_t and share its version; uint64_t needs its own, as
// its upper half doesn't fit.
std::string ToCommaSeparatedStringS(int16_t n, int32_t digit) { return ToCommaSeparatedStringL(n, digit); }
std::string ToCommaSeparatedStringUS(uint16_t n, int32_t digit) { return ToCommaSeparatedStringL(n, digit); }
std::string ToCommaSeparatedStringI(int32_t n, int32_t digit) { return ToCommaSeparatedStringL(n, digit); }
std::string ToCommaSeparatedStringUI(uint32_t n, int32_t digit) { return ToCommaSeparatedStringL(n, digit); }
std::string ToCommaSeparatedStringL(int64_t n, int32_t digit) { return ToSeparatedString(n, ',', digit, false, 2); }
std::string ToCommaSeparatedStringUL(uint64_t n, int32_t digit) { return ToSeparatedString(n, ',', digit, false, 2); }
std::string ToCommaSeparatedStringF(float n, int32_t digit) { return ToSeparatedString(n, ',', digit, true, 2); }
std::string ToCommaSeparatedStringR(double n, int32_t digit) { return ToSeparatedString(n, ',', digit, true, 2); }

std::string ToZeroFilledString(int64_t value, int32_t digitCount, std::optional<int64_t> prefix, bool isStrict) {
  auto digitsOf = [](int64_t number) {  // also of the lowest one, which has no positive counterpart
    return std::to_string(number < 0 ? 0 - uint64_t(number) : uint64_t(number));
  };
  std::string front = prefix ? digitsOf(*prefix) : "", back = digitsOf(value);
  // Value 7 with prefix 12 and 5 digits: 5 - (2 + 1) = 2 zeros, so "12007". The sign isn't
  // counted. Without isStrict a number that is too long keeps all its digits.
  int64_t fill = digitCount - int64_t(front.size() + back.size());
  if (fill < 0 && isStrict) throw std::out_of_range(Text::Format("VALUE:{0}, DIGIT_COUNT:{1}", value, digitCount));
  bool isNegative = value < 0 || prefix.value_or(0) < 0;
  return (isNegative ? "-" : "") + front + std::string(size_t(std::max<int64_t>(fill, 0)), '0') + back;
}

// Drops trimCount UTF-16 units behind an optional minus: "-¥120" with 1 loses "-¥", 120 is read
// and the sign is put back. Bytes wouldn't do, as ¥ has two in UTF-8. Without trimming, from_chars
// reads the minus itself.
int64_t ToLong(std::string_view text, int32_t trimCount) {
  bool isNegative = trimCount >= 1 && text.starts_with('-');
  std::string rest(text);
  if (trimCount >= 1) {
    auto units = ToUtf16(text);
    rest = ToUtf8(units.substr(std::min(size_t(trimCount) + isNegative, units.size())));
  }
  size_t start = std::min(rest.find_first_not_of(" \t\r\n"), rest.size());
  int64_t number = 0;
  auto [end, error] = std::from_chars(rest.data() + start, rest.data() + rest.size(), number);
  // Anything but spaces behind the number gives 0, as do overflow and a text without digits.
  if (error != std::errc() || !IsAllSpace(rest.substr(size_t(end - rest.data())))) return 0;
  return isNegative && number > 0 ? -number : number;
}

int32_t ExtractInt(std::string_view text, int32_t start, int32_t count) {
  auto units = ToUtf16(text);
  uint32_t number = 0;
  for (int32_t i = 0; i < count; ++i) {
    // at() throws std::out_of_range past the end. A unit that is no digit counts as 0: "1x3" gives
    // 103.
    char16_t unit = units.at(size_t(start) + size_t(i));
    number = number * 10 + (unit >= '0' && unit <= '9' ? uint32_t(unit - '0') : 0);
  }
  return int32_t(number);
}

int32_t IntPow(int32_t x, uint32_t power) {
  // Squares once per binary digit of `power`: 3 to the 5th is 3 * 81, for the bits 1 and 4.
  // Unsigned, because overflow then wraps instead of being undefined; power 0 gives 1.
  uint32_t result = 1;
  for (uint32_t square = uint32_t(x); power > 0; power /= 2, square *= square)
    if (power % 2 == 1) result *= square;
  return int32_t(result);
}

// --- What the player types

namespace {

constexpr std::string_view digits = "0123456789";
constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
constexpr std::string_view symbols = "!@#$%^&*()_+=[{]};:<>|./?,-";  // the kind that a password may need

// Counts bytes. The tables are ASCII and no byte of a longer UTF-8 character is, so when the
// counts add up to text.size(), nothing else is in the text.
size_t Count(std::string_view text, std::string_view characters) {
  return size_t(std::ranges::count_if(text, [&](char c) { return characters.find(c) != characters.npos; }));
}

}  // namespace

bool IsValidEmail(std::string_view text, EmailType type) {
  // The address may stand anywhere in the text, so one character at either end of it is enough.
  static const Pattern regular("[a-z0-9!#$%&'*+/=?^_`{|}~-]@(?:[a-z0-9](?:[a-z0-9-]*[a-z0-9])?\\.)+[a-z0-9]");
  // Either a quoted name or one without two dots in a row; then either [127.0.0.1] or a domain.
  static const Pattern quarv(
      R"x(^(?(?=")".+?(?<!\\)"@|[0-9a-z_](?:\.(?!\.)|[-!#$%&'*+/=?^`{}|~\w])*(?<=[0-9a-z_])@))x"
      R"x((?(?=\[)\[(?:\d{1,3}\.){3}\d{1,3}\]|(?:[0-9a-z][-\w]*\.)+[a-z0-9][-a-z0-9]{0,22}[a-z0-9])$)x");
  switch (type) {
    case EmailType::Regular:
      return regular.IsIn(text);
    case EmailType::Quarv:
      return quarv.IsIn(text);
  }
  return false;
}

bool IsValidLength(std::optional<std::string_view> text, int32_t least, int32_t most) {
  int32_t length = text ? TextLength(*text) : -1;
  return text && least <= length && length <= most;
}

bool IsValidID(std::string_view text, int32_t least, int32_t most) {
  return !text.empty() && IsValidLength(text, least, most) && Count(text, letters) + Count(text, digits) == text.size();
}

bool IsValidPassword(std::string_view text, int32_t least, int32_t simple, int32_t most) {
  if (text.empty() || !IsValidLength(text, least, most)) return false;
  size_t kinds[] = {Count(text, letters), Count(text, digits), Count(text, symbols)};
  size_t others = Count(text, "~`");  // allowed, but they count as no kind
  if (kinds[0] + kinds[1] + kinds[2] + others != text.size()) return false;
  // 3 minus the kinds that don't occur is the number that do. With simple = 8, "abcd1" needs two
  // and has them, "abcdefgh" gets by with one, and "~~~~~~~~" fails with none.
  return 3 - std::ranges::count(kinds, 0u) >= (TextLength(text) < simple ? 2 : 1);
}

bool IsValidCode(std::string_view text) { return TextLength(text) == 6 && Count(text.substr(0, 1), digits) == 1; }

bool IsHasSymbols(std::string_view text) { return Count(text, symbols) + Count(text, "~`\\'\"") > 0; }

bool IsSpace(char32_t c) {
  return (c >= 0x9 && c <= 0xD) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
         c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}
bool IsSpace(std::string_view text) {
  return std::ranges::any_of(ToUtf16(text), [](char16_t c) { return IsSpace(c); });
}
bool IsAllSpace(std::string_view text) {
  // True for an empty text, which ToLong relies on when nothing follows the number. Single units
  // are enough, since the spaces all lie below 0x10000.
  return std::ranges::all_of(ToUtf16(text), [](char16_t c) { return IsSpace(c); });
}

std::string RemoveInPlaceCharArray(std::string_view text) {
  auto units = ToUtf16(text);
  std::erase_if(units, [](char16_t c) { return IsSpace(c); });
  return ToUtf8(units);
}

// --- Dates of birth

bool IsYYYY_MM_DD(std::string_view text) {
  if (text.size() != YYYY_MM_DD::DefaultText.size()) return false;
  for (size_t i = 0; i < text.size(); ++i)
    if (i == 4 || i == 7 ? text[i] != '.' : Count(text.substr(i, 1), digits) == 0) return false;
  // By now the text is all ASCII, so byte positions and ExtractInt's UTF-16 positions agree.
  int32_t month = ExtractInt(text, 5, 2), day = ExtractInt(text, 8, 2);
  return month >= 1 && month <= 12 && day >= 1 && day <= 31;
}

YYYY_MM_DD ToYYYY_MM_DD(std::string_view text) {
  if (!IsYYYY_MM_DD(text)) return YYYY_MM_DD::Empty;
  return {ExtractInt(text, 0, 4), ExtractInt(text, 5, 2), ExtractInt(text, 8, 2)};
}

// --- Texts

namespace {

// The parts with `separator` between them, and a new line wherever one grows longer than `width`.
std::string Broken(const std::vector<std::string_view>& parts, std::string_view separator, int32_t separatorWidth,
                   double width) {
  std::string text;
  int32_t line = 0;
  for (size_t i = 0; i + 1 < parts.size(); ++i) {
    text.append(parts[i]).append(separator);
    int32_t part = TextLength(parts[i]) + separatorWidth;
    if (line + part > width) {
      text += '\n';
      line = 0;
    }
    line += part;
  }
  // `parts` must not be empty, for back() is read. Split gives one part even for an empty text,
  // and WordsOf is asked only about names with a bracket.
  return text.append(parts.back());
}

// Its words; one with brackets keeps the spaces inside them.
std::vector<std::string_view> WordsOf(std::string_view text) {
  std::vector<std::string_view> words;
  for (size_t start = 0; start < text.size();) {
    size_t end = std::min(text.find(' ', start), text.size()), next = end + 1;
    // In "Ann (of X) Bo" the second word starts at 4; the space at 7 lies inside the bracket, so
    // the word runs on to 10, behind the ')'. The space there makes an empty word, which is
    // skipped. Without a ')' the word takes the rest.
    if (size_t bracket = text.find('(', start); bracket < end)
      next = end = std::min(text.find(')', bracket), text.size() - 1) + 1;
    if (end > start) words.push_back(text.substr(start, end - start));
    start = next;
  }
  return words;
}

}  // namespace

std::string OneLineNameConvert(std::string_view names, int32_t lineCount) {
  // The average line length for lineCount lines. Only Broken heeds it; two names with a comma, or
  // a single bracket, are broken at that place whatever the width.
  double width = double(TextLength(names)) / lineCount;
  auto brokenAt = [&](size_t at) { return std::string(names.substr(0, at)) + '\n' + std::string(names.substr(at)); };
  if (names.find(", ") != names.npos) {
    auto parts = Split(names, ",");
    return parts.size() == 2 ? brokenAt(names.find(',') + 1) : Broken(parts, ",", 2, width);
  }
  if (names.find(" (") != names.npos)
    return std::ranges::count(names, '(') == 1 ? brokenAt(names.find('(')) : Broken(WordsOf(names), " ", 1, width);
  return Broken(Split(names, " "), " ", 1, width);
}

std::string ToCurrenySymbol(std::string_view price) {
  static const Pattern amount(R"([\d\-,.])");
  return amount.RemovedFrom(price);
}

std::string ToReverse(std::string_view text) {
  std::string reversed;
  for (size_t start = text.size(), end = start; start > 0; end = start) {
    // Goes back to the first byte of a character, so that "aé" gives "éa"; turned byte by byte it
    // would be no valid UTF-8.
    do --start;
    while (start > 0 && (text[start] & 0xC0) == 0x80);  // the other bytes of a character
    reversed += text.substr(start, end - start);
  }
  return reversed;
}

std::string TrimChar(std::string_view text, char c) {
  // Takes off one pair at most. Two characters are needed, or a single `c` would count as both
  // ends.
  bool isBetween = text.size() >= 2 && text.front() == c && text.back() == c;
  return std::string(isBetween ? text.substr(1, text.size() - 2) : text);
}

// Each character of `separators` splits by itself. Empty parts stay: "a,,b" gives three, and an
// empty text gives one. The views point into `text`, which must outlive them.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> parts;
  for (size_t start = 0; start <= text.size(); start += parts.back().size() + 1)
    parts.push_back(text.substr(start, text.find_first_of(separators, start) - start));
  return parts;
}

std::string EscapeURL(std::string_view text) { return engine::encodeUrl(text); }

std::string NormalizePath(const std::string& path, bool isDir) {
  std::string normal = path.empty() ? std::filesystem::current_path() : std::filesystem::absolute(path);
  std::ranges::replace(normal, '\\', '/');
  if (isDir && !normal.ends_with('/')) normal += '/';
  return normal;
}

std::string Utf16ToUtf8(std::u16string_view text) { return ToUtf8(text); }

std::string GetUnicodeString(std::string_view text) {
  std::string escaped;
  for (char16_t unit : ToUtf16(text)) escaped += fmt::format("\\u{:04x}", uint16_t(unit));
  return escaped;
}

// --- JSON texts

std::string FormatJson(std::string_view json) {
  std::string out;
  int32_t level = 0;
  bool isInText = false;
  auto newLine = [&] { AppendIndent(out += '\n', level); };
  for (size_t i = 0; i < json.size(); ++i) {
    char c = json[i];
    if (c == '"') {
      // A quote is escaped when an odd number of backslashes stands before it. Two of them make
      // one literal backslash, so the quote behind them does end the text.
      size_t behind = json.find_last_not_of('\\', i - 1);  // none: npos + 1 is 0
      size_t slashes = i == 0 ? 0 : i - (behind + 1);
      if (slashes % 2 == 0) isInText = !isInText;
    }
    if (!isInText && (c == '}' || c == ']')) {
      // A closing bracket stands one level further out, so the level drops before the new line. It
      // stops at 0 when more are closed than opened.
      level = std::max(level - 1, 0);
      newLine();
    }
    out += c;
    if (isInText) continue;
    if (c == '{' || c == '[') {
      ++level;
      newLine();
    }
    if (c == ',') newLine();
    if (c == ':') out += ' ';
  }
  return out;
}

std::string& AppendIndent(std::string& out, int32_t level) { return out.append(4 * size_t(std::max(level, 0)), ' '); }
std::string& AppendIndentText(std::string& out, int32_t level, std::string_view text) {
  return AppendIndent(out, level).append(text);
}
// The brace stands at the old level and what follows one deeper; closing lowers the level first,
// so that both braces line up.
std::string& AppendOpenBrace(std::string& out, int32_t& level) { return AppendIndentText(out, level++, "{"); }
std::string& AppendOpenArray(std::string& out, int32_t& level) { return AppendIndentText(out, level++, "["); }
std::string& AppendCloseBrace(std::string& out, int32_t& level) { return AppendIndentText(out, --level, "}"); }
std::string& AppendCloseArray(std::string& out, int32_t& level) { return AppendIndentText(out, --level, "]"); }

// --- Typed values

ToArrayFailedException::ToArrayFailedException(int32_t index, std::string_view split, std::string_view str,
                                               const std::exception& cause)
    : runtime_error(Text::Format("INDEX:{0}, SPLIT:{1}, STR:{2},\nEXCEPT:{3}", index, split, str, cause)),
      Index(index),
      Split(split),
      Str(str),
      Except(std::current_exception()) {}

}  // namespace StringExtension
