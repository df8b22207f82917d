#include "wallet/sharing/share_hashtag_control.h"

#include "app/texts/locale.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "net/time_control.h"

namespace {

std::vector<Shared<ShareHashtagData>> campaigns;  // that ran when the contents were opened
const ContentControl control{"ShareHashtagControl", &ShareHashtagControl::Open, &ShareHashtagControl::Close};

bool IsDisplayed(const ShareHashtagData& campaign) {
  return TypeUtility::ToTerm(campaign, 0, 0).Contains(TimeControl::CurrentTime());
}

// Of those that run, the one that began last; of equal ones the later.
Shared<ShareHashtagData> Current() {
  Shared<ShareHashtagData> current;
  for (auto& campaign : campaigns)
    if (IsDisplayed(*campaign) && (!current || campaign->timeStartAt.value_or(0) >= current->timeStartAt.value_or(0)))
      current = campaign;
  return current;
}

}  // namespace

void ShareHashtagControl::Open() {
  Close();
  for (auto campaign : Storage<int16_t, ShareHashtagData>::Values())
    if (IsDisplayed(*campaign)) campaigns.push_back(campaign);
}
void ShareHashtagControl::Close() { campaigns.clear(); }

std::string ShareHashtagControl::FindCurrentHashtag() {
  auto current = Current();
  if (!current) return "";
  try {
    std::vector<std::string> tags;
    for (int32_t code : fromText<std::vector<int32_t>>(current->HashtagCode))
      tags.push_back(LocaleControl::GetString(code));
    return fmt::format("{}", fmt::join(tags, "\n"));
  } catch (const JsonError& error) {
    DebugX::LogWarning("The hashtags of campaign {0} can't be read: {1}", current->code, error.what());
    return "";
  }
}

std::string ShareHashtagControl::FindCurrentMarketLink() {
  auto current = Current();
  return current ? LocaleControl::GetString(current->MarketLocale) + current->MarketLink : "";
}
