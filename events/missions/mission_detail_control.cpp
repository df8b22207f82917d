/*
 * Keeps what missions ask for by code, with each script parsed into named whole numbers. Open
 * parses the scripts of the rows in storage; SetInfoConditions puts later values in their place
 * through the same ValuesOf. A script that can't be used leaves the condition without values and
 * logs a warning, so loading goes on.
 */
#include "events/missions/mission_detail_control.h"

#include "data/ports.h"
#include "foundation/log.h"

namespace {

std::map<int16_t, Shared<MissionDetailControl::Data>> conditions;

const ContentControl control{"MissionDetailControl", &MissionDetailControl::Open, &MissionDetailControl::Close};

}  // namespace

void MissionDetailControl::Open() {
  Close();
  for (auto row : Storage<int16_t, MissionDetailData>::Values()) {
    auto& data = conditions[row->code] = std::make_shared<Data>(Data{row, {}});
    data->SetConditions(row->conditionScript);
  }
}
void MissionDetailControl::Close() { conditions.clear(); }

Shared<MissionDetailControl::Data> MissionDetailControl::GetData(int16_t code) {
  auto found = conditions.find(code);
  return found == conditions.end() ? nullptr : found->second;
}

MissionDetailControl::Values MissionDetailControl::ValuesOf(const Json& script) {
  Values values;
  auto* object = script.as<Json::Object>();
  bool isSound = object != nullptr;
  if (object)
    for (auto& [name, value] : *object) {
      auto* number = value.as<int64_t>();
      // One value that is no whole number spoils the whole object: {"music": 12, "difficult": "x"}
      // gives no values at all, not music alone.
      isSound = isSound && number;
      if (number) values[name] = int32_t(*number);
    }
  if (isSound) return values;
  DebugX::LogWarning("A mission's conditions are no object of whole numbers: {0}", script.text());
  return {};
}

void MissionDetailControl::Data::SetConditions(const std::string& script) {
  data->conditionScript = script;
  Conditions.clear();
  // An empty script stands for no conditions, so it never reaches the parser and causes no
  // warning.
  if (script.empty()) return;
  try {
    Conditions = ValuesOf(Json::parse(script));
  } catch (const JsonError& wrong) {
    DebugX::LogWarning("The condition {0} can't be read: {1}", Code(), wrong.what());
  }
}

void MissionDetailControl::Data::SetInfoConditions(const Json& script, bool setDetailConditionScript) {
  if (script.isNull()) return;
  // With the flag, the text also replaces the script in the row that data points to, not just the
  // parsed values here.
  if (setDetailConditionScript) data->conditionScript = script.text();
  Conditions = ValuesOf(script);
}
