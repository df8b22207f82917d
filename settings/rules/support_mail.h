#pragma once
#include "engine/std.h"

// Who writes to the support, and from which device.
struct SupportMail {
  std::string system, device, language, version, nickname;
  int64_t playerID = 0;
};

// The link that opens the player's mail program. `body` has places for the facts, from {0} on.
std::string MailLink(const std::string& address, const std::string& subject, const std::string& body,
                     const SupportMail&);

std::string LanguageInEnglish(std::string_view code);  // "ko": "Korean"
