#pragma once
#include "music/music_control.h"

namespace GameControl {
struct Results;
}

// What a play must have been like, so that a hidden game may turn up after it. The tables have one condition a line:
//
//   ScoreMinMax=900000,999999
//   Groups=3,7
struct HiddenGameCondition {
  enum class CONDITION_TYPE : int32_t {
    ComposerContains,
    ComposerEqual,
    ChallengeMission,
    ChallengeCountMinMax,  // tries before the play
    CardGradeMinMax,       // of any card that was played
    JudgementMissMinMax,
    JudgementGoodMinMax,
    JudgementPerfectMinMax,
    JudgementSPerfectMinMax,
    ScoreMinMax,
    MaxComboMinMax,
    Groups,
    Musics
  };
  struct MinMax {  // both are inside
    int32_t min = 0, max = 0;
  };
  using Codes = std::vector<int32_t>;

  struct Play {
    const GameControl::Results& results;
    const MusicControl::Data& music;
    int32_t challengeCount;
  };
  bool Test(const Play&) const;
  std::string ToString() const;  // "{Type:ScoreMinMax, Min:900000, Max:999999}"

  CONDITION_TYPE Type;
  std::variant<std::string, bool, MinMax, Codes> Value;
};

// A line that can't be understood costs itself and a warning.
std::vector<HiddenGameCondition> ParseHiddenGameConditions(std::string_view script);
