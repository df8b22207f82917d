#pragma once
#include "engine/std.h"

// Faulty JSON. Names row, field and byte: "[17].price: 70000 is out of range (byte 812)".
struct JsonError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Any JSON value; a copy is deep. Whoever knows the fields beforehand reads a record instead (record.h).
//   Json answer = Json::parse(body);
//   if (auto* code = answer["result"]["code"].as<int64_t>()) ...
class Json {
 public:
  using Array = std::vector<Json>;
  using Object =
      std::vector<std::pair<std::string, Json>>;  // in the order of the text; the last of repeated keys counts

  Json() = default;  // null
  Json(std::nullptr_t) {}
  Json(bool yes) : value_(yes) {}
  template <std::integral T>
  Json(T number) : value_(int64_t(number)) {
    if (std::unsigned_integral<T> && uint64_t(number) > INT64_MAX) value_ = double(number);
  }
  Json(double number) : value_(number) {}
  Json(float number);
  Json(const char* text) : value_(std::string(text)) {}
  Json(std::string_view text) : value_(std::string(text)) {}
  Json(std::string text) : value_(std::move(text)) {}
  Json(Array elements) : value_(std::move(elements)) {}
  Json(Object fields) : value_(std::move(fields)) {}

  static Json parse(std::string_view text);  // throws JsonError
  std::string text() const;                  // without white space

  bool isNull() const { return value_.index() == 0; }
  // T: bool, int64_t, double, std::string, Array or Object; null when it is another kind.
  template <class T>
  const T* as() const {
    return std::get_if<T>(&value_);
  }
  template <class T>
  T* as() {
    return std::get_if<T>(&value_);
  }

  const Json* find(std::string_view key) const;        // null pointer when absent
  const Json& operator[](std::string_view key) const;  // null when absent
  Json& operator[](std::string_view key);              // added when absent; makes an object of null

  bool operator==(const Json&) const = default;

 private:
  std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> value_;
};
