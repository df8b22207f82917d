#pragma once
#include "engine/std.h"

// A small text beside the game server: where its API is, which app it takes, and what else may change without a new
// build. Read at every start; the values stay until the next one.
class ServerManifest {
 public:
  struct Values {
    std::string offerwallSuffix;
    std::string maintenanceUrl;  // of the page shown during maintenance; empty: there is none
    std::string probabilityUrl;
    std::string musicRankingAddress;
    std::string titleBackgroundUrl;  // "{0}": number of the picture
    int32_t titleBackgroundCount = 0;
    std::string titleBackgroundVideoUrl;
    std::vector<std::string> testerIps;  // let past a maintenance
    int32_t versionOfDateOfBirth = 0;
    bool isQuarvAccountDev = false;
  };
  static Values& Current();

  // Takes the text's values in, those of the client included. Throws when it is unreadable, or lacks what is required;
  // what it has taken until then stays.
  enum class Advice { GoOn, UpdateApp };
  static Advice Read(const std::string& text);

  // The player has accepted the terms and the privacy policy as they are now.
  static bool IsTermsAndPolicy();
  static void SetTermsAndPolicy(bool accepted);
};
