#include "wallet/rewards/rewards_shown.h"

#include "app/texts/locale.h"

answered<bool> RewardsShown() {
  return answered<bool>([](auto done) {
    ProvideControl::Open({.icon = LocaleControl::GetString(30121001),
                          .title = LocaleControl::GetString(30122001),
                          .message = LocaleControl::GetString(15),
                          .btnOkText = LocaleControl::GetString(30124001)},
                         done, "");
  });
}
