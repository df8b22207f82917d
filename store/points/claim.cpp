#include "store/points/claim.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "foundation/task_manager.h"
#include "net/response_code.h"
#include "store/flows.h"
#include "store/points/point_reward_control.h"
#include "store/store_assist.h"
#include "wallet/rewards/rewards_shown.h"
#include "wallet/user_wallet.h"

answered<int32_t> Claimed(int16_t reward, std::optional<int32_t> card) {
  return answered<int32_t>([reward, card](auto done) {
    LoadingIndicator::Active();
    StoreControl::GetPointRewardItem(reward, card, [done](bool isOk, int32_t result) {
      LoadingIndicator::Complete();
      done(isOk ? ResponseCode::OK : result);
    });
  });
}

namespace {

constexpr int32_t isFullPopup = 2002;  // that the gauge is full

Task ClaimPointReward(StoreAssist::Done done) {
  auto& shown = PointRewardControl::DisplayList();
  auto index = size_t(PointRewardControl::rewardIndex());
  if (index >= shown.size()) {
    done();
    co_return;
  }
  auto reward = shown[index];
  auto message = Text::Format(LocaleControl::GetString(isFullPopup, LocaleType::Message),
                              LocaleControl::GetString(reward->RewardName()));
  co_await answered<bool>([&](auto read) { ViewControl::OpenLocalePopup(isFullPopup, message, read); });

  bool isFull = UserControl::CardInvenMaxCount() < reward->Quantity() + InventoryControl::CardMapCount();
  if (isFull) {
    co_await answered<>([](auto read) { ViewControl::OpenInventoryFullPopup(read); });
    co_await Claimed(reward->Code(), std::nullopt);
  } else if (PointRewardControl::rewardCategory() == PaymentCategory::LIMITED_CARD_SELECT) {
    co_await answered<>([](auto chosen) { StoreAssist::OpenPointRewardSelectPopup(true, chosen); });
  } else {
    auto result = co_await Claimed(reward->Code(), std::nullopt);
    if (result == ResponseCode::OK) co_await RewardsShown();
    if (result == cardsCameByMail) co_await answered<>([](auto read) { ViewControl::OpenInventoryFullPopup(read); });
  }
  done();
}

Task ClaimAll(std::vector<StoreControl::PointRewardData::Claim> claims, StoreAssist::Done done) {
  auto store = StoreFlows::Current();
  if (store) store->Hide();
  for (auto& claim : claims) {
    auto& shown = PointRewardControl::DisplayList();  // another reward may have ended since
    auto reward = std::ranges::find(shown, claim.reward, [](auto& each) { return each->Code(); });
    if (reward == shown.end()) continue;
    PointRewardControl::SetPointRewardState(true, int32_t(reward - shown.begin()), claim.themeIndex, claim.category,
                                            false);
    co_await answered<>(&StoreAssist::GetPointRewardItem);
  }
  StoreFlows::Return(store);
  done();
}

}  // namespace

void StoreAssist::GetPointRewardItem(Done done) { CoroutineTaskManager::AddTask(ClaimPointReward(std::move(done))); }

void StoreAssist::ClaimPointRewards(Done done) {
  LoadingIndicator::Active();
  StoreControl::GetPointRewardInfo(
      [done](const StoreControl::PointRewardData& data) {
        LoadingIndicator::Complete();
        if (data.success) PointRewardControl::SetPointRewardInfo(data.point, data.theme, data.grade);
        if (data.claims.empty()) return done();
        CoroutineTaskManager::AddTask(ClaimAll(data.claims, done));
      },
      false);
}
