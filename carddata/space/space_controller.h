#pragma once
#include "engine/engine.h"
#include "foundation/types.h"

// On a space: its variants, in the order of the hours from which on each is seen.
class SpaceController : public Component {
 public:
  enum class Hour : int32_t {
    AM_00,
    AM_01,
    AM_02,
    AM_03,
    AM_04,
    AM_05,
    AM_06,
    AM_07,
    AM_08,
    AM_09,
    AM_10,
    AM_11,
    PM_12,
    PM_01,
    PM_02,
    PM_03,
    PM_04,
    PM_05,
    PM_06,
    PM_07,
    PM_08,
    PM_09,
    PM_10,
    PM_11
  };
  struct SpaceInfo {
    Ref<Object> space;
    Hour startTime{};
  };
  std::vector<SpaceInfo> infos;

  FIELDS(SpaceController, Component)
};

// The variant that is seen at a time, and when the next one takes its place.
struct SpaceTurn {
  size_t index;
  DateTime until;
};
SpaceTurn SpaceAt(const std::vector<SpaceController::SpaceInfo>&, DateTime now);  // there is at least one
