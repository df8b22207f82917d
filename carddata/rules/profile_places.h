#pragma once
#include <functional>
#include <vector>

// Where a picture stands among those that are grouped by their artists.
struct ProfilePlace {
  int column = 0;
  int row = 0;  // rows that artists before it and its own have beyond their first one
  int section = 0;
  bool isFirst = false;  // of its artist
  bool operator==(const ProfilePlace&) const = default;
};

// `continues`: whether a picture shows the same artist as the one before it. No columns: each artist has one row.
std::vector<ProfilePlace> PlaceProfiles(int count, const std::function<bool(int index)>& continues, int columns);
