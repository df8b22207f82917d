/*
 * Takes the player from the join popup to an entry: conditions first, then both fees, then the
 * request, and the wallet is charged when the server has agreed. The caller's callback waits in
 * `completed` while popups and the store come and go. Complete calls it once and empties it. Trips
 * to the store return to OpenArenaJoinPopup without a callback, so the waiting one isn't lost.
 */
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/network.h"
#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "device/tracking/tracking_control.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "leagues/arena/arena_assists.h"
#include "leagues/arena/arena_control.h"
#include "leagues/arena/arena_tables.h"
#include "leagues/arena/screens/arena_join_popup.h"
#include "leagues/weekly/league_control.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "store/store_assist.h"
#include "wallet/currencies.h"
#include "wallet/user_wallet.h"

namespace {

constexpr int32_t ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN = -14002, ARENA_CAN_NOT_ENTER_TIME = -14006,
                  ARENA_LOW_ENTRY_SCORE = -14009;
constexpr int32_t entriesThatEnd[] = {-14001, -14002, -14005, -14006};  // nobody hears of them

// One caller at a time: a new callback replaces a waiting one without calling it.
ArenaJoinAssist::CompleteEnter completed;

void Complete(bool okBtn, int32_t enter, std::optional<ArenaWeeklyClass> arena) {
  // Emptied before the call, so that a callback may open the popup again with a new callback that
  // isn't wiped afterwards.
  if (auto done = std::exchange(completed, nullptr)) done(okBtn, enter, arena);
}

bool IsEndEnterTime() {  // it is still before it
  constexpr auto CAN_NOT_ENTER_ARENA_TIME = std::chrono::minutes(30);
  // With an end at 22:00, this holds up to and including 21:30:00.
  return TimeControl::CurrentTime() <= ArenaControl::State().EndTime - CAN_NOT_ENTER_ARENA_TIME;
}

Shared<ArenaJoinPopup::Params> GetContantsData() {
  auto& arena = ArenaControl::State();
  auto params = std::make_shared<ArenaJoinPopup::Params>();
  params->myClass = LeagueControl::LeagueClass();
  // Without a result of last week, the popup gets the present class in its place.
  params->lastClass = arena.LastLeagueWeeklyClass.value_or(params->myClass);
  params->myRankNum = arena.LastLeagueWeeklyRanking;
  params->myScore = arena.LastLeagueWeeklyTotalScore;
  params->btnOkText = LocaleControl::GetString(40404106);
  params->btnCancelText = LocaleControl::GetString(40404105);
  return params;
}

// --- The fee

void OpenStore(StorePopup::TYPE tab) {
  StoreAssist::Open(tab, [] { ArenaJoinAssist::OpenArenaJoinPopup(); });
}

void OfferStore(StorePopup::TYPE tab) {
  constexpr int32_t NOT_ENOUGH_ENTER_ARENA_COST = 74;
  // Neither answer ends the flow: yes leads to the store, no leads back to the join popup.
  ViewControl::OpenLocalePopupMessageFormat(
      NOT_ENOUGH_ENTER_ARENA_COST, ArenaControl::GetArenaName(LeagueControl::LeagueClass()),
      [tab](bool isOk) { isOk ? OpenStore(tab) : ArenaJoinAssist::OpenArenaJoinPopup(); });
}

// Who can't pay is led to the store, where there is one for the currency.
bool PaymentCheck(PaymentCategory category, int32_t value) {
  using enum PaymentCash::TYPE;
  if (!ArenaControl::State().LastLeagueWeeklyClass) return false;
  if (value == 0) return true;
  // Not a mere question: a balance that is too low also opens the offer, if the currency has a
  // tab. With QuarvCoin, which has none, the check fails without a popup.
  auto has = [value](int32_t balance, std::optional<StorePopup::TYPE> tab) {
    if (balance < value && tab) OfferStore(*tab);
    return balance >= value;
  };
  switch (PaymentCash::GetPaymentCashType(category)) {
    case Diamond:
      return has(UserControl::Diamond(), StorePopup::TYPE::Diamond);
    case RhythmPoint:
      return has(UserControl::RhythmPoint(), StorePopup::TYPE::RhythmPoint);
    case Headphone:
      return has(UserControl::Headphone(), StorePopup::TYPE::Headphone);
    case QuarvCoin:
      return has(UserControl::QuarvCoin(), {});
    case ArenaCoin:
    case Mic:
      return true;
    case NONE:
      return false;
  }
  // Reached only by a value that none of the cases names.
  return false;
}

// Charges the local wallet and reports the spending. Enter calls it after the server has accepted,
// so a refused entry costs nothing here.
void PaymentDecrease(PaymentCategory category, int32_t value) {
  using enum PaymentCash::TYPE;
  struct {
    PaymentCash::TYPE type;
    bool (*pay)(int32_t);
    const char* event;
  } static constexpr currencies[] = {
      {Diamond,     &UserControl::DecreaseDiamond,     "useDia"      },
      {RhythmPoint, &UserControl::DecreaseRhythmPoint, "useRP"       },
      {QuarvCoin,   &UserControl::DecreaseQuarvCoin,   "useQuarvCoin"}
  };
  for (auto& [type, pay, event] : currencies) {
    if (type != PaymentCash::GetPaymentCashType(category)) continue;
    pay(value);
    return TrackingControl::TrackEvent({
        .category = "01_economy", .name = event, .values = {{"quantity", value}, {"ARENA_join", value}}
    });
  }
  // Only currencies outside the table get here; a fee of 0 among them isn't worth an error.
  if (value >= 1) DebugX::LogError("잘못된 재화코드 사용.");
}

// --- The entry

void Enter(ArenaWeeklyClass arenaClass, Shared<ArenaInfoControl::Data> arena) {
  // Must come before EnterArena, which can call back at once when it turns the player away itself;
  // Complete would then run ahead of Active.
  LoadingIndicator::Active();
  ArenaControl::EnterArena([=](bool isSucceed, int32_t result) {
    LoadingIndicator::Complete();
    if (isSucceed) {
      // Both fees are taken before Complete, so the callback already sees the reduced balances.
      // The lambda holds `arena` by value, which keeps its data alive until the reply.
      for (size_t i : {0, 1}) PaymentDecrease(arena->Payment(i), arena->EntryFeeValue(i));
      return Complete(true, ResponseCode::OK, arenaClass);
    }
    // The server can find too little although PaymentCheck passed on the local balance.
    // `completed` keeps waiting during the visit to the store.
    if (result == ResponseCode::TOO_FEW_RHYTHM_POINTS) return OpenStore(StorePopup::TYPE::Recommend);
    if (result == ResponseCode::TOO_FEW_DIAMONDS) return OpenStore(StorePopup::TYPE::Diamond);
    // -14002 is also what EnterArena reports without asking the server, so that refusal ends here
    // with no popup.
    if (std::ranges::count(entriesThatEnd, result)) return;
    ViewControl::OpenNetworkIrreducibleFailedPopup(result, [](auto&&...) { SystemControl::Reset(); });
  });
}

void OnAnswer(bool isOk) {
  // okBtn is true for each result that comes from the popup, even for a cancel; Open is the one
  // that passes false. What happened is told by `enter`, here EXCEPT.
  if (!isOk) return Complete(true, ResponseCode::EXCEPT, {});
  // Asked again at the click, since the popup may have stood open past the last time to enter.
  int32_t code = ArenaJoinAssist::CheckArenaJoinResponseCode();
  if (code != ResponseCode::OK) return Complete(true, code, {});
  auto arenaClass = ArenaControl::GetArenaLeagueClass(LeagueControl::LeagueClass());
  auto arena = arenaClass ? ArenaInfoControl::Find(int16_t(*arenaClass)) : nullptr;
  if (!arena) return Complete(true, ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN, {});
  // Both fees are checked before either is charged. The first that fails stops the loop, so at
  // most one store offer opens.
  for (size_t i : {0, 1})
    if (!PaymentCheck(arena->Payment(i), arena->EntryFeeValue(i))) return;
  Enter(*arenaClass, arena);
}

}  // namespace

// The order decides which reason the player gets when several apply: no open arena, too late, no
// class of last week, and then the refusals by score or grade.
int32_t ArenaJoinAssist::CheckArenaJoinResponseCode() {
  auto& arena = ArenaControl::State();
  if (!ArenaInfoControl::FindArenaDataOpen(LeagueWeeklyClass::CLASS_M3, TimeControl::CurrentTime()))
    return ResponseCode::ARENA_IS_NOT_PROGRESS;
  if (!IsEndEnterTime()) return ARENA_CAN_NOT_ENTER_TIME;
  if (!arena.LastLeagueWeeklyClass) return ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN;
  if (arena.IsAvailableJoinArena) return ResponseCode::OK;
  // Entry is already refused here; the average only picks the reason. An average of 900 against a
  // score of 850 gives the low score. An unknown average counts as 0, so a score of 0 or more
  // gives the grade as the reason.
  bool isScoreTooLow =
      ArenaControl::GetArenaAverageScore(LeagueControl::LeagueClass()) > arena.LastLeagueWeeklyTotalScore;
  return isScoreTooLow ? ARENA_LOW_ENTRY_SCORE : ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN;
}

void ArenaJoinAssist::Open(CompleteEnter callback) {
  completed = std::move(callback);
  // Calls the callback before Open returns, and nothing is left waiting.
  Complete(false, CheckArenaJoinResponseCode(), {});
}
void ArenaJoinAssist::OpenArenaJoinPopup(CompleteEnter callback) {
  // An empty callback leaves the waiting one in place, which the ways back from the store rely on.
  if (callback) completed = std::move(callback);
  ViewControl::OpenPopup("Custom/Popup_Arena_Join", GetContantsData(), ViewControl::TellingIsOk(&OnAnswer));
}
