#include "leagues/weekly/league_reward_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/league_class_view.h"
#include "app/popups/notices/notice.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "content/preload.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/screens/league_jump_up_popups.h"
#include "leagues/weekly/screens/league_ranking_popup.h"
#include "leagues/weekly/screens/league_result_popup.h"
#include "net/commands/league.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "store/products/special_store_control.h"
#include "store/store_assist.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_control.h"
#include "wallet/user_items.h"
// The end of a week: the final ranking, a jump into a higher class for a ticket, the new class, the reward, and the new
// week's ranking.

namespace {

constexpr int32_t NOT_REWARD_TIMING = -11001, REWARD_PREDIROD_OVER = -11002, HAVE_REWARD = -11003;
constexpr int32_t JUMPUP_INFO = 12, JUMPUP_USE_TICKET = 13, JUMPUP_PURCHASE_TICKET = 15;

// One at a time. It goes on when the player leaves the lobby meanwhile: what the server has given is his.
struct {
  TaskHandle flow;
  std::function<void(bool isReward)> completed;
} state;

// Its light, its name and the name's colour, as the popups show a class.
struct ClassLook {
  int32_t index;
  bool useLight;
  std::string name;
  Color color{1, 1, 1, 1};

  explicit ClassLook(LeagueWeeklyClass leagueClass)
      : index(int32_t(leagueClass)), useLight(LeagueClassView::IsLit(index)) {
    if (auto info = LeagueWeeklyInfoControl::Find(index)) name = info->ClassName(), color = info->ClassColor();
  }
};

answered<PopupResult> Shown(const std::string& popup, Shared<PopupParams> params) {
  return answered<PopupResult>(
      [popup, params](auto done) { ViewControl::OpenPopup(popup, params, ViewControl::TellingResult(done)); });
}

answered<bool> Told(const ViewControl::Texts& texts) {
  return answered<bool>([params = texts.Params()](auto done) { ViewControl::OpenNoticePopup(params, done); });
}

Task Preload(AssetControl::DownloadPaths pictures) {
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
}

// --- The final ranking

Task ShowRanking(Shared<LeagueControl::Reward> reward) {
  AssetControl::DownloadPaths pictures;
  for (auto& row : reward->RankingList) row->ExtractPath(pictures);
  co_await Preload(std::move(pictures));

  auto params = std::make_shared<LeagueRankingPopup::Params>();
  params->icon = T(37101001);
  params->title = T(37102001);
  params->btnOkText = T(37104001);
  params->trophyIndex = int32_t(LeagueControl::LeagueClass());
  params->className = LeagueControl::ClassName();
  params->myRank = reward->MyRanking ? reward->MyRanking->Rank : -1;
  params->promote = LeagueControl::Promote();
  params->degrade = LeagueControl::Degrade();
  auto places = int32_t(reward->RankingList.size());
  for (auto& row : reward->RankingList) {
    auto zone = ZoneOf(row->Rank, places, params->promote, params->degrade);
    ViewControl::RankingRow look{.place = RankingPlace::RANKING_RESULT,
                                 .type = zone == LeagueZone::Promote   ? RankingType::Promote
                                         : zone == LeagueZone::Degrade ? RankingType::Degrade
                                                                       : RankingType::None,
                                 .leagueClass = int16_t(LeagueControl::LeagueClass())};
    if (row == reward->MyRanking) {
      look.type = RankingType::My;
      look.isPromote = zone == LeagueZone::Promote;
    }
    ViewControl::GetRankingItemViewData(row.get(), look, params->itemParams.emplace_back());
  }
  co_await Shown("Custom/Popup_League_Ranking", params);
}

// --- The jump

Task BuyTicket() {
  co_await answered<>(
      [](auto done) { StoreAssist::Open(StorePopup::TYPE::Special, done, {}, PaymentCategory::JUMPUP_TICKET, -1); });
  SpecialStoreControl::UpdateDisplayList();
}

Task JumpUp(LeagueWeeklyClass from, LeagueWeeklyClass to, bool& isJumped) {
  isJumped = false;
  ClassLook last(from), jump(to);
  auto texts = LocalePopupControl::Find(JUMPUP_INFO), question = LocalePopupControl::Find(JUMPUP_USE_TICKET);
  if (!texts || !question) co_return;
  auto offer = std::make_shared<LeagueJumpUpPopup::Params>();
  offer->icon = texts->Icon();
  offer->title = texts->Title();
  offer->message = texts->GetMessage(0);
  offer->btnOkText = texts->GetButton(0);
  offer->ticketCount = int32_t(UserControl::FindJumpUpTicketCount());
  offer->lastClassIndex = last.index;
  offer->lastClassName = last.name;
  offer->lastColor = last.color;
  offer->jumpUpClassIndex = jump.index;
  offer->jumpUpUseLight = jump.useLight;
  offer->jumpUpClassName = jump.name;
  offer->jumpUpColor = jump.color;
  if (!(co_await Shown("Custom/Popup_League_JumpUp", offer)).isOk) co_return;

  while (true) {
    auto use = std::make_shared<LeagueJumpUpUsePopup::Params>();
    use->icon = question->Icon();
    use->title = question->Title();
    use->message = question->GetMessage(0);
    use->btnCancelText = question->GetButton(0);
    use->btnOkText = question->GetButton(1);
    use->useBtnX = false;
    use->ticketText = question->GetMessage(1);
    use->ticketCount = int32_t(UserControl::FindJumpUpTicketCount());
    use->jumpUpClassIndex = jump.index;
    use->jumpUpUseLight = jump.useLight;
    use->jumpUpClassName = jump.name;
    use->jumpUpColor = jump.color;
    if (!(co_await Shown("Custom/Popup_League_JumpUp_Use", use)).isOk) co_return;
    if (UserControl::FindJumpUpTicketCount() >= 1) break;
    bool isWanted =
        co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(JUMPUP_PURCHASE_TICKET, done); });
    if (!isWanted) co_return;
    co_await BuyTicket();
  }

  LoadingIndicator::Active();
  isJumped = co_await answered<bool>(
      [](auto done) { LeagueWeekly::jumpUp([done](const Handle& reply) { done(reply->isSucceed()); }); });
  LoadingIndicator::Complete();
  // Without the jump the player goes on: the reward is his already.
  if (isJumped) UserControl::AddJumpUpTicketCount(-1);
}

// --- The new class

Task ShowNewClass(Shared<LeagueControl::Reward> reward, LeagueWeeklyClass target) {
  auto mine = reward->MyRanking;
  if (target == reward->LeagueClass() || !mine) co_return;
  auto face = ViewControl::ToProfilePath(mine->ProfileCode());
  if (face) co_await Preload({face});
  ClassLook last(reward->LeagueClass()), now(target);
  auto params = std::make_shared<LeagueResultPopup::Params>();
  params->icon = T(100301001);
  params->title = T(30112001);
  params->btnOkText = T(100304001);
  params->profilePath = face;
  params->specialUserCode = mine->SpecialUserCode();
  params->nickname = mine->Name();
  params->rank = mine->Rank + 1;
  params->isPromote = reward->LeagueClass() < target;
  params->leagueTrophyIndex = last.index;
  params->useLeagueTrophyLight = last.useLight;
  params->leagueClassName = last.name;
  params->updateTrophyIndex = now.index;
  params->useUpdateTrophyLight = now.useLight;
  params->updateClassName = now.name;
  co_await Shown("Custom/Popup_League_Result", params);
}

Task TakeReward(Shared<LeagueControl::Reward> reward) {
  ProvideControl::Clear();
  ProvideControl::AddRewards(reward->provides, "");
  co_await answered<bool>([](auto done) {
    ProvideControl::Open({.icon = T(121201001), .title = T(121202001), .message = T(15), .btnOkText = T(121204001)},
                         done, "");
  });
}

// --- The new week

Task FetchNewWeek() {
  auto& me = UserControl::Me();
  auto card = me ? std::exchange(me->leaderCard, std::nullopt) : std::nullopt;
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>([](auto done) { LeagueControl::GetRank(done); });
  LoadingIndicator::Complete();
  if (result != ResponseCode::OK && UserControl::Me()) UserControl::Me()->leaderCard = card;  // the ranking brings it
}

void Complete(bool isReward) {
  if (auto completed = std::exchange(state.completed, nullptr)) completed(isReward);
}

Task Settle() {
  using Reward = std::pair<int32_t, Shared<LeagueControl::Reward>>;
  LoadingIndicator::Active();
  auto [result, reward] = co_await answered<Reward>(
      [](auto done) { LeagueControl::GetWeeklyReward([done](int32_t code, auto given) { done({code, given}); }); });
  LoadingIndicator::Complete();

  if (reward) {
    co_await ShowRanking(reward);
    bool isJumped = false;
    if (reward->UpdateClass() < reward->JumpedClass())
      co_await JumpUp(reward->LeagueClass(), reward->JumpedClass(), isJumped);
    co_await ShowNewClass(reward, isJumped ? reward->JumpedClass() : reward->UpdateClass());
    co_await TakeReward(reward);
  } else if (result == HAVE_REWARD) {
    co_await Told({.icon = 121231001, .title = 121232001, .message = 121233001, .ok = 121234001});
  } else if (result == NOT_REWARD_TIMING) {
    co_await Told({.icon = 121211001, .title = 121212001, .message = 121213001, .ok = 121214001});
  } else if (result != REWARD_PREDIROD_OVER) {
    DebugX::LogWarning("The player goes on without the league's reward: {0}", result);
    co_return Complete(false);
  }
  co_await FetchNewWeek();
  Complete(reward != nullptr);
}

}  // namespace

void LeagueRewardAssist::Open(std::function<void(bool)> completed) {
  if (!LeagueControl::IsReward(TimeControl::CurrentTime())) return completed(false);
  state.completed = std::move(completed);
  if (running(state.flow)) return;
  auto task = CoroutineTaskManager::AddTask(Settle());
  if (!task) return Complete(false);
  state.flow = *task;
}
void LeagueRewardAssist::Close() { state.completed = nullptr; }
