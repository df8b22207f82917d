/*
 * Reads which commands exist and which parameters they take, and tells whether given parameters
 * fit. readCatalogue turns each row into one or more forms: readForm takes a shape off the front
 * of the remaining words, and the loop goes on while "or" follows. Form::misfit later holds a
 * command's parameters against such a form, kind by kind through fits.
 */
#include "server/catalogue.h"

#include "engine/written.h"
#include "foundation/storage.h"

namespace standin {

namespace {

bool isNumber(const Json& value, std::string_view kind) {
  auto number = value.as<int64_t>();
  if (!number) return false;
  // The cast and back shows whether the number survives: 40000 becomes -25536 as int16_t, so it is
  // no i16. A kind other than i16 and i32 takes the full 64 bits.
  if (kind == "i16") return *number == int16_t(*number);
  if (kind == "i32") return *number == int32_t(*number);
  return true;
}

// A text that holds the array as the client writes it: without blanks.
bool isList(const Json& value, std::string_view kind) try {
  auto text = value.as<std::string>();
  if (!text) return false;
  auto list = Json::parse(*text);
  auto elements = list.as<Json::Array>();
  auto fits = [kind](const Json& element) { return isNumber(element, kind); };
  // Writing the parsed list out again and comparing it catches what parsing forgives: "[1, 2]" has
  // the right elements, but not the right text.
  return elements && std::all_of(elements->begin(), elements->end(), fits) && list.text() == *text;
} catch (const JsonError&) {
  return false;
}

bool fits(const Json& value, std::string_view kind) {
  // The question mark goes first, so it works behind a list too. Of "list<i64>" the substr below
  // keeps the 3 characters from the fifth on, "i64".
  if (kind.ends_with('?')) return value.isNull() || fits(value, kind.substr(0, kind.size() - 1));
  // Texts and tokens may be null even without a question mark.
  if (kind == "text" || kind == "token") return value.isNull() || value.as<std::string>();
  if (kind == "bool") return value.as<bool>();
  if (kind == "f64") return value.as<double>();
  if (kind.starts_with("list<")) return isList(value, kind.substr(5, kind.size() - 6));
  return isNumber(value, kind);
}

// From "[id" on; leaves off behind the shape.
Form readForm(std::span<const std::string_view>& words) {
  // The span is the caller's own, so each word taken here is gone for the caller too. That is how
  // the next "or" is found.
  auto take = [&words] {
    if (words.empty()) throw std::invalid_argument("the line ends too early");
    auto word = words.front();
    words = words.subspan(1);
    return word;
  };
  Form form;
  for (bool closed = false; !closed;) {
    auto word = take();
    if (word.starts_with('[')) word.remove_prefix(1);
    closed = word.ends_with(']');
    if (closed) word.remove_suffix(1);
    // "[]" shrinks to an empty word, which closes the list without adding a parameter.
    if (!word.empty()) form.parameters.emplace_back(word);
  }
  if (auto flag = take(); flag != "ignore=any") form.ignoresAsset = flag == "ignore=true";
  form.result = take();
  return form;
}

}  // namespace

bool Form::namesPlayer() const { return parameters.size() > 1 && parameters[1] == "token"; }

std::string Form::misfit(const Json::Array& given, bool ignores) const {
  // The counts must agree before the loop, which uses one index for both lists.
  if (given.size() != parameters.size())
    return fmt::format("{} parameters instead of {}", given.size(), parameters.size());
  for (size_t i = 0; i < given.size(); ++i)
    if (!fits(given[i], parameters[i])) return fmt::format("parameter {} is no {}", i + 1, parameters[i]);
  if (ignoresAsset && *ignoresAsset != ignores) return fmt::format("asset-ignore is {}", ignores);
  return "";
}

Catalogue readCatalogue() {
  Catalogue catalogue;
  std::string text;
  IO::Storage::ReadAllText((Paths::project() / "server/catalogue.txt").string(),
                           [&](int, std::string all) { text = all; }, true);
  engine::written::eachRow("server/catalogue.txt", text, [&](const std::vector<std::string_view>& words) {
    if (words.size() < 3) throw std::invalid_argument("no command");
    // A command that has several rows collects the forms of all of them here.
    auto& forms = catalogue[fmt::format("{}.{}", words[0], words[1])];
    std::span rest(words.begin() + 2, words.end());
    forms.push_back(readForm(rest));
    // First "or" is dropped in the body, then the loop's last part reads the form behind it.
    for (; !rest.empty() && rest[0] == "or"; forms.push_back(readForm(rest))) rest = rest.subspan(1);
    if (!rest.empty()) throw std::invalid_argument(fmt::format("more than a command: {}", rest[0]));
  });
  return catalogue;
}

}  // namespace standin
