#include "leagues/vimbrel/vimbrel_reward_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "cards/book/card_book_control.h"
#include "data/records/league.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "leagues/league_popups.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "net/response_code.h"
#include "wallet/rewards/provide_control.h"

// The end of a season of the Vimbrel league: the player's place, and what it gives.

namespace {

// One at a time. It goes on when the player leaves the lobby meanwhile: the server has given the reward already.
struct {
  TaskHandle flow;
  std::function<void(bool isReward)> completed;
} state;

answered<std::optional<VimbrelLeagueReward>> Asked() {
  LoadingIndicator::Active();
  return answered<std::optional<VimbrelLeagueReward>>([](auto done) {
    VimbrelLeagueControl::GetReward([done](int32_t result, std::optional<VimbrelLeagueReward> reward) {
      LoadingIndicator::Complete();
      if (!reward) DebugX::LogWarning("The player goes on without the reward of the Vimbrel league: {0}", result);
      done(std::move(reward));
    });
  });
}

answered<> RankShown(const VimbrelLeagueReward& reward) {
  auto params = std::make_shared<StarLeagueRankingPopup::Params>();
  params->icon = T(21700047);
  params->title = T(21700051);
  params->btnOkText = T(21700052);
  params->itemParams = ViewControl::GetStarRankingItemData(
      {.rank = int32_t(reward.rank), .rate = reward.rate, .score = reward.score, .leaderCard = reward.leaderCard});
  return answered<>([params](auto done) {
    ViewControl::OpenPopup("Custom/Popup_StarLeague_Ranking", params, ViewControl::Telling(done));
  });
}

Task Give() {
  auto reward = co_await Asked();
  if (reward) {
    co_await RankShown(*reward);
    auto rewards = ProvideControl::CreateList(reward->reward);
    co_await answered<int32_t>([&](auto done) { CardBookControl::RegistWithProvideList(rewards, done); });
    ProvideControl::Clear();
    ProvideControl::AddRewards(rewards, "");
    co_await answered<bool>([](auto done) {
      ProvideControl::Open({.icon = T(21700047), .title = T(21700048), .message = T(15), .btnOkText = T(21700049)},
                           done, "");
    });
  }
  state.completed(reward.has_value());
}

}  // namespace

void VimbrelRewardAssist::Open(std::function<void(bool)> completed) {
  auto rank = VimbrelLeagueControl::Rank();
  if (!running(state.flow) && !(rank && rank->IsReceivedReward())) return completed(false);
  state.completed = std::move(completed);
  if (running(state.flow)) return;
  auto task = CoroutineTaskManager::AddTask(Give());
  if (!task) return state.completed(false);
  state.flow = *task;
}
