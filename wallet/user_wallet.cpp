/*
 * Reads and writes the player's balances, counted items and card room in userState.me, and brings
 * headphones back with time. Getters go through Get and setters through Set; a payment goes
 * through Decrease, which works on copies and then calls both setters. Without a player, reads
 * give 0 and writes do nothing. UpdateHeadphone is meant to run again and again: it compares the
 * stored charge time with the clock, while UseHeadphone starts that clock when a full stock is
 * touched. Other modules reach some of these functions through the port pointers filled in at
 * start.
 */
#include "wallet/user_wallet.h"

#include "app/ports/wallet.h"
#include "app/scenes/scene_control.h"
#include "data/ports.h"
#include "net/time_control.h"
#include "rhythm/ports.h"
#include "store/products/card_inven_expand_store_control.h"
#include "wallet/rules/recharge.h"
#include "wallet/rules/spending.h"
#include "wallet/user_state.h"

namespace {

using enum SCENE_TYPE;
using EventKeys::StoreHeadphone, EventKeys::MusicBattleHeadphone;

// Each row ties a configuration name to the variable that takes its value, so the numbers in the
// header are only defaults.
const ConfiguredSetting settings[] = {
    {"UserControl.HeadphoneChargeTermMs",     &UserControl::HeadphoneChargeTermMs    },
    {"UserControl.InitMaxCardInvenCount",     &UserControl::InitMaxCardInvenCount    },
    {"UserControl.MaxCardInvenExpandCount",   &UserControl::MaxCardInvenExpandCount  },
    {"UserControl.MaxRechagableHeadphone",    &UserControl::MaxRechagableHeadphone   },
    {"UserControl.NicknameChangeDiamondCost", &UserControl::NicknameChangeDiamondCost},
};

const bool isFilled = [] {
  Ports::UserControl_Diamond = &UserControl::Diamond;
  Ports::UserControl_RhythmPoint = &UserControl::RhythmPoint;
  Ports::UserControl_QuarvCoin = &UserControl::QuarvCoin;
  Ports::UserControl_Headphone = &UserControl::Headphone;
  Ports::UserControl_UpdateHeadphone = &UserControl::UpdateHeadphone;
  // A lambda, because the limit is a variable: it is read at each call and so follows the
  // configuration.
  Ports::UserControl_MaxRechagableHeadphone = [] { return UserControl::MaxRechagableHeadphone; };
  Ports::UserControl_HeadphoneRemainingTime = &UserControl::HeadphoneRemainingTime;
  RhythmPorts::Headphone = &UserControl::Headphone;
  // Forced, since a play is one of the scenes in which UpdateHeadphone would otherwise return at
  // once.
  RhythmPorts::RechargeHeadphone = [] { UserControl::UpdateHeadphone(true); };
  return true;
}();

template <class T>
T Get(T Player::* field) {
  return userState.me ? (*userState.me).*field : T{};
}

template <class T>
void Set(T Player::* field, T value, std::initializer_list<EventKey<NoArgs>> events) {
  if (!userState.me) return;
  (*userState.me).*field = value;
  // Announced after the store, so a listener that reads the balance gets the new one. An unchanged
  // value is announced too.
  for (auto& key : events) UserEvents::Notify(key);
}

// Both parts are set, also the one that stays as it is: whoever counts the announcements counts two for each payment.
bool Decrease(int32_t amount, int32_t free, int32_t paid, void (*setFree)(int32_t), void (*setPaid)(int32_t)) {
  // Changes the local copies: what stays in amount is the part that wasn't covered, so 0 means
  // paid in full. The setters run in either case.
  CalcDecrease(amount, free, paid);
  setFree(free);
  setPaid(paid);
  return amount == 0;
}

// A play isn't disturbed, and before the title nobody looks.
bool IsRechargePaused() {
  auto scene = SceneControl::SceneId();
  return scene == Ingame || scene == IngameLoading || scene == MusicBattleLoading || scene == Entry || scene == Title;
}

void SetHeadphoneRemainingTimeMs(int64_t ms) {
  userState.headphoneRemainingTimeMs = ms;
  UserEvents::Notify(EventKeys::RemainingTime);
}

}  // namespace

namespace UserControl {

// --- Currencies

int32_t PaidDiamond() { return Get(&Player::diamond); }
int32_t FreeDiamond() { return Get(&Player::freeDiamond); }
int32_t Diamond() { return Increased(PaidDiamond(), FreeDiamond()); }
void SetPaidDiamond(int32_t value) { Set(&Player::diamond, value, {EventKeys::Diamond}); }
void SetFreeDiamond(int32_t value) { Set(&Player::freeDiamond, value, {EventKeys::Diamond}); }
bool DecreaseDiamond(int32_t amount) {
  return Decrease(amount, FreeDiamond(), PaidDiamond(), &SetFreeDiamond, &SetPaidDiamond);
}

int32_t PaidRhythmPoint() { return Get(&Player::rhythmPoint); }
int32_t FreeRhythmPoint() { return Get(&Player::freeRhythmPoint); }
int32_t RhythmPoint() { return Increased(PaidRhythmPoint(), FreeRhythmPoint()); }
void SetPaidRhythmPoint(int32_t value) { Set(&Player::rhythmPoint, value, {EventKeys::RhythmPoint}); }
void SetFreeRhythmPoint(int32_t value) { Set(&Player::freeRhythmPoint, value, {EventKeys::RhythmPoint}); }
bool DecreaseRhythmPoint(int32_t amount) {
  return Decrease(amount, FreeRhythmPoint(), PaidRhythmPoint(), &SetFreeRhythmPoint, &SetPaidRhythmPoint);
}

int32_t PaidQuarvCoin() { return Get(&Player::quarvCoin); }
int32_t FreeQuarvCoin() { return Get(&Player::freeQuarvCoin); }
int32_t QuarvCoin() { return Increased(PaidQuarvCoin(), FreeQuarvCoin()); }
void SetPaidQuarvCoin(int32_t value) { Set(&Player::quarvCoin, value, {EventKeys::QuarvCoin}); }
void SetFreeQuarvCoin(int32_t value) { Set(&Player::freeQuarvCoin, value, {EventKeys::QuarvCoin}); }
bool DecreaseQuarvCoin(int32_t amount) {
  return Decrease(amount, FreeQuarvCoin(), PaidQuarvCoin(), &SetFreeQuarvCoin, &SetPaidQuarvCoin);
}

int32_t PaidHeadphone() { return Get(&Player::headphone); }
int32_t FreeHeadphone() { return Get(&Player::freeHeadphone); }
int32_t Headphone() { return Increased(PaidHeadphone(), FreeHeadphone()); }
void SetPaidHeadphone(int32_t value) { Set(&Player::headphone, value, {EventKeys::Headphone, StoreHeadphone}); }
void SetFreeHeadphone(int32_t value) {
  // Only the free part also announces MusicBattleHeadphone. Decrease sets both parts, so a payment
  // reaches those listeners even if only paid headphones went.
  Set(&Player::freeHeadphone, value, {EventKeys::Headphone, StoreHeadphone, MusicBattleHeadphone});
}
bool DecreaseHeadphone(int32_t amount) {
  return Decrease(amount, FreeHeadphone(), PaidHeadphone(), &SetFreeHeadphone, &SetPaidHeadphone);
}

// --- Headphones that come back

void UpdateHeadphone(bool forced) {
  if (!IsOpened() || (!forced && IsRechargePaused())) return;
  Headphones held{PaidHeadphone(), FreeHeadphone(), LastHeadphoneChargeMs()};
  RechargeRule rule{HeadphoneChargeTermMs, MaxRechagableHeadphone};
  // 2 paid and 3 free make 5, the default limit, and nothing comes back. Paid ones count here,
  // though recharging only adds to the free part.
  if (held.Total() >= rule.limit) return;

  int64_t now = TimeControl::CurrentTimeMs();
  // Announced at each call below the limit, so that a countdown keeps moving even while no
  // headphone is due.
  SetHeadphoneRemainingTimeMs(UntilNextCharge(held, rule, now));
  auto recharged = Recharged(held, rule, now);
  // Without this, a frame in which nothing came back would announce a headphone change as well.
  if (recharged == held) return;
  SetFreeHeadphone(recharged.free);
  SetLastHeadphoneChargeMs(recharged.lastCharge);
}

void UseHeadphone(int32_t headphoneCount) {
  // Throws before anything is changed. A missing player counts as 0 headphones and ends here too.
  if (Headphone() <= 0) throw InvalidOperation(fmt::format("BAD LOGIC: UserControl.UseMyTicket = {}", Headphone()));
  // A full stock isn't recharged, so its charge time may be long past. Starting from now, before
  // the count drops, keeps that idle time from counting towards the next headphone.
  if (Headphone() == MaxRechagableHeadphone) SetLastHeadphoneChargeMs(TimeControl::CurrentTimeMs());
  DecreaseHeadphone(headphoneCount);
}

int64_t LastHeadphoneChargeMs() { return Get(&Player::lastHeadphoneCharge); }
void SetLastHeadphoneChargeMs(int64_t ms) { Set(&Player::lastHeadphoneCharge, ms, {}); }
int64_t HeadphoneRemainingTimeMs() { return IsOpened() ? userState.headphoneRemainingTimeMs : 0; }
TimeSpan HeadphoneRemainingTime() { return std::chrono::milliseconds(HeadphoneRemainingTimeMs()); }

// --- Counted things

int32_t NicknameChanger() { return Get(&Player::nicknameChanger); }
void SetNicknameChanger(int32_t count) { Set(&Player::nicknameChanger, count, {EventKeys::NicknameChanger}); }
int32_t ThemeChanger() { return Get(&Player::themeChanger); }
void SetThemeChanger(int32_t count) { Set(&Player::themeChanger, count, {EventKeys::ThemeExchangeRefresh}); }

int32_t CardInvenMaxCount() { return Get(&Player::maxCardInvenCount); }
void SetCardInvenMaxCount(int32_t count) { Set(&Player::maxCardInvenCount, count, {EventKeys::CardCount}); }
int32_t CardInvenExpandCount() { return Get(&Player::cardInvenExpandCount); }
void SetCardInvenExpandCount(int32_t count) { Set(&Player::cardInvenExpandCount, count, {EventKeys::CardInvenExpand}); }
int32_t GetMaxExtendedInvenCount() {
  // The present room already includes what was bought, so that is taken off again: with room for
  // 250 and 50 bought of at most 300, the result is 250 + 300 - 50 = 500.
  return CardInvenMaxCount() + CardInvenExpandStoreControl::MaxExpandCount() - CardInvenExpandCount();
}

}  // namespace UserControl
