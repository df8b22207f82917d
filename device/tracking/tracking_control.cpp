#include "device/tracking/tracking_control.h"

#include "app/overlays/loading_indicator.h"
#include "device/kits/wall_kit.h"
#include "foundation/log.h"
#include "net/key_vault.h"
#include "net/version.h"

namespace {

constexpr int32_t userIdRetries = 2;

struct State {
  std::string userID;  // on its way to the service
  int32_t retries = 0;
  std::set<std::string> placements;  // that were asked for
  TrackingControl::OnContent requestCallback, showCallback;
  std::function<void()> closeCallback;
} state;

void Answer(TrackingControl::OnContent& callback, bool isOk) {
  if (auto told = std::exchange(callback, nullptr)) told(isOk);
}

void HearUserID(bool isOk) {
  if (!isOk && state.retries < userIdRetries) {
    ++state.retries;
    return TrackingKit().SetUserID(state.userID);
  }
  state.userID.clear();
  state.retries = 0;
}

ITrackingKit::Events Events() {
  using Placement = ITrackingKit::Placement;
  return {
      .requestSuccess =
          [](const Placement& p) {
            DebugX::Log("{0}: {1}", p.name, p.isContentAvailable ? "there are offers" : "no content is available");
            Answer(state.requestCallback, p.isContentAvailable);
          },
      .contentReady =
          [](const Placement& p) {
            DebugX::Log("{0}: ready", p.name);
            Answer(state.showCallback, true);
          },
      .contentShow = [](const Placement& p) { DebugX::Log("{0}: shown", p.name); },
      .contentDismiss =
          [](const Placement& p) {
            DebugX::Log("{0}: closed", p.name);
            LoadingIndicator::Complete();
            Answer(state.showCallback, false);
            if (auto closed = std::exchange(state.closeCallback, nullptr)) closed();
          },
      .requestFailure =
          [](const Placement& p, const std::string& error) {
            DebugX::Log("{0}: {1}", p.name, error);
            Answer(state.requestCallback, false);
          },
      .userID = HearUserID,
      .gameRequest =
          [](const Placement& p, const std::string& what, const std::function<void()>& completed) {
            DebugX::Log("{0}: {1}", p.name, what);
            completed();  // the game server gives the rewards
          },
  };
}

}  // namespace

void TrackingControl::Open() {
  auto& keys = KeyVault::OfferwallDataInfo();
  bool isIPhone = VersionControl::TargetDevice == Channel::IOS;
  TrackingKit().Connect(isIPhone ? keys.CurrentIOSKey() : keys.CurrentAndroidKey(), Events());
}

void TrackingControl::SetUserID(const std::string& userID) {
  if (!TrackingKit().IsConnected()) return;
  state.userID = userID;
  TrackingKit().SetUserID(userID);
}

bool TrackingControl::HasPlacementContent(const std::string& name) { return state.placements.contains(name); }

void TrackingControl::RequestPlacementContent(const std::string& name, OnContent callback) {
  state.requestCallback = std::move(callback);
  state.placements.insert(name);
  TrackingKit().RequestContent(name);
}

void TrackingControl::ShowPlacementContent(const std::string& name, OnContent callback, std::function<void()> closed) {
  state.showCallback = callback;
  state.closeCallback = std::move(closed);
  bool isKnown = HasPlacementContent(name);
  if (isKnown) TrackingKit().ShowContent(name);
  if (callback) callback(isKnown);
}

void TrackingControl::TrackEvent(TrackedEvent event) {
  if (Observer) Observer(event);
}

void TrackingControl::TrackEvent(const std::string& category, const std::string& name, int64_t value) {
  TrackEvent({category, name, "", "", {{"", value}}});
}

void TrackingControl::TrackEvent(const std::string& category, const std::string& name, const std::string& parameter1,
                                 const std::string& parameter2, int64_t value) {
  TrackEvent({category, name, parameter1, parameter2, {{"", value}}});
}
