#include "stage/rules/hidden_game_condition.h"

#include "foundation/log.h"
#include "foundation/script.h"
#include "foundation/string.h"
#include "stage/game_results.h"

namespace {

using Condition = HiddenGameCondition;
using enum Condition::CONDITION_TYPE;

enum class Holds { Text, YesNo, Range, Codes, ShortCodes };
struct Kind {
  std::string_view keyword;
  Holds holds;
};
constexpr Kind allKinds[] = {
    // by CONDITION_TYPE
    {"ComposerContains",        Holds::Text      },
    {"ComposerEqual",           Holds::Text      },
    {"ChallengeMission",        Holds::YesNo     },
    {"ChallengeCountMinMax",    Holds::Range     },
    {"CardGradeMinMax",         Holds::Range     },
    {"JudgementMissMinMax",     Holds::Range     },
    {"JudgementGoodMinMax",     Holds::Range     },
    {"JudgementPerfectMinMax",  Holds::Range     },
    {"JudgementSPerfectMinMax", Holds::Range     },
    {"ScoreMinMax",             Holds::Range     },
    {"MaxComboMinMax",          Holds::Range     },
    {"Groups",                  Holds::Codes     },
    {"Musics",                  Holds::ShortCodes},
};

template <std::integral T>
Condition::Codes ParseNumbers(std::string_view text) {
  Condition::Codes numbers;
  for (auto part : StringExtension::Split(text, ",")) {
    auto number = StringExtension::TryParse<T>(part);
    if (!number) throw std::invalid_argument(fmt::format("\"{}\" is no number", part));
    numbers.push_back(*number);
  }
  return numbers;
}

bool ParseYesNo(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  if (text != "true" && text != "false") throw std::invalid_argument(fmt::format("\"{}\" isn't True or False", text));
  return text == "true";
}

Condition::MinMax ParseRange(std::string_view text) {
  auto bounds = ParseNumbers<int32_t>(text);
  if (bounds.size() < 2) throw std::invalid_argument(fmt::format("\"{}\" isn't a range", text));
  return {bounds[0], bounds[1]};
}

Condition Parse(const SimpleScriptParser::Data& line) {
  auto kind = std::ranges::find(allKinds, line.keyword, &Kind::keyword);
  if (kind == std::end(allKinds)) throw std::invalid_argument("HIDDENGAME_NOT_FOUND_CONDITION:" + line.keyword);
  auto type = Condition::CONDITION_TYPE(kind - allKinds);
  switch (kind->holds) {
    case Holds::Text:
      return {type, line.value};
    case Holds::YesNo:
      return {type, ParseYesNo(line.value)};
    case Holds::Range:
      return {type, ParseRange(line.value)};
    case Holds::Codes:
      return {type, ParseNumbers<int32_t>(line.value)};
    case Holds::ShortCodes:
      return {type, ParseNumbers<int16_t>(line.value)};
  }
  throw std::logic_error("a condition without a value");
}

bool IsIn(const Condition::MinMax& range, int32_t value) {
  return float(range.min) <= float(value) && float(value) <= float(range.max);
}

}  // namespace

bool HiddenGameCondition::Test(const Play& play) const {
  auto& r = play.results;
  auto is = [this](int32_t value) { return IsIn(std::get<MinMax>(Value), value); };
  auto lists = [this](int32_t code) { return std::ranges::count(std::get<Codes>(Value), code) > 0; };
  switch (Type) {
    case ComposerContains:
      return play.music.IsContainsComposer(std::get<std::string>(Value));
    case ComposerEqual:
      return play.music.Composer() == std::get<std::string>(Value);
    case ChallengeMission:
      return r.IsChallengeMode == std::get<bool>(Value);
    case ChallengeCountMinMax:
      return is(play.challengeCount);
    case CardGradeMinMax:
      return std::ranges::any_of(r.CardScoresWithExistsCard,
                                 [&](auto& row) { return is(int32_t(row.CardItem->Grade())); });
    case JudgementMissMinMax:
      return is(r.MissCount);
    case JudgementGoodMinMax:
      return is(r.GoodCount);
    case JudgementPerfectMinMax:
      return is(r.PerfectCount);
    case JudgementSPerfectMinMax:
      return is(r.SPerfectCount);
    case ScoreMinMax:
      return is(r.TotalScore);
    case MaxComboMinMax:
      return is(r.MaxCombo);
    case Groups:
      return lists(play.music.GroupCode());
    case Musics:
      return lists(play.music.Code());
  }
  return false;
}

std::string HiddenGameCondition::ToString() const {
  struct {
    std::string operator()(const std::string& text) { return fmt::format("Value:{}", text); }
    std::string operator()(bool isSo) { return fmt::format("Value:{}", isSo ? "True" : "False"); }
    std::string operator()(const MinMax& range) { return fmt::format("Min:{}, Max:{}", range.min, range.max); }
    std::string operator()(const Codes& codes) {
      std::string text = "Values:";
      for (auto code : codes) text += fmt::format("{},", code);
      return text;
    }
  } valueText;
  return fmt::format("{{Type:{}, {}}}", allKinds[size_t(Type)].keyword, std::visit(valueText, Value));
}

std::vector<HiddenGameCondition> ParseHiddenGameConditions(std::string_view script) {
  std::vector<HiddenGameCondition> conditions;
  for (auto& line : SimpleScriptParser::Parse(script)) try {
      conditions.push_back(Parse(line));
    } catch (const std::invalid_argument& error) {
      DebugX::LogWarning("the condition \"{0}={1}\" doesn't count: {2}", line.keyword, line.value, error.what());
    }
  return conditions;
}
