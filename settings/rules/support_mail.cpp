#include "settings/rules/support_mail.h"

#include "foundation/format.h"
#include "foundation/string.h"

std::string MailLink(const std::string& address, const std::string& subject, const std::string& body,
                     const SupportMail& mail) {
  auto text = Text::Format(body, mail.system, mail.device, mail.language, mail.version, mail.nickname, mail.playerID);
  return fmt::format("mailto:{}?subject={}&body={}", address, StringExtension::EscapeURL(subject),
                     StringExtension::EscapeURL(text));
}

std::string LanguageInEnglish(std::string_view code) {
  constexpr std::pair<std::string_view, std::string_view> names[] = {
      {"ko", "Korean"    },
      {"en", "English"   },
      {"es", "Spanish"   },
      {"pt", "Portuguese"},
      {"id", "Indonesian"},
      {"zh", "Chinese"   },
      {"ja", "Japanese"  },
      {"th", "Thai"      },
      {"de", "German"    },
      {"fr", "French"    },
  };
  auto known = std::ranges::find(names, code.substr(0, 2), [](auto& each) { return each.first; });
  return std::string(known == std::end(names) ? code : known->second);
}
