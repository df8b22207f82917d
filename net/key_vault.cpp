#include "net/key_vault.h"

#include "foundation/log.h"
#include "foundation/types.h"

namespace {

using Vault = std::optional<KeyVault>;

Vault Read() {
  auto text = Resources::text("Data/KeyVaultData.json");
  if (!text) {
    DebugX::LogError("KeyVault is not found.");
    return {};
  }
  Vault vault;
  try {
    vault = fromText<KeyVault>(*text);
  } catch (const JsonError& error) {
    DebugX::LogError("KeyVault is not found. {0}", error);
    return {};
  }
  auto& servers = vault->serverSetting.serverList;
  if (servers.empty()) {
    DebugX::LogWarning("ServerList is Empty.");
    servers = {
        {"Dev",     0, "dev",      false},
        {"DevBeta", 1, "dev_beta", false},
        {"Qa",      2, "qa",       false},
        {"QaBeta",  3, "qa_beta",  false},
        {"QaBeta2", 4, "qa_beta2", false},
        {"Review",  5, "deploy",   false},
        {"Standby", 6, "standby",  false},
        {"Real",    7, "real",     true },
    };
  }
  return vault;
}

const KeyVault::ServerSetting::DataSet& Known(const KeyVault::ServerSetting& setting, int32_t code) {
  static const KeyVault::ServerSetting::DataSet unknown{"", -1, "", false};
  if (auto* server = setting.Find(code)) return *server;
  DebugX::LogWarning("KeyVault: there is no server {0}", code);
  return unknown;
}

std::string PageAddress(const KeyVault::ETCData& data, std::string_view format) {
  std::string project = data.shortProjectName;
  for (char& letter : project) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return Text::Format(format, data.GetLocalCode(), project);
}

}  // namespace

const KeyVault* KeyVault::Instance() {
  static Vault vault;
  if (!vault) vault = Read();
  return vault ? &*vault : nullptr;
}

const KeyVault& KeyVault::Opened() {
  if (auto* vault = Instance()) return *vault;
  throw InvalidOperation("KeyVault is not found.");
}

std::string KeyVault::AdsData::GetMediationAppKey() const {
  if (mediationAppKeyAndroid.empty()) DebugX::LogError("KeyVault: mediationAppKeyAndroid is empty");
  return mediationAppKeyAndroid;
}

std::string KeyVault::AdsData::GetADUnitID(ADType type) const {
  const ADUnitID& unit = androidRelease;
  switch (type) {
    case ADType::Lobby:
      return unit.lobbyID;
    case ADType::Message:
      return unit.messageID;
    case ADType::Reward:
      return unit.rewardID;
    case ADType::NormalCardPack:
      return unit.normalCardPackID;
    case ADType::PremiumCardPack:
      return unit.premiumCardPackID;
    case ADType::GamePlay:
      return unit.gamePlayID;
    case ADType::CardRefresh:
      return unit.cardRefreshID;
    default:
      return "";
  }
}

std::string KeyVault::NetworkControlData::GetManifestURL(bool isRealServer, std::string_view serverCode,
                                                         std::string_view versionString,
                                                         int64_t dateTimeToUnixTimeMs) const {
  if (manifestType == ETC)
    return fmt::format("{}{}/manifest/{}.txt?t={}", manifestHead, serverCode, versionString, dateTimeToUnixTimeMs);
  return fmt::format("{}{}{}{}{}.txt?t={}", manifestHead, isRealServer ? "" : serverCode, isRealServer ? "" : "/",
                     manifestType == TESMER ? "j_" : "", versionString, dateTimeToUnixTimeMs);
}

std::string KeyVault::ETCData::GetLocalCode() const {
  const std::tuple<std::string_view, bool> pages[] = {
      {"ar",    isArabicLanguage  },
      {"zh",    isChineseLanguage },
      {"zh-TW", isChineseLanguage },
      {"id",    true              },
      {"ja",    isJapaneseLanguage},
      {"ko",    true              },
      {"pt",    true              },
      {"es",    true              },
      {"th",    true              },
      {"tr",    isTurkishLanguage },
  };
  for (std::string language = App::language(); auto& [code, exists] : pages)
    if (code == language && exists) return language;
  return "en";
}

std::string KeyVault::ETCData::GetTosUrl() const { return PageAddress(*this, tosURL); }
std::string KeyVault::ETCData::GetTermsUrl() const { return PageAddress(*this, termsURL); }
std::string KeyVault::ETCData::GetPrivacyUrl() const { return PageAddress(*this, privacyURL); }
std::string KeyVault::ETCData::GetPrivacyPolicyUrl() const { return PageAddress(*this, privacyPolicyURL); }

std::string KeyVault::ETCData::GetRegisterUrl(int32_t serverType) const {
  return Text::Format(registerURL, ServerSettingInfo().IsRealServer(serverType) ? "" : "stage.", GetLocalCode());
}

const KeyVault::ServerSetting::DataSet* KeyVault::ServerSetting::Find(int32_t code) const {
  auto found = std::ranges::find(serverList, code, &DataSet::code);
  return found == serverList.end() ? nullptr : &*found;
}

bool KeyVault::ServerSetting::IsRealServer(int32_t code) const { return Known(*this, code).isRealServer; }
std::string KeyVault::ServerSetting::GetName(int32_t code) const { return Known(*this, code).name; }
std::string KeyVault::ServerSetting::GetServerCode(int32_t code) const { return Known(*this, code).serverCode; }

int32_t KeyVault::ServerSetting::GetRealServerCode() const {
  auto found = std::ranges::find(serverList, true, &DataSet::isRealServer);
  if (found != serverList.end()) return found->code;
  DebugX::LogWarning("KeyVault: no server is marked as the live one");
  return -1;
}
