/*
 * Opens the season pass screens for other code and guards the way to them. Open runs the banner or
 * a pass as a task and reports how it ended. CheckOpen is content with an open pass; otherwise it
 * fetches the state if that is due, and without success shows a notice before it answers false.
 * The requests to StarPassControl are wrapped with the loading indicator and answer through
 * callbacks, which `answered` lets a task await.
 */
#include "events/pass/star_pass_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/events.h"
#include "events/pass/open_banner.h"
#include "events/pass/open_pass.h"
#include "foundation/task_manager.h"
#include "net/error_router.h"
#include "net/response_code.h"
#include "net/time_control.h"

namespace {

using OPEN_TYPE = StarPassAssist::OPEN_TYPE;
using POPUP_EVENT_TYPE = StarPassAssist::POPUP_EVENT_TYPE;

// The constant exists for its initialiser, which fills the port at program start, so that callers
// of the port need not know this class.
const bool isFilled = [] {
  // The view is cast by its number, so both enums must keep matching values.
  Ports::StarPassAssist_Open = [](Ports::StarPassView view, int32_t pass, std::function<void(bool)> closed) {
    StarPassAssist::Open([closed](auto event) { closed(event != POPUP_EVENT_TYPE::EVENT_NULL); }, OPEN_TYPE(view), {},
                         pass);
  };
  return true;
}();

Task Open(StarPassAssist::CompleteCallback completed, OPEN_TYPE type, StarPassAssist::OpenCallback opened, int32_t id) {
  // This is what gets reported if the screen sets no other event.
  auto ended = POPUP_EVENT_TYPE::EVENT_NULL;
  if (type == OPEN_TYPE::BANNER)
    co_await OpenBanner(opened, ended);
  else
    co_await OpenPass(type, opened, id, ended);
  if (completed) completed(ended);
}

Task Check(std::function<void(bool isOpen)> done) {
  bool isOpen = StarPassAssist::IsOpenStarPass();
  if (!isOpen && StarPassAssist::IsRefreshStarPassInfo())
    isOpen = co_await answered<int32_t>(&StarPassAssist::GetStarPassState) == ResponseCode::OK;
  // The notice is awaited, so done(false) comes only after the player has closed it.
  if (!isOpen) co_await answered<>(&StarPassAssist::OpenPopup_StarPassPeriod);
  done(isOpen);
}

}  // namespace

void StarPassAssist::Open(CompleteCallback completed, OPEN_TYPE type, OpenCallback opened, int32_t starpassID) {
  CoroutineTaskManager::AddTask(::Open(std::move(completed), type, std::move(opened), starpassID));
}
void StarPassAssist::Open(std::function<void()> closed) {
  // The banner path doesn't use the pass id, so -1 has no effect. `closed` must be set, as it is
  // called directly.
  Open([closed](POPUP_EVENT_TYPE) { closed(); }, OPEN_TYPE::BANNER, {}, -1);
}

void StarPassAssist::CheckOpen(std::function<void(bool)> done) { Run(Check(std::move(done))); }

bool StarPassAssist::IsOpenStarPass() { return StarPassControl::IsStarPassOpen(); }
bool StarPassAssist::IsRefreshStarPassInfo() {
  auto at = StarPassControl::RefreshTime();
  // DateNone means that no time is set, so it doesn't count as due.
  return at != DateNone && TimeControl::CurrentTime() >= at;
}
bool StarPassAssist::IsMissionChanged(DateTime now) {
  auto at = StarPassControl::MissionRefreshTime();
  return at != DateNone && now >= at && StarPassControl::IsMissionListDue();
}

// Sends its request without asking whether it is due, which Check does beforehand, and leaves
// errors to the caller.
void StarPassAssist::GetStarPassState(std::function<void(int32_t)> done) {
  LoadingIndicator::Active();
  StarPassControl::GetStarPassState([done](int32_t result) {
    LoadingIndicator::Complete();
    if (done) done(result);
  });
}

void StarPassAssist::GetMissionList(std::function<void(int32_t)> done) {
  // A list that isn't due answers OK within this very call, without the loading indicator.
  if (!StarPassControl::IsMissionListDue()) {
    if (done) done(ResponseCode::OK);
    return;
  }
  LoadingIndicator::Active();
  StarPassControl::GetMissionList([done](int32_t result) {
    LoadingIndicator::Complete();
    // The end of the pass period is an expected answer and goes only to `done`; other failures
    // also pass through the general error handling.
    bool isKnown = result == ResponseCode::OK || result == ResponseCode::NOT_STARPASS_PERIOD;
    if (!isKnown) ApiExceptControl::Except(result);
    if (done) done(result);
  });
}

void StarPassAssist::OpenPopup_StarPassPeriod(std::function<void()> closed) {
  constexpr int32_t isOver = 101;
  ViewControl::OpenLocalePopup(isOver, [closed](bool) {
    if (closed) closed();
  });
}
