#include "events/claim.h"

#include "app/overlays/loading_indicator.h"
#include "cards/book/card_book_control.h"
#include "device/tracking/business_events.h"
#include "wallet/rewards/rewards_shown.h"

Task ShowClaimed(std::vector<RecentProvide> rewards, std::string source, std::function<void()> begins) {
  if (!source.empty()) TrackingBusinessControl::SendProvideList(&rewards, "", source);
  auto list = ProvideControl::CreateList(rewards);
  LoadingIndicator::Active();
  co_await answered<int32_t>([&](auto done) { CardBookControl::RegistWithProvideList(list, done); });
  LoadingIndicator::Complete();
  ProvideControl::Clear();
  ProvideControl::AddRewards(list, "");
  begins();
  co_await RewardsShown();
}
