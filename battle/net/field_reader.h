/*
 * Copies named fields of a JSON object into typed variables and gathers one line of text per
 * faulty field, so a single pass reports them all. The call operator goes through the static Read,
 * which also serves alone for single fields, and numbers go on to ReadNumber.
 */
#pragma once
#include "foundation/json.h"
#include "foundation/system.h"

// Reads the fields of a received object, and goes on after a bad one.
//   FieldReader read(data, "player");
//   read("owner", owner);
//   return read.Log();
class FieldReader {
 public:
  FieldReader(const Json& data, std::string_view record) : data_(data), record_(record) {}

  template <class T>
  void operator()(std::string_view key, T& value) {
    auto fault = Read(data_, key, value);
    if (!fault.empty()) Note(key, fault);
  }
  void Note(std::string_view key, std::string_view fault) { log_ += fmt::format("[{}] {} {}\n", record_, key, fault); }
  std::string Log() const { return log_; }

  // What is wrong with the field; empty: nothing. The value changes only then.
  template <class T>
  static std::string Read(const Json& data, std::string_view key, T& value) {
    auto* found = data.find(key);
    if (!found) return "is invalid key";
    // bool is arithmetic in C++ but must be a JSON boolean here. A null number is told as "is
    // invalid", not as "is null".
    if constexpr (std::is_arithmetic_v<T> && !std::same_as<T, bool>) {
      return ReadNumber(*found, value) ? "" : "is invalid";
    } else {
      if (found->isNull()) return "is null";
      auto* same = found->as<T>();
      if (!same) return "is invalid";
      value = *same;
      return "";
    }
  }

 private:
  template <class T>
  static bool ReadNumber(const Json& json, T& value) {
    if (auto* whole = json.as<int64_t>()) {
      if constexpr (std::integral<T>)
        if (!std::in_range<T>(*whole)) return false;
      value = T(*whole);
      return true;
    }
    auto* real = json.as<double>();
    if (!real || !std::isfinite(*real)) return false;
    if constexpr (std::integral<T>) {
      // By default halves go to the even neighbour: 2.5 gives 2, and 3.5 gives 4.
      double rounded = std::nearbyint(*real);
      // The upper bound is -min because max may have no exact double: for int64_t it would round
      // up to 2^63, which no longer fits.
      if (rounded < double(std::numeric_limits<T>::min()) || rounded >= -double(std::numeric_limits<T>::min()))
        return false;
      value = T(rounded);
    } else {
      value = T(*real);
    }
    return true;
  }

  // Only referred to, like the text behind record_, so both must outlive the reader.
  const Json& data_;
  const std::string_view record_;
  std::string log_;
};
