#include "foundation/record.h"

#include <charconv>

#include "foundation/format.h"

namespace {

std::string quoted(const JsonScalar& scalar) {
  std::string text;
  jsonWriter(text)->value(scalar);
  return text.size() <= 40 ? text : ToValidUtf8(text.substr(0, 40)) + "...";
}

template <class Number>
std::optional<Number> numberIn(std::string_view text) {
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

// The number that a value is or holds as a text.
std::variant<std::monostate, __int128, double> numberOf(const JsonScalar& scalar) {
  if (auto* whole = std::get_if<int64_t>(&scalar)) return __int128(*whole);
  if (auto* whole = std::get_if<uint64_t>(&scalar)) return __int128(*whole);
  if (auto* real = std::get_if<double>(&scalar)) return *real;
  if (auto* text = std::get_if<std::string_view>(&scalar)) {
    if (auto whole = numberIn<int64_t>(*text)) return __int128(*whole);
    if (auto whole = numberIn<uint64_t>(*text)) return __int128(*whole);
    if (auto real = numberIn<double>(*text); real && std::isfinite(*real)) return *real;
  }
  return {};
}

}  // namespace

__int128 wholeNumber(const JsonScalar& scalar, __int128 least, __int128 most) {
  auto number = numberOf(scalar);
  if (number.index() == 0) throw JsonError(quoted(scalar) + " is no number");
  auto* real = std::get_if<double>(&number);
  if (real && *real != std::trunc(*real)) throw JsonError(quoted(scalar) + " is no whole number");
  bool isFar = real && std::abs(*real) > 1e20;  // beyond every type, and perhaps beyond the conversion
  __int128 whole = isFar ? most + 1 : real ? __int128(*real) : std::get<__int128>(number);
  if (whole < least || whole > most) throw JsonError(quoted(scalar) + " is out of range");
  return whole;
}

double realNumber(const JsonScalar& scalar, double most) {
  auto number = numberOf(scalar);
  if (number.index() == 0) throw JsonError(quoted(scalar) + " is no number");
  auto* whole = std::get_if<__int128>(&number);
  double real = whole ? double(*whole) : std::get<double>(number);
  if (std::abs(real) > most) throw JsonError(quoted(scalar) + " is out of range");
  return real;
}

bool yesOrNo(const JsonScalar& scalar) {
  if (auto* yes = std::get_if<bool>(&scalar)) return *yes;
  if (auto* text = std::get_if<std::string_view>(&scalar)) {
    if (*text == "true" || *text == "True") return true;
    if (*text == "false" || *text == "False") return false;
  }
  auto number = numberOf(scalar);
  if (number.index() == 0) throw JsonError(quoted(scalar) + " is neither true nor false");
  auto* whole = std::get_if<__int128>(&number);
  return whole ? *whole != 0 : std::get<double>(number) != 0;
}

std::string plainText(const JsonScalar& scalar) {
  if (auto* text = std::get_if<std::string_view>(&scalar)) return std::string(*text);
  std::string text;
  jsonWriter(text)->value(scalar);
  return text;
}

void JsonKind::value(void*, const JsonScalar& scalar) const {
  throw JsonError(quoted(scalar) + " stands where an object or a list is expected");
}

JsonKind::Place JsonKind::open(void*, bool isObject) const {
  throw JsonError(isObject ? "an object is not expected here" : "a list is not expected here");
}

const JsonFields& ownFields(const JsonFields& fields, const std::type_info& record) {
  if (*fields.record != record) throw InvalidOperation(Text::NameOf(record) + " has no Fields() of its own");
  return fields;
}

void tellRecord(const void* record, const JsonFields& fields, JsonEvents& out) {
  out.open(true);
  for (auto& field : fields.list) {
    out.key(field.name);
    field.kind->tell(static_cast<const char*>(record) + field.offset, out);
  }
  out.close();
}

void RecordReader::value(const JsonScalar& scalar) {
  if (tree_) return tree_->value(scalar);
  if (skipped_ > 0) return;
  auto place = nextPlace();
  if (!place.kind) return;
  try {
    place.kind->value(place.at, scalar);
  } catch (const JsonError& error) {
    fail(error);
  }
}

void RecordReader::open(bool isObject) {
  if (tree_) return tree_->open(isObject);
  auto place = skipped_ > 0 ? JsonKind::Place() : nextPlace();
  if (!place.kind) {
    skipped_++;
    return;
  }
  try {
    place = place.kind->open(place.at, isObject);
  } catch (const JsonError& error) {
    fail(error);
  }
  if (place.kind == &jsonKindOf<Json>()) {
    tree_.emplace(*static_cast<Json*>(place.at));
    tree_->open(isObject);
  } else {
    levels_.push_back({place, place.kind->fields()});
  }
}

void RecordReader::key(std::string_view name) {
  if (tree_) return tree_->key(name);
  if (skipped_ > 0) return;
  Level& level = levels_.back();
  if (!level.fields) {
    level.done++;
    next_ = level.place.kind->entry(level.place.at, name);
    return;
  }
  auto& fields = level.fields->list;
  // Records are written in the order of their list, so this is nearly always the next field.
  size_t next = level.done;
  if (next >= fields.size() || fields[next].name != name)
    next = size_t(std::find_if(fields.begin(), fields.end(), [&](auto& field) { return field.name == name; }) -
                  fields.begin());
  if (next == fields.size()) return;
  level.done = next + 1;
  next_ = {fields[next].kind, static_cast<char*>(level.place.at) + fields[next].offset};
}

void RecordReader::close() {
  if (tree_) {
    tree_->close();
    if (!tree_->isOpen()) tree_.reset();
  } else if (skipped_ > 0) {
    skipped_--;
  } else {
    levels_.pop_back();
  }
}

JsonKind::Place RecordReader::nextPlace() {
  if (levels_.empty() || levels_.back().fields || next_.kind) return std::exchange(next_, {});
  Level& list = levels_.back();
  list.done++;
  return list.place.kind->append(list.place.at);
}

void RecordReader::fail(const JsonError& error) const {
  std::string where;
  for (auto& level : levels_) {
    if (!level.fields) {
      where += fmt::format("[{}]", level.done - 1);
    } else {
      where += (where.empty() ? "" : ".") + level.fields->list[level.done - 1].name;
    }
  }
  throw JsonError(where.empty() ? error.what() : where + ": " + error.what());
}
