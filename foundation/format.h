#pragma once
#include "foundation/types.h"

// Texts with numbered placeholders, for patterns that may come from anywhere: log calls, downloaded tables, the key
// vault.
//   Text::Format("{0} of {1:D2}", 3, 7)  ->  "3 of 07"
// After the colon: D2 (least number of digits), F1 (decimals), N0 (the same with commas), P0 (0.5 is "50 %"), or a
// pattern like 00, 0.00 and #,##0.##. Before it may stand a least width: {0,3}, or {0,-3} to begin at the left.
// "{{" and "}}" are single braces. A broken placeholder, or one without a value, stays in the text: a bad pattern never
// throws.
namespace Text {

using Value = std::variant<int64_t, uint64_t, float, double, std::string>;

std::string Fill(std::string_view pattern, std::span<const Value> values);

template <class T>
Value ValueOf(const T& value);

std::string NameOf(const std::type_info&);  // of a type, as the code writes it

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  const std::array<Value, sizeof...(Args)> values{ValueOf(args)...};
  return Fill(pattern, values);
}

std::string ToText(const Value&);

// The text form that a value has in a log line and in "{0}".
template <class T>
std::string ToText(const T& value) {
  return ToText(ValueOf(value));
}

// Yes and no are "True" and "False", nothing is the empty text, an error is its message. A class of the game offers
// ToString(), else it is only named.
template <class T>
Value ValueOf(const T& value) {
  if constexpr (std::same_as<T, Value>) {
    return value;
  } else if constexpr (std::same_as<T, bool>) {
    return std::string(value ? "True" : "False");
  } else if constexpr (std::same_as<T, char>) {
    return std::string(1, value);
  } else if constexpr (std::is_enum_v<T>) {
    return ValueOf(static_cast<std::underlying_type_t<T>>(value));
  } else if constexpr (std::signed_integral<T>) {
    return int64_t(value);
  } else if constexpr (std::unsigned_integral<T>) {
    return uint64_t(value);
  } else if constexpr (std::floating_point<T>) {
    return value;
  } else if constexpr (std::convertible_to<const T&, const char*>) {
    const char* text = value;
    return std::string(text ? text : "");
  } else if constexpr (std::convertible_to<const T&, std::string_view>) {
    return std::string(std::string_view(value));
  } else if constexpr (std::derived_from<T, std::exception>) {
    return std::string(value.what());
  } else if constexpr (std::derived_from<T, std::filesystem::path>) {
    return value.string();
  } else if constexpr (requires { value.ToString(); }) {
    return value.ToString();
  } else if constexpr (requires { value ? ValueOf(*value) : Value(); }) {  // an optional or a pointer
    return value ? ValueOf(*value) : Value(std::string());
  } else {
    return NameOf(typeid(T));
  }
}

}  // namespace Text

std::string Grouped(int64_t number);  // 1,234,567
