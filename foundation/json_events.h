#pragma once
#include "foundation/json.h"

// How JSON text, Json and records turn into one another: each can tell its content piece by piece, and each can be
// built from what another one tells.

// A value that is neither an array nor an object. Whole numbers come as int64_t unless only uint64_t holds them.
using JsonScalar = std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string_view>;

class JsonEvents {
 public:
  virtual ~JsonEvents() = default;
  virtual void value(const JsonScalar&) = 0;
  virtual void open(bool isObject) = 0;
  virtual void key(std::string_view) = 0;  // before each value of an object
  virtual void close() = 0;
};

void tellText(std::string_view json, JsonEvents&);  // errors, also those thrown by the receiver, name the byte
void tellJson(const Json&, JsonEvents&);

class JsonBuilder final : public JsonEvents {
 public:
  explicit JsonBuilder(Json& target) : target_(target) {}
  void value(const JsonScalar&) override;
  void open(bool isObject) override;
  void key(std::string_view) override;
  void close() override;
  bool isOpen() const { return !open_.empty(); }

 private:
  Json& place();  // of the next value
  Json& target_;
  std::vector<Json*> open_;
};

std::unique_ptr<JsonEvents> jsonWriter(std::string& text);  // appends to the text

double asWritten(float);  // 0.1f is 0.1, not 0.10000000149011612
