#pragma once
#include "engine/math.h"
#include "store/packs/rules/preview_cards.h"

// Where everything stands in the preview of a card pack: the cards in rows, over each theme its name, beside the first
// one of a group its emblem, and a line between groups. Places count from the first card's, downwards negative.
struct PreviewGrid {
  struct Measures {
    int32_t itemColumnCount = 0;  // cards in a row; 0: all in one
    Vec2 itemInterval;            // from one card to the next
    double groupIntervalY = 20, themeIntervalY = 60;
    double defaultGroupPosY = 0, defaultThemePosY = 0, defaultLinePosY = 0;
    double defaultContentsHeight = 0;  // of everything, with one row or none
  };
  enum Kind : int32_t { Card, Group, Theme, Line };
  struct Piece {
    Kind kind;
    int32_t card;    // it is, or that it stands over
    int32_t number;  // of its kind; cards count from 0, the others from 1
    Vec2 at;
    bool hasLine = false;  // of a theme within a group
  };

  PreviewGrid(std::span<const CardBegins>, const Measures&);
  std::vector<Piece> pieces;  // from top to bottom
  double height = 0;
};
