#include "carddata/space/space_controller.h"

COMPONENT(SpaceController)

// Before the first one begins, the last of the day before is still there.
SpaceTurn SpaceAt(const std::vector<SpaceController::SpaceInfo>& infos, DateTime now) {
  auto isToCome = [&](auto& info) { return int32_t(info.startTime) > now.Hour(); };
  auto next = std::ranges::find_if(infos, isToCome);
  auto index = size_t((next == infos.begin() ? infos.end() : next) - infos.begin()) - 1;
  bool isTomorrow = next == infos.end();
  auto& change = isTomorrow ? infos.front() : *next;
  return {index, now.Date() + std::chrono::hours(int32_t(change.startTime) + (isTomorrow ? 24 : 0))};
}
