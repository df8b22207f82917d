#pragma once
#include "engine/engine.h"

// A card of the player's group, as far as the play needs it. What its level adds to both card points, only the server
// decides: drawStats in server/cards.cpp.
struct IngameCard {
  enum class CardType : int32_t { None, Card, LiveTheme };

  int32_t Grade = 0;   // its tier
  int32_t Level = 0;   // its stars
  int32_t Score = 0;   // card point for the score
  int32_t Energy = 0;  // card point for the life gauge
  bool IsRaveBonusEffect = false;
  bool IsPrism = false;
  CardType cardType = CardType::None;
  bool isLiveTheme = false;
  bool isSignature = false;
};

using IngameCards = std::vector<std::optional<IngameCard>>;  // by its place in the group; an empty slot has none
