#include "leagues/weekly/take_headphone_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "leagues/league_popups.h"
#include "leagues/weekly/league_control.h"
#include "net/response_code.h"
#include "net/time_control.h"

namespace {

struct {
  TaskHandle flow;  // one at a time: what the server has given is shown, also when the player is elsewhere by then
  std::function<void()> completed;
} state;

void Complete() {
  if (auto done = std::exchange(state.completed, nullptr)) done();
}

Task Take() {
  using Gifts = std::pair<int32_t, LeagueControl::Gifts>;
  LoadingIndicator::Active();
  auto [result, gifts] = co_await answered<Gifts>([](auto done) {
    LeagueControl::TakeLeagueGiftAll([done](int32_t code, auto given) { done({code, std::move(given)}); });
  });
  if (result != ResponseCode::OK) DebugX::LogWarning("The player goes on without the league's gifts: {0}", result);
  AssetControl::DownloadPaths faces;
  for (auto& gift : gifts) AssetControl::AddPathSafe(&faces, gift.ProfilePath);
  if (!faces.empty()) co_await answered<>([&](auto done) { AssetControl::PreloadTexture(faces, done); });
  LoadingIndicator::Complete();

  for (auto& gift : gifts) {
    auto params = std::make_shared<TakeHeadphonePopup::Params>();
    params->icon = T(120401001);
    params->title = T(120402001);
    params->message = Text::Format(T(120403001), gift.Nickname);
    params->btnOkText = T(120404001);
    params->profilePath = gift.ProfilePath;
    params->nickname = gift.Nickname;
    params->headphone = 1;
    co_await answered<>(
        [&](auto done) { ViewControl::OpenPopup("Custom/Popup_Take_Headphone", params, ViewControl::Telling(done)); });
  }
  Complete();
}

}  // namespace

void TakeHeadphoneAssist::Open(std::function<void()> closed) {
  bool isWeekOver = LeagueControl::IsReward(TimeControl::CurrentTime());
  if (!ViewControl::IsEscapeResult && (!ViewControl::IsEscapeTitle || isWeekOver)) return closed();
  state.completed = std::move(closed);
  if (running(state.flow)) return;
  auto task = CoroutineTaskManager::AddTask(Take());
  if (!task) return Complete();
  state.flow = *task;
}
void TakeHeadphoneAssist::Close() { state.completed = nullptr; }
