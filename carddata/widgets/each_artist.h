#pragma once
#include "ui/view.h"

// Whose the things are that follow in a list.
class EachArtist : public View {
 public:
  void UpdateArtistName(const std::string&);
  void UpdateGroupDate(const std::string&);

  Ref<Label> artistName, groupDate;
  FIELDS(EachArtist, View, artistName, groupDate)
};
