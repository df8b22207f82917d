#include "tools/demo/check.h"

#include "data/marks.h"
#include "data/records/core.h"
#include "tools/demo/rules.h"
#include "tools/demo/values.h"

namespace demo {

namespace {

using Codes = std::unordered_map<int64_t, const void*>;  // with their rows

// Texts into which the game puts values. All others are shown as they stand.
constexpr struct {
  std::string_view table, field;
} filled[] = {
    {"CollectionAchievementData", ".missionLocale"},
    {"ComebackAttendanceData",    ".localeName"   },
    {"LocalePopupData",           ".msgs"         },
    {"MissionData",               ".descLocale"   },
    {"MyStoreData",               ".descLocale"   },
};

class Checker {
 public:
  explicit Checker(const World& world) : files_(world.files) {
    for (auto& table : RecordTables()) {
      auto& codes = codes_[table.name];
      auto& key = table.kind.fields()->list;
      auto field = std::find_if(key.begin(), key.end(), [](auto& f) { return f.name == "code"; });
      for (auto& row : world.rows(table.name)) {
        int64_t code = *valueOf(row.get(), *field).as<int64_t>();
        if (!codes.emplace(code, row.get()).second) twice_[table.name].push_back(code);
      }
    }
  }

  TableCheck check(const RecordTable& table, const RecordTable::Records& rows) {
    found_ = {table.name, rows.size()};
    for (int64_t code : twice_[table.name]) found_.faults.push_back(fmt::format("{} stands twice", code));
    for (size_t i = 0; i < rows.size(); i++)
      for (auto& field : table.kind.fields()->list)
        if (field.mark.kind != int(Pointer::None)) {
          place_ = fmt::format("[{}].{}", i, field.name);
          try {
            checkValue(valueOf(rows[i].get(), field), field.mark);
          } catch (const JsonError& error) {
            fault(error.what());
          }
        }
    return std::move(found_);
  }

  bool has(std::string_view table, int64_t code) const { return codes_.at(table).contains(code); }

 private:
  void fault(std::string what) { found_.faults.push_back(fmt::format("{}: {}", place_, what)); }

  void checkValue(const Json& value, const Mark& mark) {
    switch (Pointer(mark.kind)) {
      case Pointer::Code:
      case Pointer::Codes:
        return eachCode(value, [&](int64_t code) { checkCode(mark.about, code); });
      case Pointer::Text:
        return eachCode(value, [&](int64_t code) { checkText(code); });
      case Pointer::Icon:
        return eachCode(value, [&](int64_t code) { checkIcon(code); });
      case Pointer::Url:
        return eachText(value, [&](const std::string& text) {
          if (text[0] == '[') return eachText(Json::parse(text), [&](auto& each) { checkUrl(each, mark.about); });
          checkUrl(text, mark.about);
        });
      case Pointer::AppUri:
        return eachText(value, [&](const std::string& uri) {
          if (uri.find("://") == uri.npos) fault(fmt::format("\"{}\" is no address", uri));
        });
      case Pointer::None:
        return;
    }
  }

  const void* find(std::string_view table, int64_t code) {
    auto codes = codes_.find(table);
    if (codes == codes_.end()) return fault(fmt::format("there is no table {}", table)), nullptr;
    auto row = codes->second.find(code);
    if (row == codes->second.end()) return fault(fmt::format("no {} in {}", code, table)), nullptr;
    return row->second;
  }
  void checkCode(std::string_view table, int64_t code) { find(table, code); }

  void checkText(int64_t code) {
    auto* text = static_cast<const LocaleData*>(find("LocaleData", code));
    if (!text) return;
    if (text->koKR.empty() || text->enUS.empty()) fault(fmt::format("text {} lacks Korean or English", code));
    if (placeholders(*text) && !isFilled()) fault(fmt::format("text {} is shown with its placeholders", code));
  }
  bool isFilled() const {
    return std::any_of(std::begin(filled), std::end(filled), [&](auto& text) {
      return found_.table == text.table && place_.find(text.field) != place_.npos;
    });
  }

  void checkIcon(int64_t code) {
    auto* icon = static_cast<const ExtraResourceData*>(find("ExtraResourceData", code));
    if (icon && icon->url.find(".png?v=") == icon->url.npos) fault(fmt::format("icon {} is no picture", code));
  }

  void checkUrl(const std::string& address, std::string_view media) {
    if (address.find("://") == address.npos) return;  // some tables write words for none
    if (!address.starts_with(contentAddress)) return fault(address + " lies elsewhere");
    auto query = address.find('?');
    if (query == address.npos) return fault(address + " has no version");
    auto name = address.substr(contentAddress.size(), query - contentAddress.size());
    for (auto ending : endingsFor(media)) {
      auto variant = std::string(name).insert(std::min(name.rfind('.'), name.size()), ending);
      auto file = files_.find(variant);
      if (file == files_.end())
        fault("no file " + variant);
      else if (file->second.version() != address.substr(query + 1))
        fault("another version of " + variant);
    }
  }
  static std::span<const std::string_view> endingsFor(std::string_view media) {
    static constexpr std::string_view plain[] = {""};
    if (media == Url(Media::ImageByLanguage).about) return languageEndings;
    if (media == Url(Media::ImageBySize).about) return sizeEndings;
    if (media == Url(Media::ImageFrames).about) return frameEndings;
    return plain;
  }

  const std::map<std::string, File>& files_;
  std::map<std::string_view, Codes> codes_;
  std::map<std::string_view, std::vector<int64_t>> twice_;
  TableCheck found_;
  std::string place_;
};

// What screens ask for by a number of their own.
constexpr struct {
  std::string_view table;
  int first, last;
} expected[] = {
    {"ProfileData",           1001, 1001},
    {"ExtraResourceData",     1,    7   },
    {"ExtraResourceData",     10,   10  },
    {"ExtraResourceData",     20,   54  },
    {"ExtraResourceData",     215,  215 },
    {"ExtraResourceData",     253,  253 },
    {"ExtraResourceData",     901,  902 },
    {"ExtraResourceData",     908,  909 },
    {"ExtraResourceData",     1004, 1006},
    {"ExtraResourceData",     1101, 1102},
    {"ExtraResourceData",     1200, 1200},
    {"ExtraResourceData",     1504, 1504},
    {"CommonData",            0,    18  },
    {"CardGradeBonusData",    0,    4   },
    {"CardSellData",          0,    4   },
    {"CardBalanceData",       0,    24  },
    {"CardIntensifyData",     0,    119 },
    {"LeagueWeeklyInfoData",  0,    14  },
    {"MusicBattleCommonData", 100,  104 },
    {"MusicBattleCommonData", 150,  153 },
    {"MusicBattleCommonData", 200,  202 },
    {"MusicBattleCommonData", 204,  235 },
    {"MusicBattleCommonData", 237,  245 },
    {"MusicBattleCommonData", 247,  253 },
    {"MusicBattleCommonData", 255,  255 },
    {"HelpData",              0,    17  },
    {"HelpData",              21,   21  },
    {"CardStoreData",         900,  901 },
};

}  // namespace

std::vector<TableCheck> check(const World& world) {
  Checker checker(world);
  Faults broken = brokenRules(world);
  std::vector<TableCheck> all;
  for (auto& table : RecordTables()) {
    auto& found = all.emplace_back(checker.check(table, world.rows(table.name)));
    for (auto& codes : expected)
      for (int code = codes.first; codes.table == table.name && code <= codes.last; code++)
        if (!checker.has(table.name, code)) found.faults.push_back(fmt::format("no row {}", code));
    for (auto& fault : broken[table.name]) found.faults.push_back(std::move(fault));
    if (found.rows == 0) found.faults.push_back("it is empty");
  }
  return all;
}

}  // namespace demo
