/*
 * Sifts what players type by two tables. Each control hands its Open and Close to a
 * ContentControl; Open reads the rows into a variable of this file, Close empties it, and the
 * queries only read it. So while a control is closed, Filtering drops everything and Masking
 * changes nothing.
 */
#include "app/texts/allowed_letters.h"

#include <charconv>

#include "data/ports.h"
#include "data/records/text.h"

namespace {

const ContentControl input{"InputControl", &InputControl::Open, &InputControl::Close};
const ContentControl filter{"WordFilterControl", &WordFilterControl::Open, &WordFilterControl::Close};

struct Range {
  int32_t min, max;  // both inside
};
struct State {
  bool isOpened = false;
  std::vector<Range> ranges;
} state;

struct Words {
  bool isOpened = false;
  std::vector<std::string> keywords;
} words;

int32_t FromHex(std::string_view digits, int32_t code) {
  int32_t number = 0;
  // "AC00" gives 44032. A prefix isn't understood: "0x41" stops at the x, so the end differs and
  // it throws, as an empty cell does.
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::invalid_argument(fmt::format("InputCharRangeData {}: \"{}\" is no hexadecimal number", code, digits));
  return number;
}

}  // namespace

void InputControl::Open() {
  state = {.isOpened = true, .ranges{}};
  for (auto [code, row] : Storage<int16_t, InputCharRangeData>::KeyValues())
    state.ranges.push_back({FromHex(row->min, code), FromHex(row->max, code)});
}
void InputControl::Close() { state = {}; }
bool InputControl::IsOpened() { return state.isOpened; }

bool InputControl::IsVaild(int32_t charNum) {
  return std::ranges::any_of(state.ranges, [&](auto& range) { return range.min <= charNum && charNum <= range.max; });
}

std::string InputControl::Filtering(const std::string& text) {
  auto units = ToUtf16(text);
  std::erase_if(units, [](char16_t unit) { return !IsVaild(unit); });
  return ToUtf8(units);
}

void WordFilterControl::Open() {
  words = {.isOpened = true, .keywords{}};
  for (auto [code, row] : Storage<int16_t, WordFilterData>::KeyValues())
    if (!row->keyword.empty()) words.keywords.push_back(row->keyword);  // every text contains the empty one
}
void WordFilterControl::Close() { words = {}; }
bool WordFilterControl::IsOpened() { return words.isOpened; }
const std::vector<std::string>& WordFilterControl::Keywords() { return words.keywords; }

std::string WordFilterControl::Masking(std::string text) {
  // The table's order matters: with "ab" before "abc", the text "abc" becomes "**c", and the
  // longer word is no longer found.
  for (auto& keyword : words.keywords)
    for (size_t at = 0; (at = text.find(keyword, at)) != text.npos;) {
      // Letters, while keyword.size() counts bytes: two Korean letters are six bytes and become
      // two stars.
      auto stars = size_t(TextLength(keyword));
      text.replace(at, keyword.size(), stars, '*');
      // Goes on behind the stars, else a keyword "*" would find its own replacement for ever.
      at += stars;
    }
  return text;
}
