#include "tools/demo/check.h"

#include <charconv>

#include "data/marks.h"
#include "data/records/ar.h"
#include "data/records/attendance.h"
#include "data/records/battle.h"
#include "data/records/core.h"
#include "data/records/event.h"
#include "data/records/help.h"
#include "data/records/mission.h"
#include "data/records/music.h"

namespace demo {

namespace {

Json valueOf(const void* record, const JsonField& field) {
  Json value;
  JsonBuilder builder(value);
  field.kind->tell(static_cast<const char*>(record) + field.offset, builder);
  return value;
}

void eachText(const Json& value, const std::function<void(const std::string&)>& take) {
  if (auto* text = value.as<std::string>(); text && !text->empty()) take(*text);
  if (auto* list = value.as<Json::Array>())
    for (auto& element : *list) eachText(element, take);
}

// Codes stand as numbers, as texts, in lists of these, or as a JSON array inside a text. 0 and -1 name nothing.
void eachCode(const Json& value, const std::function<void(int64_t)>& take) {
  if (auto* code = value.as<int64_t>(); code && *code != 0 && *code != -1) take(*code);
  if (auto* list = value.as<Json::Array>())
    for (auto& element : *list) eachCode(element, take);
  if (auto* text = value.as<std::string>(); text && !text->empty()) eachCode(Json::parse(*text), take);
}

using Codes = std::unordered_map<int64_t, const void*>;  // with their rows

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
    if (text && (text->koKR.empty() || text->enUS.empty())) fault(fmt::format("text {} lacks Korean or English", code));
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
    {"HelpData",              0,    17  },
    {"HelpData",              21,   21  },
    {"CardStoreData",         900,  901 },
};

// What the marks don't say: numbers that several rows share, and lists inside of texts.
class Joins {
 public:
  explicit Joins(const World& world) : world_(world) {
    auto events = numbers(&EventManagementData::eventCode);
    each<CollectEventData>([&](auto& event) { need(events, event.code64, "event"); });
    each<EventMissionData>([&](auto& mission) { need(events, mission.eventCode, "event"); });

    auto sheets = numbers(&EventAttendanceData::attendanceGroup);
    each<AttendanceManagementData>([&](auto& sheet) {
      if (sheet.attendanceGroup) need(sheets, *sheet.attendanceGroup, "days of the sheet");
    });
    auto questions = numbers(&ARQuizData::group);
    each<ARData>([&](auto& seen) {
      if (seen.quizGroupCode) need(questions, *seen.quizGroupCode, "questions of the group");
    });
    std::set<int64_t> battleSongs;
    for (auto& song : world.all<MusicData>())
      if (song->isMusicBattle) battleSongs.insert(song->code);
    each<MusicBattleSeasonData>([&](auto& season) {
      for (int16_t song : fromText<std::vector<int16_t>>(season.musicCode)) need(battleSongs, song, "battle song");
    });
    std::set<int64_t> texts;
    for (auto& text : world.all<LocaleData>()) texts.insert(text->code32);
    each<HelpData>([&](auto& topic) {
      for (auto* contents : {&topic.contentsKR, &topic.contentsUS})
        eachPage(Json::parse(*contents), [&](const Json& page) {
          eachCode(page["description"], [&](int64_t code) { need(texts, code, "text"); });
          eachText(page["image"], [&](auto& address) {
            auto name = address.substr(0, address.find('?')).substr(contentAddress.size());
            if (!world.files.contains(name)) faults[table_].push_back("no file " + name);
          });
        });
    });
  }
  std::map<std::string_view, std::vector<std::string>> faults;  // by table

 private:
  template <class Record, class Number>
  std::set<int64_t> numbers(Number Record::* member) {
    std::set<int64_t> all;
    for (auto& row : world_.all<Record>()) all.insert((*row).*member);
    return all;
  }
  template <class Record, class Visit>
  void each(Visit visit) {
    table_ = kinds::nameOf<Record>();
    for (auto& row : world_.all<Record>()) visit(*row);
  }
  static void eachPage(const Json& pages, const std::function<void(const Json&)>& visit) {
    if (auto* list = pages.as<Json::Array>())
      for (auto& page : *list) visit(page);
  }
  void need(const std::set<int64_t>& known, int64_t number, std::string_view what) {
    if (!known.contains(number)) faults[table_].push_back(fmt::format("no {} {}", what, number));
  }

  const World& world_;
  std::string_view table_;
};

}  // namespace

std::vector<TableCheck> check(const World& world) {
  Checker checker(world);
  Joins joins(world);
  std::vector<TableCheck> all;
  for (auto& table : RecordTables()) {
    auto& found = all.emplace_back(checker.check(table, world.rows(table.name)));
    for (auto& codes : expected)
      for (int code = codes.first; codes.table == table.name && code <= codes.last; code++)
        if (!checker.has(table.name, code)) found.faults.push_back(fmt::format("no row {}", code));
    for (auto& fault : joins.faults[table.name]) found.faults.push_back(std::move(fault));
    if (found.rows == 0) found.faults.push_back("it is empty");
  }
  return all;
}

}  // namespace demo
