#pragma once
#include "data/game_config.h"
#include "engine/math.h"

// The game's settings: the shipped ones, then those that were downloaded.
namespace ConfigControl {

void Open();  // the shipped ones; the download replaces all of them at once

// The setting, or the default with a warning in the log. A number may be stored as a whole or a real one; a whole one
// is cut from a real one. A colour is RRGGBBAA, as a number or as hexadecimal digits.
int32_t GetSafe(int32_t byDefault, GameConfig key);
int64_t GetSafe(int64_t byDefault, GameConfig key);
int16_t GetSafe(int16_t byDefault, GameConfig key);
float GetSafe(float byDefault, GameConfig key);
double GetSafe(double byDefault, GameConfig key);
bool GetSafe(bool byDefault, GameConfig key);
std::string GetSafe(const std::string& byDefault, GameConfig key);
std::string GetSafe(const char* byDefault, GameConfig key);  // else a literal would count as yes
Color32 GetSafe(Color32 byDefault, GameConfig key);

// Only when it is stored as just that.
float GetSafeValue(float byDefault, GameConfig key);
int32_t GetSafeValue(int32_t byDefault, GameConfig key);
bool IsFloatHasValue(GameConfig key);    // these two throw InvalidOperation
bool IsIntegerHasValue(GameConfig key);  // while no table is open

}  // namespace ConfigControl
