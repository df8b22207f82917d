/*
 * Registers the answers that four of the ports give while nobody has filled them in, from a static
 * initializer.
 */
#include "rhythm/ports.h"

static const bool haveAnswers = [] {
  RhythmPorts::VimbrelLeagueDay.Otherwise([] { return 1; });
  RhythmPorts::BattleOnShowSyncScreenEnd.Otherwise([] { return true; });
  RhythmPorts::BattleIsFinish.Otherwise([] { return true; });
  RhythmPorts::BattleCommonFloat.Otherwise([](int32_t, float byDefault) { return byDefault; });
  return true;
}();
