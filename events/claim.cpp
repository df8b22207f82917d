#include "events/claim.h"

#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "cards/book/card_book_control.h"
#include "device/tracking/business_events.h"
#include "wallet/rewards/provide_control.h"

Task ShowClaimed(std::vector<RecentProvide> rewards, std::string source, std::function<void()> begins) {
  if (!source.empty()) TrackingBusinessControl::SendProvideList(&rewards, "", source);
  auto list = ProvideControl::CreateList(rewards);
  LoadingIndicator::Active();
  co_await answered<int32_t>([&](auto done) { CardBookControl::RegistWithProvideList(list, done); });
  LoadingIndicator::Complete();
  ProvideControl::Clear();
  ProvideControl::AddRewards(list, "");
  begins();
  co_await answered<bool>([](auto done) {
    ProvideControl::Open({.icon = LocaleControl::GetString(30121001),
                          .title = LocaleControl::GetString(30122001),
                          .message = LocaleControl::GetString(15),
                          .btnOkText = LocaleControl::GetString(30124001)},
                         done, "");
  });
}
