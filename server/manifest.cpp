#include "server/manifest.h"

#include <regex>

namespace standin {

namespace {

// In the order of the older form.
constexpr std::string_view members[] = {"ServerUrl",
                                        "TermsVersion",
                                        "MusicRankServerUrl",
                                        "Cryption",
                                        "OfferwallSuffix",
                                        "MaintenanceUrl",
                                        "TesterIp",
                                        "ProbabilityUrl",
                                        "ActiveVersion_Android",
                                        "DateOfBirth",
                                        "TitleBackgroundUrl",
                                        "TitleBackgroundCount",
                                        "TitleBackgroundVideoUrl",
                                        "QuarvAccountDev"};

std::string home(std::string_view path) { return fmt::format("{}{}", homeAddress, path); }

// There, lists hold "|" where others hold commas, and the version is a list too.
std::string commaForm(const Json& manifest) {
  std::string text;
  for (auto name : members) {
    auto& value = manifest[name];
    auto element = value.as<std::string>() ? *value.as<std::string>() : value.text();
    if (name == "ActiveVersion_Android") element = Json(Json::Array{value}).text();
    std::replace(element.begin(), element.end(), ',', '|');
    text += (text.empty() ? "" : ",") + element;
  }
  return text;
}

}  // namespace

Json manifest(const Settings& settings) {
  Json all = Json::Object{
      {"ActiveVersion_Android",   "1.0.0"                                         },
      {"ServerUrl",               home("/api")                                    },
      {"TermsVersion",            "1"                                             },
      {"MusicRankServerUrl",      home("/ranking/")                               },
      {"Cryption",                settings.plainReplies ? "0" : "1"               },
      {"OfferwallSuffix",         ""                                              },
      {"MaintenanceUrl",          settings.maintenance ? home("/maintenance") : ""},
      {"ProbabilityUrl",          home("/pages/odds")                             },
      {"DateOfBirth",             "1"                                             },
      {"TesterIp",                Json::Array{}                                   },
      {"TitleBackgroundUrl",      home("/content/title/{0}.png?v=1")              },
      {"TitleBackgroundCount",    "3"                                             },
      {"TitleBackgroundVideoUrl", home("/content/title/movie.webm?v=1")           },
      {"QuarvAccountDev",         "0"                                             },
  };
  if (auto given = settings.manifest.as<Json::Object>())
    for (auto& [name, value] : *given) all[name] = value;
  return all;
}

std::string manifestText(const Settings& settings) {
  auto all = manifest(settings);
  return settings.commaManifest ? commaForm(all) : all.text();
}

bool isManifestPath(std::string_view path) {
  static const std::regex known(R"(/m/(\w+/(manifest/)?)?(j_)?[\d.]+\.txt)");
  return std::regex_match(path.begin(), path.end(), known);
}

}  // namespace standin
