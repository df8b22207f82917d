#pragma once
#include "carddata/card_refresh_control.h"
#include "foundation/types.h"
#include "net/records.h"

struct MembershipInfo {
  DateTime setTime;  // when the server told of it
  MembershipReward membership;
};

// What the player holds beside currencies. Empty after a sign-in, until the store has asked the server.
struct PlayerItem {
  using Tickets = std::map<int32_t, ConsumableItemCount>;            // by the code of their kind
  Tickets selectCard, selectArtistCard, selectGroupCard;             // for a card of one's choice
  ConsumableItemCount jumpUpTicket{PaymentCategory::JUMPUP_TICKET};  // into a higher league
  std::vector<MembershipInfo> membershipReward;
};

namespace UserControl {

PlayerItem& Item();

// --- Tickets. Three categories choose cards: SELECT_CARD, SELECT_ARTIST and SELECT_GROUP.
int64_t FindSelectCardCount(PaymentCategory, int32_t code);
void AddSelectCardCount(PaymentCategory, int32_t code, int32_t count);  // a negative count uses some
int64_t FindJumpUpTicketCount();
void AddJumpUpTicketCount(int32_t code, int32_t count);  // only those of the code that is held
void AddJumpUpTicketCount(int32_t count);

// --- Memberships give something each day. Those with nothing left to come are passed over.
void ClearMembershipReward();
void AddMembershipReward(MembershipReward);
int32_t GetMembershipRewardCount();
std::optional<MembershipReward> GetMembershipReward(int32_t index);
std::optional<MembershipReward> FindMembershipReward(int32_t product);
bool IsRemainMembership();  // there is one today. If not, all are forgotten

// --- The card that the first clear of a song offers, until it is taken or another play ends.
void InitFirstClearReward(const FirstClearReward&, int64_t gotchaCardObject);
void SetEmpty();
bool HasFirstClearReward();
Shared<::CardRefreshControl> CardRefreshControl();  // null before the first offer
void ClearCardRefreshControl();
bool IsEnableCardRefresh();
void SetIsEnableCardRefresh(bool);

}  // namespace UserControl
