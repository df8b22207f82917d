#include "app/overlays/loading_indicator.h"
#include "app/ports/store.h"
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "data/ports.h"
#include "net/payment_category.h"
#include "net/response_code.h"
#include "store/points/point_reward_control.h"
#include "store/store_control.h"
#include "store/store_state.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_items.h"
#include "wallet/user_wallet.h"

// StoreControl: what the server knows of the player's purchases.

namespace {

constexpr int32_t noRoomForCards = -7010;
constexpr int16_t unlistedReward = 10'000;  // and on: keys of rewards that the server left out

const bool isFilled = [] {
  NetPorts::FindLimitedCount = &StoreControl::FindLimitedCount;
  NetPorts::LimitedCountMap = [] { return storeState.isOpened ? &storeState.limited : nullptr; };
  NetPorts::SetLimitedCountTime = [](DateTime now) { storeState.limitedCame = now; };
  Ports::StoreControl_GetMembership = &StoreControl::GetMembership;
  return true;
}();
ConfiguredSetting timeout{"StoreControl.ReadProductTimeout", &StoreControl::ReadProductTimeout};

int64_t CountIn(const StoreControl::Counts& counts, int16_t code) {
  auto found = counts.find(code);
  return storeState.isOpened && found != counts.end() ? found->second : 0;
}

}  // namespace

StoreControl::Counts& StoreControl::SpecialUserBuyCountMap() { return storeState.special; }
StoreControl::Counts& StoreControl::CardPackCountMap() { return storeState.cardPack; }
StoreControl::Counts& StoreControl::DiamondCountMap() { return storeState.diamond; }
StoreControl::Counts& StoreControl::RythemCountMap() { return storeState.rhythmPoint; }
StoreControl::Counts& StoreControl::HeadPhoneCountMap() { return storeState.headphone; }
StoreControl::Counts& StoreControl::CountMap() { return storeState.recommended; }
StoreControl::Counts& StoreControl::LimitedCountMap() { return storeState.limited; }
int64_t StoreControl::FindSpecialUserBuyCount(int16_t code) { return CountIn(storeState.special, code); }
int64_t StoreControl::FindCardPackCount(int16_t code) { return CountIn(storeState.cardPack, code); }
int64_t StoreControl::FindDiamondCount(int16_t code) { return CountIn(storeState.diamond, code); }
int64_t StoreControl::FindRythemCount(int16_t code) { return CountIn(storeState.rhythmPoint, code); }
int64_t StoreControl::FindHeadPhoneCount(int16_t code) { return CountIn(storeState.headphone, code); }
int64_t StoreControl::FindCount(int16_t code) { return CountIn(storeState.recommended, code); }
int64_t StoreControl::FindLimitedCount(int16_t code) { return CountIn(storeState.limited, code); }

double StoreControl::IntervalSeconds() {
  auto came = storeState.limitedCame;
  if (came == DateNone || came == DateLast || storeState.limited.empty()) return 3600;  // a sign-in forgets them
  return std::chrono::duration<double>(TimeControl::CurrentTime() - came).count();
}

void StoreControl::GetPurchaseEvent(Answer done) {
  Store::getPurchaseEvent([done](const Handle& reply, const std::vector<PurchaseEventStatus>& events) {
    if (reply->isSucceed())
      for (auto& event : events)
        if (auto known = CashPurchaseEventDataControl::GetData(event.code)) known->PaymentCount = event.count;
    done(ResultOf(reply));
  });
}

void StoreControl::GetBuyCount(Answer done) {
  Store::getBuyCount([done](const Handle& reply, const std::vector<BuyCount>& counts) {
    if (reply->isSucceed() && storeState.isOpened) {
      auto fill = [&counts](Counts& map, int16_t BuyCount::* code) {
        map.clear();
        // A count names one product. The codes of the other tables read 0 in it, which no product has.
        for (auto& count : counts) map.try_emplace(count.*code ? count.*code : int16_t(-1), count.buyCount);
      };
      fill(storeState.special, &BuyCount::specialcode);
      fill(storeState.cardPack, &BuyCount::cardpackcode);
      fill(storeState.diamond, &BuyCount::diamondcode);
      fill(storeState.rhythmPoint, &BuyCount::rythemcode);
      fill(storeState.headphone, &BuyCount::headphonecode);
      fill(storeState.recommended, &BuyCount::recommendcode);
    }
    done(ResultOf(reply));
  });
}

void StoreControl::GetLimitedBuyCount(Answer done) {
  Store::getLimitedBuyCount([done](const Handle& reply) { done(ResultOf(reply)); });
}

namespace {

void File(const ConsumableItemCount& item) {
  auto& own = UserControl::Item();
  switch (item.paymentCategory) {
    case PaymentCategory::SELECT_CARD:
      own.selectCard[item.code] = item;
      break;
    case PaymentCategory::SELECT_ARTIST:
      own.selectArtistCard[item.code] = item;
      break;
    case PaymentCategory::SELECT_GROUP:
      own.selectGroupCard[item.code] = item;
      break;
    case PaymentCategory::JUMPUP_TICKET:
      own.jumpUpTicket = item;
      break;
    default:
      break;
  }
}

}  // namespace

void StoreControl::GetConsumableItemCount(Answer done) {
  Store::getConsumableItemCount([done](const Handle& reply, const std::vector<ConsumableItemCount>& items) {
    if (reply->isSucceed()) {
      auto settled = std::exchange(storeState.settledTickets, {});
      for (auto item : items) {
        for (auto& ticket : settled)
          if (ticket.paymentCategory == item.paymentCategory && ticket.code == item.code) item.count -= ticket.count;
        File(item);
      }
    }
    done(ResultOf(reply));
  });
}

void StoreControl::GetMembership(Answer done) {
  Store::getMembership([done](const Handle& reply, const std::vector<MembershipReward>& memberships) {
    UserControl::ClearMembershipReward();
    if (reply->isSucceed())
      for (auto& membership : memberships) UserControl::AddMembershipReward(membership);
    done(ResultOf(reply));
  });
}

void StoreControl::IsAvailablePopupStore(const std::vector<Shared<PopupListStoreControl::Data>>& offers,
                                         std::function<void(int32_t, std::vector<AvailablePopupStore>)> done) {
  if (offers.empty()) return done(ResponseCode::EXCEPT, {});
  std::vector<int16_t> codes;
  for (auto& offer : offers) codes.push_back(offer->Code());
  Store::isAvailablePopupStore(
      [done](const Handle& reply, const std::vector<AvailablePopupStore>& list) { done(ResultOf(reply), list); }, codes,
      [offers](int32_t index, const AvailablePopupStore& available) {
        if (size_t(index) >= offers.size()) return;  // more than was asked for
        offers[size_t(index)]->BuyCount = available.count;
        offers[size_t(index)]->EndTime = TimeControl::UnixMsToDateTime(available.endDate);
      });
}

// --- Rewards to claim.

namespace {

// The server's list has an entry for each displayed reward, in the same order. Some may be missing.
StoreControl::PointRewardData Assign(const std::vector<PointRewardInfo>& infos, const PointRewardControl::List& shown) {
  StoreControl::PointRewardData data;
  auto info = infos.begin();
  for (int32_t index = 0; index < int32_t(shown.size()); index++) {
    auto& reward = *shown[size_t(index)];
    if (info == infos.end() || info->pointDataCode != reward.Code()) {
      data.point.try_emplace(int16_t(unlistedReward + index), 0);
      data.available.push_back(false);
      continue;
    }
    if (data.point.contains(reward.Code())) continue;
    auto& point = data.point[reward.Code()] = info->point;
    if (!info->themeList.empty()) data.theme.push_back(info->themeList), data.grade.push_back(info->grade);
    data.available.push_back(info->isAvailable);
    if (info->isAvailable) {
      if (point >= reward.PointMaximum()) point -= reward.PointMaximum();
      data.claims.push_back({reward.Code(), int32_t(data.theme.size()) - 1, PaymentCategory(info->category)});
    }
    ++info;
  }
  data.success = !data.point.empty();
  return data;
}

bool HasRoomForCards(const ProvideList& rewards) {  // for each by itself
  return std::ranges::none_of(rewards, [](auto& reward) {
    return IsPaymentTypeCard(reward->PaymentCat()) &&
           UserControl::CardInvenMaxCount() < reward->Quantity() + InventoryControl::CardMapCount();
  });
}

}  // namespace

void StoreControl::GetPointRewardInfo(std::function<void(const PointRewardData&)> done, bool loginState) {
  Store::getStoreCardPackPoint(
      [done, loginState](const Handle& reply, const std::vector<PointRewardInfo>& infos) {
        if (!reply->isSucceed() || loginState) return done({});
        if (PointRewardControl::IsUpdateDisplayList()) PointRewardControl::UpdateDisplayList();
        PointRewardControl::ClearInfo();
        done(Assign(infos, PointRewardControl::DisplayList()));
      },
      loginState);
}

void StoreControl::GetPointRewardItem(int16_t code, std::optional<int32_t> card,
                                      std::function<void(bool, int32_t)> done) {
  Store::getPointReward(
      [done](const Handle& reply, const std::vector<RecentProvide>& provided) {
        if (!reply->isSucceed()) {
          LoadingIndicator::Complete();
          return done(false, reply->code());
        }
        auto rewards = ProvideControl::CreateList(provided);
        if (!HasRoomForCards(rewards)) return done(false, noRoomForCards);
        HandOver(rewards, [done](int32_t result, const ProvideList& list) {
          ProvideControl::Clear();
          ProvideControl::AddRewards(list, "");
          done(true, result);
        });
      },
      code, card);
}

void StoreControl::getSelectCardItem(int64_t storeCode, int32_t cardCode, Bought done) {
  Store::getSelectCardItem(
      [done](const Handle& reply, const std::vector<RecentProvide>& provided) {
        reply->isSucceed() ? HandOver(ProvideControl::CreateList(provided), done) : done(reply->code(), {});
      },
      storeCode, cardCode);
}
