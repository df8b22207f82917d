#include "device/kits/stand_ins.h"

#include "foundation/string.h"

namespace {

struct StandIn {
  std::string_view name;
  std::vector<std::string_view> values;  // the first holds unless another is set; * stands for any text, # for a number
};

const std::vector<StandIn>& All() {
  static const std::vector<StandIn> all{
      {"video",              {"paid", "closed", "showError:*", "loadError:*", "noAd", "expired", "loadFrames:#"}},
      {"purchase",           {"ask", "paid", "cancel", "error:*", "silent", "hidden:*"}                         },
      {"wall",               {"content", "empty", "requestError:*", "dismissFirst", "userIdFails:#"}            },
      {"pageWall",           {"page"}                                                                           },
      {"push",               {"available", "unavailable", "noToken", "token:*", "topicFails"}                   },
      {"launchNotification", {"none", "#"}                                                                      },
      {"link",               {"none", "*://*"}                                                                  },
      {"share",              {"folder", "error:*"}                                                              },
      {"google",             {"player@example.com", "cancel", "fail", "expired", "*"}                           },
      {"facebook",           {"player@example.com", "cancel", "fail", "expired", "noMail", "noProfile", "*"}    },
      {"permission",         {"granted", "*:denied", "*:askAgain", "*:never"}                                   },
      {"network",            {"wifi", "none", "mobile"}                                                         },
      {"camera",             {"pictures", "none"}                                                               },
      {"platform",           {"phone", "desktop", "editor", "sdk:#"}                                            },
  };
  return all;
}

bool Fits(std::string_view value, std::string_view pattern) {
  auto wild = pattern.find_first_of("*#");
  if (wild == std::string_view::npos) return value == pattern;
  if (!value.starts_with(pattern.substr(0, wild))) return false;
  value.remove_prefix(wild);
  if (pattern[wild] == '#') return StringExtension::TryParse<int32_t>(value).has_value();
  auto rest = pattern.substr(wild + 1);
  return rest.ends_with('*') ? value.find(rest.substr(0, rest.size() - 1)) != value.npos : value.ends_with(rest);
}

struct State {
  std::map<std::string, std::string, std::less<>> values;
  std::map<std::string, std::vector<std::string>, std::less<>> calls;
} state;

const StandIn& Find(std::string_view name) {
  auto found = std::ranges::find(All(), name, &StandIn::name);
  if (found == All().end()) {
    std::string known;
    for (auto& each : All()) known += fmt::format(" {}", each.name);
    throw std::invalid_argument(fmt::format("there is no stand-in \"{}\", only{}", name, known));
  }
  return *found;
}

void CheckValue(const StandIn& standIn, std::string_view value) {
  if (std::ranges::none_of(standIn.values, [&](auto pattern) { return Fits(value, pattern); }))
    throw std::invalid_argument(
        fmt::format("the stand-in \"{}\" knows {}, not \"{}\"", standIn.name, fmt::join(standIn.values, ", "), value));
}

}  // namespace

std::string StandIns::Value(std::string_view name) {
  if (auto set = state.values.find(name); set != state.values.end()) return set->second;
  return setting(fmt::format("standin.{}", name), Find(name).values.front());
}

void StandIns::Set(std::string_view name, std::string_view value) {
  CheckValue(Find(name), value);
  state.values[std::string(name)] = value;
  Changed(name);
}

void StandIns::Clear() { state = {}; }

bool StandIns::Is(std::string_view name, std::string_view value) { return Value(name) == value; }

std::optional<std::string> StandIns::Argument(std::string_view name, std::string_view word) {
  auto value = Value(name);
  if (!value.starts_with(fmt::format("{}:", word))) return std::nullopt;
  return value.substr(word.size() + 1);
}

int32_t StandIns::Number(std::string_view name, std::string_view word, int32_t otherwise) {
  auto text = Argument(name, word);
  return text ? StringExtension::TryParse<int32_t>(*text).value_or(otherwise) : otherwise;
}

void StandIns::Check(const std::map<std::string, std::string>& settings) {
  constexpr std::string_view prefix = "standin.";
  for (auto& [name, value] : settings)
    if (name.starts_with(prefix)) CheckValue(Find(name.substr(prefix.size())), value);
}

void StandIns::Note(std::string_view name, std::string call) {
  state.calls[std::string(Find(name).name)].push_back(std::move(call));
}

const std::vector<std::string>& StandIns::Calls(std::string_view name) {
  return state.calls[std::string(Find(name).name)];
}
