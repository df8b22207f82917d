#pragma once
#include "data/records/account.h"

// Texts that go with a shared picture. They belong to a campaign of the master tables: of those that run now, the one
// that began last.
class ShareHashtagControl {
 public:
  static void Open();  // with the contents
  static void Close();

  // Empty without a campaign.
  static std::string FindCurrentHashtag();  // one a line
  static std::string FindCurrentMarketLink();
};
