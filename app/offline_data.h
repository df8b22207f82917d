#pragma once
#include "foundation/json.h"

// Canned replies for a build that runs without a game server. Nothing asks for them by itself.
namespace OfflineModeData {

// As the "result" of a real reply; null when there is none.
Json GetResponseResult(std::string_view className, std::string_view methodName);
std::string GetManifest();

std::string GetDictKey(std::string_view className, std::string_view methodName);  // "Store_getBuyCount"
std::string LoadJson(std::string_view name);  // resources/Data/offline/NAME.json; empty, with an error, when absent

}  // namespace OfflineModeData
