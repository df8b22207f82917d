/*
 * Turns the text of a manifest into ServerManifest::Values and into the client's endpoint and
 * decryption flag. The text is either a JSON object or a comma list; Parse() stores it in the
 * file-wide state, and Find() hides which form it was from the helpers built on it. Read() has to
 * parse first, then takes the values over one by one. There is no rollback when a step throws.
 */
#include "net/manifest.h"

#include "foundation/log.h"
#include "foundation/record.h"
#include "foundation/string.h"
#include "net/client.h"
#include "net/server_set.h"
#include "net/version.h"

namespace {

// An entry inserted in the middle would shift the later fields of every comma list, so new ones
// belong right before Max, which also sizes the array of the JSON form.
enum MANIFEST : size_t {  // also the places in the form that is a comma list
  ServerUrl,
  TermsVersion,
  MusicRankServerUrl,
  Cryption,
  OfferwallSuffix,
  MaintenanceUrl,
  TesterIp,
  ProbabilityUrl,
  ActiveVersion,
  DateOfBirth,
  TitleBackgroundUrl,
  TitleBackgroundCount,
  TitleBackgroundVideoUrl,
  QuarvAccountDev,
  Max
};

using Value = std::optional<std::string>;

// Each value is optional so that an absent key can be told from an empty text: Require() throws
// only for the former. The testers have a member of their own because JSON gives them as a list.
struct ManifestJsonInfo {
  std::array<Value, Max> values;
  std::optional<std::vector<std::string>> testerIp;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<ManifestJsonInfo>({
        {"ServerUrl", &ManifestJsonInfo::values, ServerUrl},
        {"TermsVersion", &ManifestJsonInfo::values, TermsVersion},
        {"MusicRankServerUrl", &ManifestJsonInfo::values, MusicRankServerUrl},
        {"Cryption", &ManifestJsonInfo::values, Cryption},
        {"OfferwallSuffix", &ManifestJsonInfo::values, OfferwallSuffix},
        {"MaintenanceUrl", &ManifestJsonInfo::values, MaintenanceUrl},
        {"TesterIp", &ManifestJsonInfo::testerIp},
        {"ProbabilityUrl", &ManifestJsonInfo::values, ProbabilityUrl},
        {"ActiveVersion_Android", &ManifestJsonInfo::values, ActiveVersion},
        {"DateOfBirth", &ManifestJsonInfo::values, DateOfBirth},
        {"TitleBackgroundUrl", &ManifestJsonInfo::values, TitleBackgroundUrl},
        {"TitleBackgroundCount", &ManifestJsonInfo::values, TitleBackgroundCount},
        {"TitleBackgroundVideoUrl", &ManifestJsonInfo::values, TitleBackgroundVideoUrl},
        {"QuarvAccountDev", &ManifestJsonInfo::values, QuarvAccountDev}
    });
    return list;
  }
};

struct State {
  std::optional<ManifestJsonInfo> manifestInfo;  // wins: it stays in force when a later manifest is a comma list
  std::vector<std::string> manifestArray;
  ServerManifest::Values values;
} state;

void Parse(const std::string& text) {
  try {
    // Reading into an optional lets the text "null" come through as nothing, which is then treated
    // like a text that isn't JSON.
    auto info = fromText<std::optional<ManifestJsonInfo>>(text);
    if (!info) throw JsonError("null");
    state.manifestInfo = std::move(info);
  } catch (const JsonError& error) {
    DebugX::LogWarning("The manifest is no JSON, so it is read as a list: {0}", error);
    state.manifestArray.clear();
    std::istringstream in(text);
    // An empty field keeps its place: "a,,b" gives "a", "" and "b", so b is still field 2. A comma
    // at the very end adds no field.
    for (std::string element; std::getline(in, element, ',');) state.manifestArray.push_back(element);
  }
}

// Nothing: the JSON form lacks the key.
Value Find(MANIFEST type) {
  // In the JSON form the testers answer "" here, since Testers() reads them from their own member.
  if (state.manifestInfo) return type == TesterIp ? "" : state.manifestInfo->values[type];
  // A list that is too short gives "" and not nothing, so Require() doesn't throw for this form.
  return type < state.manifestArray.size() ? state.manifestArray[type] : "";
}
std::string Get(MANIFEST type) { return Find(type).value_or(""); }
std::string Require(MANIFEST type, std::string_view name) {
  if (auto text = Find(type)) return *text;
  throw std::invalid_argument(fmt::format("the manifest lacks {}", name));
}

// Whoever writes the comma form by hand ends it with a line break.
std::optional<int32_t> ToNumber(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  // For " 12\r\n" this leaves "12\r\n", and the next line cuts it to "12". In a text of blanks
  // alone find_first_not_of() gives npos, which min() limits to the size.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return StringExtension::TryParse<int32_t>(text.substr(0, text.find_last_not_of(blanks) + 1));
}
int32_t GetNumber(MANIFEST type, int32_t otherwise = 0) { return ToNumber(Get(type)).value_or(otherwise); }

// A list in the comma form: ["1.2.0"|"1.1.0"]
std::vector<std::string> ListIn(std::string text) {
  // The bar stands in for the comma because Parse() has already split the text at commas. With
  // them back, the text is a JSON list.
  std::ranges::replace(text, '|', ',');
  return text.empty() ? std::vector<std::string>() : fromText<std::vector<std::string>>(text);
}

// The JSON form has a single version, the comma form a list whose first element counts. Empty
// means that no version is demanded.
std::string LeastVersion() {
  if (state.manifestInfo) return Get(ActiveVersion);
  auto versions = ListIn(Get(ActiveVersion));
  return versions.empty() ? "" : versions[0];
}

std::string ThroughMaintenancePort(std::string url) {
  constexpr std::string_view end = ".com/";
  for (size_t at = 0; (at = url.find(end, at)) != url.npos; at += end.size()) {
    bool isLast = at + end.size() == url.size();
    // ".com/v1/" becomes ".com:8001/v1/", but a ".com/" that ends the address becomes ".com:8001",
    // without the slash.
    url.replace(at, end.size(), isLast ? ".com:8001" : ".com:8001/");
  }
  return url;
}

std::string ApiAddress() {
  std::string url = Require(ServerUrl, "ServerUrl");
  if (url.find("http://") == url.npos && url.find("https://") == url.npos) url = "http://" + url;
  if (VersionControl::IsSelectableServer() && ServerSetManager::IgnoreServerMaintenance())
    url = ThroughMaintenancePort(url);
  std::string chosen = ServerSetManager::serverCustomApiURL();
  // The custom address is used as it stands, with neither scheme nor port added. ServerUrl is
  // required even then, as it was read first.
  return chosen.empty() ? url : chosen;
}

// New terms have to be accepted anew.
void CheckTerms() {
  int32_t version = GetNumber(TermsVersion, -1), known = preferences().getInt("TermsVersion", -1);
  // -1 stands for no known version. With 3 stored and 4 in the manifest, the acceptance is
  // withdrawn and 4 stored; the next start with 4 returns here.
  if (known != -1 && known == version) return;
  ServerManifest::SetTermsAndPolicy(false);
  preferences().setInt("TermsVersion", version);
}

std::string PageAddress(MANIFEST type, std::string_view name) {  // "none" and the like stand for no page
  std::string url = Require(type, name);
  return url.size() <= 4 ? "" : url;
}

std::vector<std::string> Testers() {
  if (!state.manifestInfo) return ListIn(Get(TesterIp));
  if (!state.manifestInfo->testerIp) throw std::invalid_argument("the manifest lacks TesterIp");
  return *state.manifestInfo->testerIp;
}

}  // namespace

ServerManifest::Values& ServerManifest::Current() { return state.values; }

ServerManifest::Advice ServerManifest::Read(const std::string& text) {
  Parse(text);
  std::string least = LeastVersion();
  auto advice = !least.empty() && VersionControl::IsLessVersion(least) ? Advice::UpdateApp : Advice::GoOn;
  // An outdated app still takes in everything below, because a maintenance page has precedence
  // over the request to update.
  Client::endpoint = ApiAddress();
  CheckTerms();

  auto& values = state.values;
  std::string ranking = ServerSetManager::serverCustomMusicRankingURL();
  values.musicRankingAddress = ranking.empty() ? Get(MusicRankServerUrl) : ranking;
  Client::isDecrypted = GetNumber(Cryption) != 0;
  values.offerwallSuffix = Get(OfferwallSuffix);
  values.maintenanceUrl = PageAddress(MaintenanceUrl, "MaintenanceUrl");
  auto dateOfBirth = ToNumber(Require(DateOfBirth, "DateOfBirth"));
  if (!dateOfBirth) throw std::invalid_argument("the manifest's DateOfBirth is no number");
  values.versionOfDateOfBirth = *dateOfBirth;
  // An empty JSON list, or [] in the comma form, leaves the earlier addresses in force; only a
  // comma form with nothing in that field clears them.
  if (auto testers = Testers(); !testers.empty() || (!state.manifestInfo && Get(TesterIp).empty()))
    values.testerIps = testers;
  values.probabilityUrl = PageAddress(ProbabilityUrl, "ProbabilityUrl");
  values.isQuarvAccountDev = GetNumber(QuarvAccountDev) != 0;
  values.titleBackgroundUrl = Get(TitleBackgroundUrl);
  values.titleBackgroundCount = GetNumber(TitleBackgroundCount);
  values.titleBackgroundVideoUrl = Get(TitleBackgroundVideoUrl);
  return advice;
}

// Both functions must use the same key, and another key would make players accept again. The
// boolean is stored as 1 or 0.
bool ServerManifest::IsTermsAndPolicy() { return preferences().getInt("vrraveawerbawawve") == 1; }
void ServerManifest::SetTermsAndPolicy(bool accepted) { preferences().setInt("vrraveawerbawawve", accepted); }
