#include "carddata/card_refresh_control.h"
#include "carddata/select_group_assist.h"

// What others ask of this folder before it is built: the card of a first clear is remembered. Nobody chooses cards.

CardRefreshControl::CardRefreshControl(int32_t) {}
void CardRefreshControl::Reset() { firstClearReward_ = {}; }
void CardRefreshControl::SetFirstClearReward(const FirstClearReward& reward, int64_t) { firstClearReward_ = reward; }
Task CardRefreshControl::ProcessCardRefresh(ProvideParam) { co_return; }
bool CardRefreshControl::HasFirstClearReward() const { return firstClearReward_.has_value(); }

void SelectGroupAssist::Open_Message(int64_t, bool, int32_t, PaymentCategory, CompleteCallback done) { done(false); }
