#pragma once
#include <charconv>

#include "foundation/format.h"
#include "foundation/system.h"

// Numbers and texts as the player sees them, checks of what the player types, and small text tools.
//
// Lengths and positions are UTF-16 units (types.h).
namespace StringExtension {

// --- Numbers. Commas between groups of three whatever `digit` says, at most two decimals: -1,234,567.89

std::string ToSeparated(const Text::Value& number, char separator, int32_t mostDecimals);
template <class Number>
std::string ToSeparatedString(Number number, char separator, int32_t /*digit*/, bool isReal, int32_t decimalDigit) {
  return ToSeparated(Text::ValueOf(number), separator, !isReal ? 0 : decimalDigit == -1 ? 1 : decimalDigit);
}

std::string ToCommaSeparatedStringS(int16_t, int32_t digit);
std::string ToCommaSeparatedStringUS(uint16_t, int32_t digit);
std::string ToCommaSeparatedStringI(int32_t, int32_t digit);
std::string ToCommaSeparatedStringUI(uint32_t, int32_t digit);
std::string ToCommaSeparatedStringL(int64_t, int32_t digit);
std::string ToCommaSeparatedStringUL(uint64_t, int32_t digit);
std::string ToCommaSeparatedStringF(float, int32_t digit);
std::string ToCommaSeparatedStringR(double, int32_t digit);

// (7, 5, 12) -> "12007"; a sign goes first. A number that is too long stands whole, or is out-of-range when strict.
std::string ToZeroFilledString(int64_t value, int32_t digitCount, std::optional<int64_t> prefix = {},
                               bool isStrict = false);
template <std::integral Number>
std::optional<Number> TryParse(std::string_view digits) {  // a whole decimal number and nothing else
  Number number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return error == std::errc() && end == digits.data() + digits.size() ? std::optional(number) : std::nullopt;
}
int64_t ToLong(std::string_view, int32_t trimCount = 0);             // without the first digits; 0 when it is no number
int32_t ExtractInt(std::string_view, int32_t start, int32_t count);  // of the digits there; skips what is no digit
int32_t IntPow(int32_t x, uint32_t power);                           // wraps around

// --- What the player types

enum class EmailType { Regular, Quarv };  // Quarv: what the maker's account service accepts
bool IsValidEmail(std::string_view, EmailType);
bool IsValidLength(std::optional<std::string_view>, int32_t least, int32_t most);
bool IsValidID(std::string_view, int32_t least, int32_t most);  // Latin letters and digits
// Below `simple` letters, it needs two of the kinds letter, digit and symbol.
bool IsValidPassword(std::string_view, int32_t least, int32_t simple, int32_t most);
bool IsValidCode(std::string_view);  // six characters, the first of them a digit
bool IsHasSymbols(std::string_view);

bool IsSpace(char32_t);
bool IsSpace(std::string_view);                        // anywhere in it
bool IsAllSpace(std::string_view);                     // also when empty
std::string RemoveInPlaceCharArray(std::string_view);  // without white space

// --- Dates of birth

struct YYYY_MM_DD {
  static constexpr std::string_view DefaultText = "0000.01.01";
  static const YYYY_MM_DD Empty;

  int32_t year = 0, month = 1, day = 1;

  std::string ToString() const { return Text::Format("{0:D4}.{1:D2}.{2:D2}", year, month, day); }
  bool operator==(const YYYY_MM_DD&) const = default;
};
inline constexpr YYYY_MM_DD YYYY_MM_DD::Empty{};

bool IsYYYY_MM_DD(std::string_view);        // every month may have 31 days
YYYY_MM_DD ToYYYY_MM_DD(std::string_view);  // Empty when it is no such date

// --- Texts

// Breaks a long name, or several in a row, into about as many lines.
std::string OneLineNameConvert(std::string_view names, int32_t lineCount);
std::string ToCurrenySymbol(std::string_view price);  // "₩ 1,100" -> "₩ "
std::string ToReverse(std::string_view);
std::string TrimChar(std::string_view, char c);  // without the c before and behind it; only when both are there
std::string EscapeURL(std::string_view);
std::string NormalizePath(const std::string& path, bool isDir);  // absolute, with "/"; that of a folder ends with one

std::string Utf16ToUtf8(std::u16string_view);
std::string GetUnicodeString(std::string_view);  // "\u00e9" for each unit

// --- JSON texts, indented for people

std::string FormatJson(std::string_view json);

std::string& AppendIndent(std::string& out, int32_t level);
std::string& AppendIndentText(std::string& out, int32_t level, std::string_view text);
std::string& AppendOpenBrace(std::string& out, int32_t& level);  // moves the level too
std::string& AppendOpenArray(std::string& out, int32_t& level);
std::string& AppendCloseBrace(std::string& out, int32_t& level);
std::string& AppendCloseArray(std::string& out, int32_t& level);

// --- Typed values

// The value of the key. `log` says why there is none, and is empty when all is well; a value of another kind is a
// JsonError.
template <class T>
T Parse(const Json& dictionary, std::string_view key, std::string& log) {
  log.clear();
  auto* value = dictionary.find(key);
  if (!value) log = "is invalid key";
  if (value && value->isNull() && !std::is_arithmetic_v<T>) log = "is null";
  return log.empty() ? SystemExtension::ChangeType<T>(*value) : T{};
}

template <class T>
using ToValue = std::function<T(std::string_view)>;

struct ToArrayFailedException : std::runtime_error {
  ToArrayFailedException(int32_t index, std::string_view split, std::string_view str, const std::exception& cause);

  int32_t Index;           // of the part that `parser` refused
  std::string Split, Str;  // that part, and the whole text
  std::exception_ptr Except;
};

std::vector<std::string_view> Split(std::string_view text, std::string_view separators);  // at any of these characters

template <class T>
std::vector<T> ToArray(std::optional<std::string_view> text, const ToValue<T>& parser, std::string_view separators) {
  std::vector<T> values;
  if (!text) return values;
  for (auto part : Split(*text, separators)) {
    try {
      values.push_back(parser(part));
    } catch (const std::exception& cause) {
      throw ToArrayFailedException(int32_t(values.size()), part, *text, cause);
    }
  }
  return values;
}

}  // namespace StringExtension
