#include "net/server_set.h"

#include "foundation/log.h"
#include "net/key_vault.h"

std::string ServerSetManager::serverName() { return preferences().getText("ServerSetName"); }
int32_t ServerSetManager::serverValue() { return preferences().getInt("ServerSetValue", -1); }
std::string ServerSetManager::serverCustomApiURL() { return preferences().getText("ServerSetCustomApiURL"); }
std::string ServerSetManager::serverCustomMusicRankingURL() {
  return preferences().getText("ServerSetCustomMusicRankingURL");
}
bool ServerSetManager::IgnoreServerMaintenance() { return preferences().getInt("IgnoreServerMaintenanceValue") == 1; }

void ServerSetManager::Init(int32_t server, const std::string& serverUrl, const std::string& rankingUrl,
                            CheckInfo checkInfo, const std::function<void()>& selectHandler) {
  static int64_t lastChoice = -1;
  if (std::exchange(lastChoice, Time::frame()) == Time::frame()) {  // a second tap on the popup's button
    DebugX::LogWarning("ServerSetManager already exsist");
    return;
  }
  auto* chosen = KeyVault::ServerSettingInfo().Find(server);
  if (!chosen) {
    DebugX::LogWarning("ServerSetManager: there is no server {0}", server);
    return;
  }
  auto& kept = preferences();
  kept.setText("ServerSetName", chosen->name);
  kept.setInt("ServerSetValue", chosen->code);
  kept.setText("ServerSetCustomApiURL", serverUrl);
  kept.setText("ServerSetCustomMusicRankingURL", checkInfo.useRankingUrl ? rankingUrl : "");
  kept.setInt("IgnoreServerMaintenanceValue", checkInfo.ignoreMaintenance);
  kept.save();
  if (selectHandler) selectHandler();
}
