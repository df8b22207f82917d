#include "net/version.h"

#include "foundation/log.h"
#include "foundation/string.h"
#include "net/client.h"
#include "net/key_vault.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "ui/ports.h"

namespace {

struct State {
  std::optional<VersionControl::BuildConfig> config;
  std::optional<int32_t> redirectedServer, displayedServer;
  bool isDateOfBirth = false;
} state;

constexpr std::string_view lastVersionKey = "swlkqswjsjhzme";
std::string DateOfBirthKey() { return "DateOfBirth_" + std::to_string(NetPorts::UserObjectID()); }

VersionControl::BuildConfig ReadConfig() {
  auto text = Resources::text("Data/build.json");
  if (!text) return {};
  try {
    return fromText<VersionControl::BuildConfig>(*text);
  } catch (const JsonError& error) {
    DebugX::LogError("Data/build.json: {0}", error);
    return {};
  }
}

std::string_view NameOf(VersionControl::GAME_TYPE type) {
  static constexpr std::string_view names[] = {"olvane",     "tesmer",  "corvint",  "pardeux", "halvo",    "drelmar",
                                               "thevimbrel", "marvik",  "tollaris", "kelmora", "venhallo", "orvessa",
                                               "pimmerel",   "zandrel", "faywick",  "norrith", "olvanecn"};
  return size_t(type) < std::size(names) ? names[type] : "";
}

void FillPorts() {
  UIPorts::ServerNow = &TimeControl::CurrentTime;
  if (auto* vault = KeyVault::Instance()) {
    UIPorts::sequentialRequestHeader = vault->etcData.sequentialRequestHeader;
    UIPorts::apiHeader = vault->quarvAccountAPIData.apiHeader;
  }
}

std::array<int, 3> PartsOf(std::string_view version) {
  std::array<int, 3> parts{};
  std::string_view rest = version;
  for (int& part : parts) {
    std::string_view text = rest.substr(0, rest.find('.'));
    auto number = StringExtension::TryParse<int>(text);
    if (!number) throw std::invalid_argument(fmt::format("\"{}\" is no version", version));
    part = *number;
    if (text.size() == rest.size()) break;
    rest.remove_prefix(text.size() + 1);
  }
  return parts;
}

}  // namespace

const JsonFields& VersionControl::BuildConfig::Fields() {
  static const JsonFields list = jsonFields<BuildConfig>({
      {"buildNumber",         &BuildConfig::buildNumber        },
      {"versionBuiltIn",      &BuildConfig::versionBuiltIn     },
      {"gameType",            &BuildConfig::gameType           },
      {"serverType",          &BuildConfig::serverType         },
      {"useSelectableServer", &BuildConfig::useSelectableServer},
      {"buildLanguage",       &BuildConfig::buildLanguage      },
      {"channel",             &BuildConfig::channel            },
      {"useChannel",          &BuildConfig::useChannel         },
      {"trackingType",        &BuildConfig::trackingType       },
      {"trackingDebugMode",   &BuildConfig::trackingDebugMode  }
  });
  return list;
}

void VersionControl::Open() {
  FillPorts();
  ClearRedirectServerDatas();
  state.config = ReadConfig();
  if (VersionCode() != LastVersionCode()) preferences().setInt(lastVersionKey, VersionCode());
}

const VersionControl::BuildConfig& VersionControl::Config() {
  if (!state.config) state.config = ReadConfig();
  return *state.config;
}

std::string VersionControl::TrackingTypeString() {
  return TrackingTypeValue() == Real ? "real" : TrackingTypeValue() == Dev ? "dev" : "none";
}

void VersionControl::RedirectServer(int32_t serverType) { state.redirectedServer = state.displayedServer = serverType; }
void VersionControl::ClearRedirectServerDatas() { state.redirectedServer.reset(); }
void VersionControl::ClearDisplayRedirectServerDatas() { state.displayedServer.reset(); }

int32_t VersionControl::ServerType() { return state.redirectedServer.value_or(Config().serverType); }
std::string VersionControl::ServerCode() { return KeyVault::ServerSettingInfo().GetServerCode(ServerType()); }
std::string VersionControl::DisplayServerCode() {
  return KeyVault::ServerSettingInfo().GetName(state.displayedServer.value_or(Config().serverType));
}

std::string VersionControl::VersionString() { return App::version(); }
int32_t VersionControl::VersionCode() { return NetPorts::BundleVersionCode(); }
int32_t VersionControl::LastVersionCode() { return preferences().getInt(lastVersionKey); }
int32_t VersionControl::VersionClientApi() { return Client::apiVersion; }
int32_t VersionControl::VersionClientAsset() { return Client::assetVersion(); }

bool VersionControl::IsLessVersion(std::string_view cutlineVersion) {
  return PartsOf(VersionString()) < PartsOf(cutlineVersion);
}

std::string VersionControl::VersionStringDistribution() { return VersionString(); }

std::string VersionControl::VersionStringDevelopment() {
  return fmt::format("{}-{}.{}.{}.{}.{}.{}-tk-{}{}", NameOf(GetGameType()), VersionString(), BuildNumber(),
                     VersionCode(), VersionBuiltIn(), VersionClientApi(),
                     IsSelectableServer() ? "select" : DisplayServerCode(), TrackingTypeString(),
                     TrackingDebug() ? "-debug" : "");
}

int32_t VersionControl::DateOfBirth() { return preferences().getInt(DateOfBirthKey()); }
void VersionControl::SetDateOfBirth(int32_t version) {
  preferences().setInt(DateOfBirthKey(), version);
  state.isDateOfBirth = true;
}
bool VersionControl::IsDateOfBirth() { return state.isDateOfBirth; }
void VersionControl::SetIsDateOfBirth(bool answered) { state.isDateOfBirth = answered; }
void VersionControl::CheckDateOfBirth(int32_t version) { state.isDateOfBirth = version == DateOfBirth(); }
