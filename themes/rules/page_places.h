#pragma once
#include "engine/math.h"

// Where the cards of a theme stand on its page, around the middle: in as many rows as let them be largest.
struct PagePlaces {
  double scale = 1;
  std::vector<Vec2> places;
};
PagePlaces PlacesOnPage(size_t cards, Vec2 page, Vec2 card);
