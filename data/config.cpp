/*
 * Loads the built-in configuration from CSV and answers typed lookups by key. Each GetSafe and
 * GetSafeValue passes Look a function that takes its type from the row; Look returns that or the
 * caller's default, and logs a warning where the lack is unexpected. Open has to come first, to
 * fill the storage that the lookups read.
 */
#include "data/config.h"

#include <charconv>

#include "data/open_storage.h"
#include "data/records/core.h"
#include "foundation/csv.h"

namespace {

using Rows = Storage<int32_t, GameConfigData>;

int32_t CodeOfRow(const GameConfigData& row) { return row.code32; }

std::string NameOf(GameConfig key) {
  switch (key) {
#define KEY(name, code)  \
  case GameConfig::name: \
    return #name;
    GAME_CONFIG(KEY)
#undef KEY
  }
  // For a key that GAME_CONFIG doesn't list, as can happen when one is computed by adding to a
  // code.
  return std::to_string(int32_t(key));
}

std::string TextOf(Color32 c) { return fmt::format("{:02X}{:02X}{:02X}{:02X}", c.r, c.g, c.b, c.a); }
std::string TextOf(const auto& value) { return Text::ToText(value); }

// What `pick` takes of the row. `lacking` tells the log that the row has nothing to take.
template <class T, class Pick>
T Look(const T& byDefault, GameConfig key, std::string_view lacking, Pick pick) {
  auto warn = [&](std::string_view what) {
    Log::write(LogLevel::Warning, fmt::format("{}\nkey : {}, defaultValue : {}", what, NameOf(key), TextOf(byDefault)));
  };
  // Covers `pick` as well as Find, so a malformed colour costs only a log entry and yields the
  // default.
  try {
    auto row = Rows::Find(int32_t(key));
    std::optional<T> value = row ? pick(*row) : std::nullopt;
    if (value) return *value;
    if (!row)
      warn("GameConfigData = null");
    else if (!lacking.empty())
      warn(lacking);
  } catch (const std::exception& error) {
    Log::write(LogLevel::Warning, error.what());
  }
  return byDefault;
}

// Without its fraction, and limited to what the integer holds.
template <class Integer>
std::optional<Integer> Whole(std::optional<float> number) {
  using Limits = std::numeric_limits<Integer>;
  if (!number || std::isnan(*number)) return {};
  // float(max) rounds up for int32_t, from 2147483647 to 2147483648, so equality must be caught
  // too: casting that float would be undefined.
  if (*number >= float(Limits::max())) return Limits::max();
  if (*number <= float(Limits::min())) return Limits::min();
  return Integer(*number);
}

// The integer wins when a row has both parts; a lone float of 2.9 gives 2.
template <class Integer>
std::optional<Integer> WholeOf(const GameConfigData& row) {
  if (row.integerValue) return *row.integerValue;
  return Whole<Integer>(row.floatValue);
}

// The reverse preference of WholeOf: with integer 3 and float 2.5 this gives 2.5, WholeOf 3.
template <class Real>
std::optional<Real> RealOf(const GameConfigData& row) {
  if (row.floatValue) return *row.floatValue;
  if (row.integerValue) return Real(*row.integerValue);
  return {};
}

// The whole text must be digits: "0xFF" or "#FF" throws, since from_chars takes no prefix. Fewer
// than eight digits leave the upper bytes 0, so "FF" becomes 000000FF, a colour with alpha alone.
uint32_t Hexadecimal(const std::string& digits) {
  uint32_t number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::invalid_argument(fmt::format("\"{}\" is no hexadecimal colour", digits));
  return number;
}

constexpr std::string_view noNumber =
    "GameConfigData.integerValue.HasValue = false\nGameConfigData.floatValue.HasValue = false";
constexpr std::string_view noReal =
    "GameConfigData.floatValue.HasValue = false\nGameConfigData.integerValue.HasValue = false";

}  // namespace

void ConfigControl::Open() {
  using enum TypeUtility::CsvToJsonParseInfo::TYPE;
  auto csv = Resources::text("Data/game_config_builtin");
  auto json = TypeUtility::CsvToJson(csv,
                                     {
                                         {"code",         Plain },
                                         {"stringValue",  String},
                                         {"integerValue", Plain },
                                         {"floatValue",   Plain },
                                         {"booleanValue", Plain }
  },
                                     true, 3, 1);
  // If the CSV can't be converted, the storage is opened with an empty text.
  OpenStorage<int32_t, GameConfigData>(json.value_or(""), CodeOfRow);
}

int32_t ConfigControl::GetSafe(int32_t byDefault, GameConfig key) {
  return Look(byDefault, key, noNumber, WholeOf<int32_t>);
}
int64_t ConfigControl::GetSafe(int64_t byDefault, GameConfig key) {
  return Look(byDefault, key, noNumber, WholeOf<int64_t>);
}
int16_t ConfigControl::GetSafe(int16_t byDefault, GameConfig key) {
  return Look(byDefault, key, noNumber, [](auto& row) -> std::optional<int16_t> {
    // The limit applied here is that of 32 bits, not 16, so 70000 comes out as 4464 (70000 -
    // 65536).
    auto whole = WholeOf<int32_t>(row);
    return whole ? std::optional(int16_t(*whole)) : std::nullopt;  // the low half
  });
}
float ConfigControl::GetSafe(float byDefault, GameConfig key) { return Look(byDefault, key, noReal, RealOf<float>); }
double ConfigControl::GetSafe(double byDefault, GameConfig key) { return Look(byDefault, key, noReal, RealOf<double>); }
bool ConfigControl::GetSafe(bool byDefault, GameConfig key) {
  return Look(byDefault, key, "GameConfigData.booleanValue.HasValue = false",
              [](auto& row) { return row.booleanValue; });
}
std::string ConfigControl::GetSafe(const std::string& byDefault, GameConfig key) {
  return Look(byDefault, key, "GameConfigData.stringValue = null or empty",
              [](auto& row) { return row.stringValue.empty() ? std::nullopt : std::optional(row.stringValue); });
}
std::string ConfigControl::GetSafe(const char* byDefault, GameConfig key) {
  return GetSafe(std::string(byDefault), key);
}
Color32 ConfigControl::GetSafe(Color32 byDefault, GameConfig key) {
  constexpr std::string_view lacking =
      "GameConfigData.integerValue.HasValue = false\nGameConfigData.stringValue = null or empty";
  return Look(byDefault, key, lacking, [](auto& row) -> std::optional<Color32> {
    if (!row.integerValue && row.stringValue.empty()) return {};
    // Red sits in the top byte and alpha in the lowest: "FF8000FF" gives 255, 128, 0, 255. The
    // integer is preferred when both are there, and -1 becomes FFFFFFFF, opaque white.
    uint32_t rgba = row.integerValue ? uint32_t(*row.integerValue) : Hexadecimal(row.stringValue);
    return Color32(uint8_t(rgba >> 24), uint8_t(rgba >> 16), uint8_t(rgba >> 8), uint8_t(rgba));
  });
}

// No conversion from integerValue and, through the empty `lacking`, no warning when the row merely
// has no float.
float ConfigControl::GetSafeValue(float byDefault, GameConfig key) {
  return Look(byDefault, key, "", [](auto& row) { return row.floatValue; });
}
int32_t ConfigControl::GetSafeValue(int32_t byDefault, GameConfig key) {
  // Evaluated outside Look's try block, hence the check that the storage is open before it is
  // searched.
  bool hasOtherPart = Rows::IsOpened() && IsFloatHasValue(key);  // then this one is meant to be missing
  return Look(byDefault, key, hasOtherPart ? "" : noNumber, [](auto& row) { return row.integerValue; });
}
bool ConfigControl::IsFloatHasValue(GameConfig key) {
  auto row = Rows::Find(int32_t(key));
  return row && row->floatValue;
}
bool ConfigControl::IsIntegerHasValue(GameConfig key) {
  auto row = Rows::Find(int32_t(key));
  return row && row->integerValue;
}
