#include "carddata/rules/profile_places.h"

std::vector<ProfilePlace> PlaceProfiles(int count, const std::function<bool(int index)>& continues, int columns) {
  std::vector<ProfilePlace> places;
  ProfilePlace next;
  for (int i = 0; i < count; ++i) {
    next.isFirst = i == 0 || !continues(i);
    if (next.isFirst) {
      next.column = 0;
      next.section += i > 0;
    } else if (columns > 0 && next.column == columns) {
      next.column = 0;
      ++next.row;
    }
    places.push_back(next);
    ++next.column;
  }
  return places;
}
