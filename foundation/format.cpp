/*
 * Fills numbered placeholders in a text and lays numbers out by a format. Text::Fill walks the
 * pattern once and hands a placeholder to takePlaceholder, which reads its index, width and
 * format. The format becomes a Layout, the number becomes decimal Digits, and laidOut rounds those
 * and writes them as the Layout asks. An unknown format or a broken placeholder travels back as an
 * empty optional, and Fill then copies the brace as plain text.
 */
#include "foundation/format.h"

#include <cxxabi.h>

#include <charconv>

namespace {

// How a number is laid out.
struct Layout {
  int leastWhole = 1;  // digits before the point
  int leastDecimals = 0, mostDecimals = 0;
  bool isGrouped = false, isPercent = false;
};

constexpr int mostDigits = 99;  // a pattern from outside can't ask for a text of a gigabyte

std::optional<Layout> standardLayout(char letter, std::string_view count) {
  int digits = -1;
  // from_chars stores nothing when it fails, so an empty count leaves digits at -1, which stands
  // for "none given". Otherwise the whole count must be a number from 0 to 99: "D2x" and "D100"
  // are unknown formats.
  auto [end, error] = std::from_chars(count.data(), count.data() + count.size(), digits);
  if (!count.empty() &&
      (error != std::errc() || end != count.data() + count.size() || digits > mostDigits || digits < 0))
    return {};
  int decimals = digits < 0 ? 2 : digits;
  switch (letter) {
    case 'D':
    case 'd':
      return Layout{.leastWhole = std::max(digits, 1)};
    case 'F':
    case 'f':
      return Layout{.leastDecimals = decimals, .mostDecimals = decimals};
    case 'N':
    case 'n':
      return Layout{.leastDecimals = decimals, .mostDecimals = decimals, .isGrouped = true};
    case 'P':
    case 'p':
      return Layout{.leastDecimals = decimals, .mostDecimals = decimals, .isGrouped = true, .isPercent = true};
    default:
      return {};
  }
}

// "0" is a digit that always stands, "#" one that stands when it is needed, "," before the point asks for groups.
std::optional<Layout> patternLayout(std::string_view pattern) {
  if (pattern.find_first_not_of("0#,.") != pattern.npos || pattern.size() > mostDigits) return {};
  Layout layout{.leastWhole = 0};
  auto whole = pattern.substr(0, pattern.find('.'));
  auto decimals = pattern.substr(std::min(whole.size() + 1, pattern.size()));
  if (decimals.find_first_of(".,") != decimals.npos) return {};
  for (char c : whole) {
    if (c == ',') layout.isGrouped = true;
    // Once a 0 has been seen, a later # counts as a standing digit too: "0#" asks for two, "#,##0"
    // for one.
    if (c == '0' || (c == '#' && layout.leastWhole > 0)) layout.leastWhole++;
  }
  layout.leastDecimals = int(decimals.rfind('0') + 1);  // none: npos + 1 is 0
  layout.mostDecimals = int(decimals.size());
  return layout;
}

std::optional<Layout> layoutOf(std::string_view format) {
  if (format.empty()) return {};
  return std::isalpha(uint8_t(format[0])) ? standardLayout(format[0], format.substr(1)) : patternLayout(format);
}

// The shortest decimal digits that name a number: 0.digits × 10^point.
struct Digits {
  bool isNegative = false;
  std::string digits;
  int point = 0;

  explicit Digits(uint64_t value) : digits(fmt::format_int(value).str()), point(int(digits.size())) {}
  // Subtracting in uint64_t gives the magnitude even of the least int64_t, which has no positive
  // counterpart.
  explicit Digits(int64_t value) : Digits(value < 0 ? 0 - uint64_t(value) : uint64_t(value)) { isNegative = value < 0; }
  template <std::floating_point Real>
  explicit Digits(Real value) : isNegative(value < 0) {
    char text[32];
    // The scientific form has one digit before the point: 1234.5 is "1.2345e+03". That leaves the
    // digits "12345" and the exponent 3, and the last step makes point 4, for 0.12345 × 10^4.
    char* end = std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific).ptr;
    char* exponent = std::find(text, end, 'e');
    std::remove_copy(text, exponent, std::back_inserter(digits), '.');
    std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, point);
    point++;
  }

  // Halves go away from zero. Rounding the shortest digits gives what a reader of the number expects: 2.675 is 2.68.
  void roundTo(int decimals) {
    // The count of digits that stay. For 2.675 and two decimals it is 1 + 2 = 3, and digits[3], a
    // 5, turns "267" into "268". Below zero, no digit is left and nothing is rounded up.
    int kept = point + decimals;
    if (kept >= int(digits.size())) return;
    bool isUp = kept >= 0 && digits[size_t(kept)] >= '5';
    digits.resize(size_t(std::max(kept, 0)));
    if (!isUp) return;
    while (!digits.empty() && digits.back() == '9') digits.pop_back();
    // Only nines stayed, or no digit at all: 9.99 to one decimal becomes "1" with point 2, which
    // is 10.
    if (digits.empty()) {
      digits = "1";
      point++;
    } else {
      digits.back()++;
    }
  }

  bool isZero() const { return digits.find_first_not_of('0') == digits.npos; }
  char at(int place) const { return place >= 0 && place < int(digits.size()) ? digits[size_t(place)] : '0'; }
};

std::string laidOut(Digits number, const Layout& layout) {
  if (layout.isPercent) number.point += 2;
  // The shift for percent comes before the rounding, so 0.125 under P0 is "13 %". The sign is
  // decided after it, so -0.001 under F2 is "0.00".
  number.roundTo(layout.mostDecimals);
  std::string text;
  if (number.isNegative && !number.isZero()) text += '-';
  int whole = std::max(number.isZero() ? 0 : number.point, layout.leastWhole);
  for (int left = whole; left > 0; left--) {
    text += number.at(number.point - left);
    if (layout.isGrouped && left > 1 && left % 3 == 1) text += ',';
  }
  // The size less the point is how many decimals the digits reach. A number rounded to nothing can
  // still count some: 0.001 under "0.##" has no digits and point -2, which gives 2, and the loop
  // drops those zeros.
  int decimals =
      std::max(layout.leastDecimals, std::min(layout.mostDecimals, int(number.digits.size()) - number.point));
  while (decimals > layout.leastDecimals && number.at(number.point + decimals - 1) == '0') decimals--;
  if (decimals > 0) text += '.';
  for (int i = 0; i < decimals; i++) text += number.at(number.point + i);
  if (layout.isPercent) text += " %";
  return text;
}

// Nothing when the format is unknown.
std::optional<std::string> formatted(const Text::Value& value, std::string_view format) {
  auto layout = layoutOf(format);
  if (!layout) return {};
  return std::visit(
      [&]<class T>(const T& v) {
        if constexpr (std::same_as<T, std::string>) {
          return v;
        } else {
          if constexpr (std::floating_point<T>)
            if (!std::isfinite(v)) return Text::ToText(value);
          return laidOut(Digits(v), *layout);
        }
      },
      value);
}

// The text for the placeholder at the start of `rest`, which then begins behind it. Nothing when it is a broken one.
std::optional<std::string> takePlaceholder(std::string_view& rest, std::span<const Text::Value> values) {
  size_t close = rest.find('}');
  if (close == rest.npos) return {};
  size_t index = 0;
  const char* last = rest.data() + close;
  auto read = std::from_chars(rest.data() + 1, last, index);
  if (read.ec != std::errc() || index >= values.size()) return {};
  int width = 0;
  if (*read.ptr == ',') read = std::from_chars(read.ptr + 1, last, width);
  if (read.ec != std::errc() || std::clamp(width, -mostDigits, mostDigits) != width) return {};
  std::optional<std::string> text;
  if (read.ptr == last) text = Text::ToText(values[index]);
  if (*read.ptr == ':') text = formatted(values[index], std::string_view(read.ptr + 1, last));
  // `rest` moves on only after success, so Fill can still copy a broken placeholder from its first
  // brace.
  if (!text) return {};
  text->insert(width < 0 ? text->size() : 0, size_t(std::max(std::abs(width) - TextLength(*text), 0)), ' ');
  rest.remove_prefix(close + 1);
  return text;
}

}  // namespace

std::string Text::NameOf(const std::type_info& type) {
  // __cxa_demangle allocates with malloc, hence std::free. When it fails it gives null, and the
  // raw name is returned.
  std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                   &std::free);
  return name ? name.get() : type.name();
}

std::string Text::ToText(const Value& value) {
  return std::visit(
      []<class T>(const T& v) {
        if constexpr (std::same_as<T, std::string>) {
          return v;
        } else {
          if constexpr (std::floating_point<T>)
            if (v == 0) return std::string("0");  // also for -0
          return fmt::format("{}", v);
        }
      },
      value);
}

std::string Text::Fill(std::string_view pattern, std::span<const Value> values) {
  std::string text;
  for (auto rest = pattern; !rest.empty();) {
    size_t brace = std::min(rest.find_first_of("{}"), rest.size());
    text += rest.substr(0, brace);
    rest.remove_prefix(brace);
    if (rest.empty()) break;
    if (rest.size() > 1 && rest[1] == rest[0]) {
      text += rest[0];
      rest.remove_prefix(2);
    } else if (auto filled = rest[0] == '{' ? takePlaceholder(rest, values) : std::nullopt) {
      // The filled text isn't scanned again, so braces within a value stay as they are.
      text += *filled;
    } else {
      // Only the brace is taken and what follows is read as plain text. Each pass takes at least
      // one byte, so the loop ends.
      text += rest[0];
      rest.remove_prefix(1);
    }
  }
  return text;
}

std::string Grouped(int64_t number) { return Text::Format("{0:N0}", number); }
