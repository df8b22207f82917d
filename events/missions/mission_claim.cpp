/*
 * Claims one reward as a coroutine: after the server's answer it shows the rewards, or tells that
 * the mission is gone and fetches the list again, and then brings the popup back; other codes end
 * it with the popup untouched.
 */
#include "events/missions/mission_claim.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "events/claim.h"
#include "events/missions/mission_control.h"
#include "net/response_code.h"

Task ClaimMission(Ref<Popup> list, MissionClaim claim) {
  constexpr int32_t isGone = 6058;
  auto hide = [list] {
    if (list) list->Hide();
  };
  std::vector<RecentProvide> rewards;
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>([&](auto done) {
    MissionControl::GetMissionReward(claim.progressId, [&rewards, done](int32_t code, const auto& given) {
      // Stored before `done`, which lets the coroutine go on and read it.
      rewards = given;
      done(code);
    });
  });
  LoadingIndicator::Complete();
  if (result == ResponseCode::NOT_EXISTS_MISSION) {
    hide();
    co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(isGone, done); });
    co_await answered<int32_t>(claim.fetch);
  } else if (result == ResponseCode::OK) {
    claim.taken();
    co_await ShowClaimed(rewards, claim.source, hide);
  } else {
    co_return;
  }
  if (!list || !list->IsOpened()) co_return;
  list->Refresh();
  list->Show();
}
