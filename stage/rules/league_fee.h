#pragma once
#include "data/common_control.h"

// What a play in the Vimbrel league costs. The stand-in server reckons with it too, so it stands in a header alone.
struct LeagueFee {
  enum class Currency { Headphone, RhythmPoint, Diamond } currency;
  int32_t amount = 0;
};

// The first plays of today's song are free but for headphones; then, and on the songs of past days, each costs more
// than the one before. `valueOf`: a price at an index from 0 to 4, as CommonControl::GetValue gives it.
template <class ValueOf>
LeagueFee FeeOfLeaguePlay(int32_t day, int32_t today, int32_t plays, const ValueOf& valueOf) {
  using enum CommonCodes;
  auto fee = [&](CommonCodes cost, CommonCodes type, int32_t priceIndex, CommonCodes priceCount) {
    constexpr int32_t rhythmPoints = 3;
    int32_t last = std::max(valueOf(priceCount, 0) - 1, 0);
    return LeagueFee{valueOf(type, 0) == rhythmPoints ? LeagueFee::Currency::RhythmPoint : LeagueFee::Currency::Diamond,
                     valueOf(cost, std::min(priceIndex, last))};
  };

  if (day != today) {
    constexpr int32_t playsAtFirstPrice = 4;
    int32_t index = std::max(plays - playsAtFirstPrice + 1, 0);
    return fee(STARLEAGUE_PAST_PLAY_FEE_COST, STARLEAGUE_PAST_PLAY_FEE_TYPE, index,
               STARLEAGUE_PAST_PLAY_FEE_COST_NUMBER);
  }
  int32_t freePlays = valueOf(STARLEAGUE_PLAY_FREE_COUNT, 0);
  if (plays < freePlays) return {LeagueFee::Currency::Headphone, std::max(valueOf(STARLEAGUE_HEADPHONE_USE, 0), 0)};
  return fee(STARLEAGUE_PLAY_FEE_COST, STARLEAGUE_PLAY_FEE_TYPE, plays - freePlays, STARLEAGUE_PLAY_FEE_COST_NUMBER);
}
