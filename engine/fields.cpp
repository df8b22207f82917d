/*
 * Keeps the register of component classes, finds their members by name and turns text into values.
 * Classes hand in their type() functions before main; the first lookup calls them all and builds a
 * map that later lookups share. A dotted path is followed from a field of the class inwards,
 * through the kind of each member. The parsers accept a text only as a whole and otherwise throw
 * through refuse, which names the text and what was wanted.
 */
#include "engine/fields.h"

#include <charconv>

#include "engine/kinds.h"

namespace engine {

namespace {

// Holds functions, not records, so that no Type has to be built while statics are still starting
// up.
std::vector<const Type& (*)()>& declared() {  // filled before main, in no order
  static std::vector<const Type& (*)()> all;
  return all;
}

// Built once, at the first call; a class handed in later would not appear. The keys are views of
// the names inside the static records.
const std::map<std::string_view, const Type*>& byName() {
  static const auto names = [] {
    std::map<std::string_view, const Type*> all;
    for (auto type : declared())
      if (!all.emplace(type().name, &type()).second)
        throw std::logic_error(fmt::format("two component classes are named {}", type().name));
    return all;
  }();
  return names;
}

// Empty parts are kept: "1,,2" gives three, and an empty text gives one. The parts point into the
// text and must not outlive it.
std::vector<std::string_view> split(std::string_view text, char at) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

}  // namespace

// Handlers are found as well; whoever needs a member checks `kind`, as placeOf does.
const Field* Type::find(std::string_view field) const {
  for (auto type = this; type; type = type->base)
    for (auto& f : type->fields)
      if (f.name == field) return &f;
  return nullptr;
}

bool Type::isA(const Type& other) const {
  for (auto type = this; type; type = type->base)
    if (type == &other) return true;
  return false;
}

const Type* Type::named(std::string_view name) {
  auto found = byName().find(name);
  return found == byName().end() ? nullptr : found->second;
}

const std::vector<const Type*>& Type::all() {
  static const auto types = [] {
    std::vector<const Type*> all;
    for (auto& [name, type] : byName()) all.push_back(type);
    return all;
  }();
  return types;
}

// The result only lets COMPONENT make the call by initialising a constant.
bool Type::know(const Type& (*type)()) {
  declared().push_back(type);
  return true;
}

// For "size.x" the first part is "size" and "x" goes to that member's kind. An unknown name, a
// handler, or a path that goes on where the kind has no inner gives an empty Place.
Place placeOf(const Type& type, void* owner, std::string_view path) {
  auto part = [&] {  // the path's next name
    auto name = path.substr(0, path.find('.'));
    path.remove_prefix(std::min(path.size(), name.size() + 1));
    return name;
  };
  auto field = type.find(part());
  if (!field || !field->kind) return {};
  Place place{field->kind, field->at(owner)};
  while (place && !path.empty()) place = place.kind->inner ? place.kind->inner(place.at, part()) : Place{};
  return place;
}

Place placeOf(Component& component, std::string_view path) { return placeOf(component.typeOf(), &component, path); }

namespace kinds {

void refuse(std::string_view text, std::string_view kind) {
  throw std::invalid_argument(fmt::format("\"{}\" is no {}", text, kind));
}

bool parseBool(std::string_view text) {
  if (text != "true" && text != "false") refuse(text, "bool");
  return text == "true";
}

int64_t parseInt(std::string_view text, int64_t least, int64_t most) {
  int64_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // from_chars stops at the first character that does not fit, so "12px" is caught by the end;
  // numbers too large for 64 bits are caught by the error.
  if (error != std::errc() || end != text.data() + text.size()) refuse(text, "whole number");
  if (value < least || value > most) refuse(text, fmt::format("whole number from {} to {}", least, most));
  return value;
}

double parseNumber(std::string_view text) {
  double value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // from_chars also reads "inf" and "nan", hence the test for finite.
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) refuse(text, "number");
  return value;
}

int parseEnum(std::string_view text, std::span<const std::string_view> names, std::string_view kind) {
  auto found = text.empty() ? names.end() : std::find(names.begin(), names.end(), text);
  if (found == names.end()) refuse(text, kind);
  // One less than the position: the first name gives -1, the second 0.
  return int(found - names.begin()) - 1;
}

void parseNumbers(std::string_view text, std::span<double> into) {
  auto parts = split(text, ',');
  if (parts.size() != into.size()) refuse(text, fmt::format("list of {} numbers", into.size()));
  // Writes as it goes: if the third number is bad, the first two are already in `into`.
  std::transform(parts.begin(), parts.end(), into.begin(), parseNumber);
}

Color parseColor(std::string_view text) {
  if (text.find(',') != text.npos) {
    std::array<double, 4> parts{0, 0, 0, 1};
    // Two commas mean three numbers, and alpha keeps its 1; any other count is held to four.
    parseNumbers(text, std::span(parts).first(std::count(text.begin(), text.end(), ',') == 2 ? 3 : 4));
    return {float(parts[0]), float(parts[1]), float(parts[2]), float(parts[3])};
  }
  uint32_t hex = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), hex, 16);
  if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
    refuse(text, "colour");
  // Six digits get full alpha: "ff8000" becomes ff8000ff, that is 255, 128, 0, 255.
  if (text.size() == 6) hex = hex << 8 | 0xff;
  return Color32{uint8_t(hex >> 24), uint8_t(hex >> 16), uint8_t(hex >> 8), uint8_t(hex)};
}

std::vector<std::string_view> entries(std::string_view text) {
  // Without this test an empty text would count as one empty entry.
  return text.empty() ? std::vector<std::string_view>() : split(text, ';');
}

double numberOf(const Value& value, std::string_view wanted) {
  if (auto v = std::get_if<bool>(&value)) return *v;
  if (auto v = std::get_if<int64_t>(&value)) return double(*v);
  if (auto v = std::get_if<double>(&value)) return *v;
  throw std::invalid_argument(fmt::format("a {} is no {}", nameOf(value), wanted));
}

std::string_view nameOf(const Value& value) {
  // In the order of Value's alternatives, since index() picks the name; the assertion checks only
  // their number.
  static constexpr std::string_view names[] = {"nothing", "bool", "whole number", "number", "text",
                                               "Vec2",    "Vec3", "Color",        "object", "value of another type"};
  static_assert(std::size(names) == std::variant_size_v<Value>);
  return names[value.index()];
}

}  // namespace kinds

}  // namespace engine
