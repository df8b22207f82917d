#include "wallet/user_items.h"

#include "app/ports/wallet.h"
#include "data/config.h"
#include "foundation/string.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "wallet/user_state.h"

namespace {

PlayerItem item;

// Outlives sign-outs: each play that ends puts a new card there, or none.
struct {
  Shared<CardRefreshControl> control;
  bool isEnabled = false;
} firstClear;

const bool isFilled = [] {
  NetPorts::InitFirstClearReward = [](int32_t card, int32_t level, int32_t grade, int64_t gotcha) {
    UserControl::InitFirstClearReward({card, level, grade}, gotcha);
  };
  NetPorts::ClearFirstClearReward = &UserControl::SetEmpty;
  Ports::UserControl_GetMembershipRewards = [] {
    std::vector<MembershipReward> all;
    while (auto reward = UserControl::GetMembershipReward(int32_t(all.size()))) all.push_back(*reward);
    return all;
  };
  return true;
}();

PlayerItem::Tickets* TicketsOf(PaymentCategory category) {  // null: they are counted elsewhere
  switch (category) {
    case PaymentCategory::SELECT_CARD:
      return &item.selectCard;
    case PaymentCategory::SELECT_ARTIST:
      return &item.selectArtistCard;
    case PaymentCategory::SELECT_GROUP:
      return &item.selectGroupCard;
    default:
      return nullptr;
  }
}

int64_t Number(const std::string& text) { return StringExtension::TryParse<int64_t>(text).value_or(0); }

bool IsRunning(const MembershipInfo& info) {
  return Number(info.membership.code) <= Number(info.membership.totalCount);
}

bool GivesToday(const MembershipInfo& info) {
  int64_t given = Number(info.membership.code), total = Number(info.membership.totalCount);
  return given < total || (given == total && info.setTime.Date() == TimeControl::CurrentTime().Date());
}

}  // namespace

namespace UserControl {

PlayerItem& Item() { return item; }

// --- Tickets

int64_t FindSelectCardCount(PaymentCategory category, int32_t code) {
  auto tickets = TicketsOf(category);
  if (!IsOpened() || !tickets) return 0;
  auto found = tickets->find(code);
  return found == tickets->end() ? 0 : found->second.count;
}

void AddSelectCardCount(PaymentCategory category, int32_t code, int32_t count) {
  auto tickets = TicketsOf(category);
  if (!IsOpened() || !tickets) return;
  auto [held, isNew] = tickets->try_emplace(code, ConsumableItemCount{category, code, count});
  if (!isNew) held->second.count = std::max<int64_t>(held->second.count + count, 0);
}

int64_t FindJumpUpTicketCount() { return IsOpened() ? item.jumpUpTicket.count : 0; }
void AddJumpUpTicketCount(int32_t code, int32_t count) {
  if (code == item.jumpUpTicket.code) AddJumpUpTicketCount(count);
}
void AddJumpUpTicketCount(int32_t count) {
  if (IsOpened()) item.jumpUpTicket.count += count;
}

// --- Memberships

void ClearMembershipReward() { item.membershipReward.clear(); }
void AddMembershipReward(MembershipReward data) {
  item.membershipReward.push_back({TimeControl::CurrentTime(), std::move(data)});
}
int32_t GetMembershipRewardCount() { return int32_t(std::ranges::count_if(item.membershipReward, &IsRunning)); }

std::optional<MembershipReward> GetMembershipReward(int32_t index) {
  for (auto& info : item.membershipReward)
    if (IsRunning(info) && index-- == 0) return info.membership;
  return {};
}

std::optional<MembershipReward> FindMembershipReward(int32_t product) {
  for (auto& info : item.membershipReward)
    if (info.membership.product == std::to_string(product))
      return IsRunning(info) ? std::optional(info.membership) : std::nullopt;
  return {};
}

bool IsRemainMembership() {
  if (std::ranges::any_of(item.membershipReward, &GivesToday)) return true;
  ClearMembershipReward();
  UserEvents::Notify(EventKeys::Membership);
  return false;
}

// --- The card of a first clear

void InitFirstClearReward(const FirstClearReward& reward, int64_t gotchaCardObject) {
  if (!firstClear.control)
    firstClear.control =
        std::make_shared<::CardRefreshControl>(ConfigControl::GetSafe(0, GameConfig::CARD_REFRESH_MAX_COUNT));
  firstClear.control->Reset();
  firstClear.control->SetFirstClearReward(reward, gotchaCardObject);
}
void SetEmpty() {
  if (firstClear.control) firstClear.control->Reset();
}
bool HasFirstClearReward() { return firstClear.control && firstClear.control->HasFirstClearReward(); }
Shared<::CardRefreshControl> CardRefreshControl() { return firstClear.control; }
void ClearCardRefreshControl() { firstClear.control = nullptr; }
bool IsEnableCardRefresh() { return firstClear.isEnabled; }
void SetIsEnableCardRefresh(bool isEnabled) { firstClear.isEnabled = isEnabled; }

}  // namespace UserControl
