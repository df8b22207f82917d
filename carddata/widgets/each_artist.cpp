#include "carddata/widgets/each_artist.h"

COMPONENT(EachArtist)

void EachArtist::UpdateArtistName(const std::string& name) {
  if (artistName) artistName->text = name;
}
void EachArtist::UpdateGroupDate(const std::string& date) {
  if (groupDate) groupDate->text = date;
}
