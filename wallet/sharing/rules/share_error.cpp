#include "wallet/sharing/rules/share_error.h"

#include "foundation/string.h"

void CheckResult(ShareResult& result) {
  if (!result.error || result.error->code != -1) return;
  std::istringstream words(result.error->message);
  constexpr std::string_view sign = "Code=";
  for (std::string word; words >> word;) {
    if (word.find(sign) == word.npos) continue;
    result.error->code = StringExtension::TryParse<int32_t>(word.substr(sign.size())).value_or(-1);
    if (result.error->code != -1) return;
  }
}
