/*
 * Carries JSON between text and Json trees as a stream of events: open, key, value, close.
 * tellText sends the events of a text and tellJson those of a tree; Writer turns them into text
 * and JsonBuilder into a tree. So Json::parse joins tellText to JsonBuilder, and Json::text joins
 * tellJson to Writer. Receivers rely on the order: within an object, a value or an open comes
 * right after its key.
 */
#include "foundation/json.h"

#include <rapidjson/reader.h>
#include <rapidjson/writer.h>

#include <charconv>

#include "foundation/json_events.h"
#include "foundation/types.h"

namespace {

// Deeper nesting is an error: destroying or writing such a tree would exhaust the stack.
constexpr int mostLevels = 200;

std::string_view reasonOf(rapidjson::ParseErrorCode code) {
  switch (code) {
    case rapidjson::kParseErrorDocumentEmpty:
      return "there is no JSON value";
    case rapidjson::kParseErrorDocumentRootNotSingular:
      return "something follows the JSON value";
    case rapidjson::kParseErrorObjectMissName:
      return "a key is missing";
    case rapidjson::kParseErrorObjectMissColon:
      return "a colon is missing";
    case rapidjson::kParseErrorObjectMissCommaOrCurlyBracket:
      return "a comma or } is missing";
    case rapidjson::kParseErrorArrayMissCommaOrSquareBracket:
      return "a comma or ] is missing";
    case rapidjson::kParseErrorStringMissQuotationMark:
      return "a quote is missing";
    case rapidjson::kParseErrorStringInvalidEncoding:
      return "the text is not UTF-8";
    case rapidjson::kParseErrorNumberTooBig:
      return "the number is too big";
    default:
      return "this is no JSON";
  }
}

// What the library calls while it parses.
class Handler {
 public:
  explicit Handler(JsonEvents& out) : out_(out) {}

  bool Null() { return value({}); }
  bool Bool(bool yes) { return value(yes); }
  bool Int(int32_t number) { return value(int64_t(number)); }
  bool Uint(uint32_t number) { return value(int64_t(number)); }
  bool Int64(int64_t number) { return value(number); }
  // The library also sends positive numbers here that would fit int64_t, such as 5000000000. They
  // are passed on as int64_t, so only those from 9223372036854775808 up arrive as unsigned.
  bool Uint64(uint64_t number) {
    if (number > INT64_MAX) return value(number);
    return value(int64_t(number));
  }
  bool Double(double number) { return value(number); }
  bool String(const char* text, uint32_t length, bool) { return value(std::string_view(text, length)); }
  bool RawNumber(const char*, uint32_t, bool) { return false; }  // only for a flag that isn't set
  bool StartObject() { return open(true); }
  bool StartArray() { return open(false); }
  bool EndObject(uint32_t) { return close(); }
  bool EndArray(uint32_t) { return close(); }
  bool Key(const char* text, uint32_t length, bool) {
    out_.key({text, length});
    return true;
  }

 private:
  bool value(const JsonScalar& scalar) {
    out_.value(scalar);
    return true;
  }
  bool open(bool isObject) {
    // The throw passes through the library's parser up to tellText, which adds the byte position.
    if (++level_ > mostLevels) throw JsonError(fmt::format("more than {} levels", mostLevels));
    out_.open(isObject);
    return true;
  }
  bool close() {
    level_--;
    out_.close();
    return true;
  }

  JsonEvents& out_;
  int level_ = 0;
};

class Writer final : public JsonEvents {
 public:
  explicit Writer(std::string& text) : stream_{text}, writer_(stream_) {}

  void value(const JsonScalar& scalar) override {
    std::visit([this](auto v) { write(v); }, scalar);
  }
  void open(bool isObject) override {
    isObject ? writer_.StartObject() : writer_.StartArray();
    isObject_.push_back(isObject);
  }
  void key(std::string_view name) override { write(name); }
  void close() override {
    // The close event doesn't say what it closes, so isObject_ keeps the kind of each open level.
    isObject_.back() ? writer_.EndObject() : writer_.EndArray();
    isObject_.pop_back();
  }

 private:
  struct Stream {
    using Ch = char;
    std::string& text;
    void Put(char c) { text += c; }
    void Flush() {}
  };

  void write(std::monostate) { writer_.Null(); }
  void write(bool yes) { writer_.Bool(yes); }
  void write(int64_t number) { writer_.Int64(number); }
  void write(uint64_t number) { writer_.Uint64(number); }
  // JSON has no infinity or NaN, so null is written in their place.
  void write(double number) { std::isfinite(number) ? writer_.Double(number) : writer_.Null(); }
  void write(std::string_view text) { writer_.String(text.data(), uint32_t(text.size())); }

  Stream stream_;
  rapidjson::Writer<Stream> writer_;
  std::vector<bool> isObject_;
};

}  // namespace

void tellText(std::string_view json, JsonEvents& out) {
  // The iterative parser doesn't call itself for each level, so deep nesting reaches the check in
  // Handler before it can exhaust the call stack. "[1,2,]" is accepted; bytes that aren't UTF-8
  // are an error.
  constexpr unsigned flags = rapidjson::kParseIterativeFlag | rapidjson::kParseTrailingCommasFlag |
                             rapidjson::kParseFullPrecisionFlag | rapidjson::kParseValidateEncodingFlag;
  rapidjson::MemoryStream bytes(json.data(), json.size());
  rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
  rapidjson::Reader reader;
  Handler handler(out);
  rapidjson::ParseResult result;
  std::string reason;
  try {
    // Events go out while the text is read, so a receiver may already have taken part of the data
    // when an error shows.
    result = reader.Parse<flags>(stream, handler);
    if (result.IsError()) reason = reasonOf(result.Code());
  } catch (const JsonError& error) {  // of the receiver
    reason = error.what();
  }
  // The library takes a zero byte for the end of the text.
  if (reason.empty() && stream.Tell() < json.size()) reason = "a zero byte stands in the text";
  if (reason.empty()) return;
  // After a throw by the receiver, or at a zero byte, the library has no error offset, so the
  // stream's position is given: for "{}", a zero byte and "x" that is byte 2.
  throw JsonError(fmt::format("{} (byte {})", reason, result.IsError() ? result.Offset() : stream.Tell()));
}

void tellJson(const Json& json, JsonEvents& out) {
  if (auto* array = json.as<Json::Array>()) {
    out.open(false);
    for (auto& element : *array) tellJson(element, out);
    out.close();
  } else if (auto* object = json.as<Json::Object>()) {
    out.open(true);
    for (auto& [key, field] : *object) {
      out.key(key);
      tellJson(field, out);
    }
    out.close();
  } else if (auto* text = json.as<std::string>()) {
    out.value(std::string_view(*text));
  } else if (auto* yes = json.as<bool>()) {
    out.value(*yes);
  } else if (auto* whole = json.as<int64_t>()) {
    out.value(*whole);
  } else if (auto* real = json.as<double>()) {
    out.value(*real);
  } else {
    out.value({});
  }
}

std::unique_ptr<JsonEvents> jsonWriter(std::string& text) { return std::make_unique<Writer>(text); }

// Goes by way of the float's shortest text: 0.1f becomes the double 0.1, where a plain cast would
// give 0.10000000149011612.
double asWritten(float number) {
  if (!std::isfinite(number)) return number;
  char text[32];
  double value = 0;
  std::from_chars(text, std::to_chars(text, std::end(text), number).ptr, value);
  return value;
}

// Finds where the next value belongs: the target itself, a new element of the innermost array, or
// the field that key() has just added. In an array each call adds an element, so call it once for
// each value.
Json& JsonBuilder::place() {
  if (open_.empty()) return target_;
  if (auto* array = open_.back()->as<Json::Array>()) return array->emplace_back();
  return open_.back()->as<Json::Object>()->back().second;
}

void JsonBuilder::value(const JsonScalar& scalar) {
  std::visit(
      [this]<class T>(T v) {
        if constexpr (std::same_as<T, std::monostate>) {
          place() = nullptr;
        } else {
          place() = v;
        }
      },
      scalar);
}

void JsonBuilder::open(bool isObject) {
  auto* list = open_.empty() ? nullptr : open_.back()->as<Json::Array>();
  Json& json = place();
  json = isObject ? Json(Json::Object()) : Json(Json::Array());
  // place() has already added this row, so for the second row size() is 2 and the one before it is
  // at 0.
  if (isObject && list && list->size() > 1)  // the rows of a table are alike
    if (auto* before = (*list)[list->size() - 2].as<Json::Object>()) json.as<Json::Object>()->reserve(before->size());
  // The pointers in open_ stay good because a container grows only while it is the innermost one,
  // when none of its elements is in open_.
  open_.push_back(&json);
}

void JsonBuilder::key(std::string_view name) { open_.back()->as<Json::Object>()->emplace_back(name, nullptr); }

void JsonBuilder::close() { open_.pop_back(); }

Json::Json(float number) : value_(asWritten(number)) {}

Json Json::parse(std::string_view text) {
  Json json;
  JsonBuilder builder(json);
  tellText(text, builder);
  return json;
}

std::string Json::text() const {
  std::string text;
  tellJson(*this, *jsonWriter(text));
  return text;
}

const Json* Json::find(std::string_view key) const {
  auto* object = as<Object>();
  if (!object) return nullptr;
  // The search runs from the back, so the last of equal keys counts: {"a":1,"a":2} gives 2, though
  // both fields are kept.
  auto it = std::find_if(object->rbegin(), object->rend(), [&](auto& field) { return field.first == key; });
  return it == object->rend() ? nullptr : &it->second;
}

const Json& Json::operator[](std::string_view key) const {
  // A missing key, or a value that is no object, gives this one shared value, and nothing is added
  // to the tree.
  static const Json absent;
  auto* found = find(key);
  return found ? *found : absent;
}

// A null becomes an object and a missing key is added with null; a text, a number or an array
// throws. Adding a field may move the others, so don't use a reference to one of them afterwards.
Json& Json::operator[](std::string_view key) {
  if (isNull()) value_ = Object();
  if (auto* found = find(key)) return const_cast<Json&>(*found);
  if (auto* object = as<Object>()) return object->emplace_back(key, nullptr).second;
  throw InvalidOperation(fmt::format("{} is no object: it has no \"{}\"", text(), key));
}
