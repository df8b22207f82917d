#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "app/viewdata/make_params.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "device/tracking/business_events.h"
#include "leagues/arena/arena_assists.h"
#include "leagues/arena/arena_control.h"
#include "leagues/arena/screens/arena_ranking_popups.h"
#include "leagues/weekly/league_control.h"
#include "net/response_code.h"
#include "wallet/rewards/provide_control.h"

// The end of an arena: the final ranking, and with the first touch the reward.

namespace {

constexpr auto highest = LeagueWeeklyClass::CLASS_M3;
std::function<void()> completed;

void Complete() {
  if (auto done = std::exchange(completed, nullptr)) done();
}

void TakeReward(Ref<ArenaRankingPopup> popup, const ArenaControl::Reward& reward) {
  popup->TouchLock(true);
  ProvideControl::Clear();
  ProvideControl::AddRewards(reward.provides, "arenaReward");
  TrackingBusinessControl::SendProvideList(&reward.model.reward, "", "arenaRankingReward");
  ProvideControl::Open(
      {.icon = T(31011001), .title = ArenaControl::GetArenaName(highest), .message = T(15), .btnOkText = T(31014001)},
      [](bool) { Complete(); }, "arenaReward");
}

void OpenRankingPopup(Shared<ArenaControl::Reward> reward) {
  constexpr size_t top = 3;
  auto params = std::make_shared<ArenaRankingPopup::Params>();
  params->title = ArenaControl::GetArenaName(highest);
  params->icon = T(43003040);
  params->btnOkText = T(120104001);
  params->arenaType = ArenaWeeklyClass::CLASS_M;
  params->myRank = reward->MyRanking ? reward->MyRanking->Rank : -1;
  params->onClickedItemHandler = [reward](Ref<ArenaRankingPopup> popup) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    bool hasPlayed = reward->MyRanking && reward->MyRanking->Score != 0;
    !reward->provides.empty() || hasPlayed ? TakeReward(popup, *reward) : Complete();
  };
  for (size_t i = 0; i < reward->RankingList.size(); i++) {
    auto& row = reward->RankingList[i];
    if (row == reward->MyRanking) params->slotIndex = int32_t(i);
    ViewControl::GetArenaRankingItemViewData(
        row.get(),
        {.place = RankingPlace::RANKING_RESULT,
         .type = row == reward->MyRanking ? RankingType::My : RankingType::None,
         .leagueClass = int16_t(LeagueControl::LeagueClass())},
        (i < top ? params->topRankingParams : params->rankingItemParams).emplace_back());
  }
  ViewControl::OpenPopup("Custom/Popup_Arena_League_Ranking", params);
}

}  // namespace

void ArenaRewardAssist::Open(std::function<void()> closed) {
  completed = std::move(closed);
  LoadingIndicator::Active();
  ArenaControl::GetArenaReward([](int32_t result, Shared<ArenaControl::Reward> reward) {
    LoadingIndicator::Complete();
    result == ResponseCode::OK&& reward ? OpenRankingPopup(reward) : Complete();
  });
}
