#pragma once
#include "engine/std.h"

// The server that a developer chose, kept on the device. Players have none.
namespace ServerSetManager {

std::string serverName();
int32_t serverValue();             // its code in the key vault's list; -1: none chosen yet
std::string serverCustomApiURL();  // these two take the place of the manifest's unless empty
std::string serverCustomMusicRankingURL();
bool IgnoreServerMaintenance();  // goes through the servers' maintenance port

struct CheckInfo {
  bool useRankingUrl = false, ignoreMaintenance = false;
};
// Keeps a choice, then calls back. With a server that isn't in the list it does neither.
void Init(int32_t server, const std::string& serverUrl, const std::string& rankingUrl, CheckInfo,
          const std::function<void()>& selectHandler);

}  // namespace ServerSetManager
