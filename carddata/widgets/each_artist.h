#pragma once
#include "content/types.h"
#include "data/enums.h"
#include "ui/view.h"

// Whose the things are that follow in a list. A layout has the parts that its list needs.
class EachArtist : public View {
 public:
  // With a position, it stands behind the name.
  void UpdateArtistName(const std::string&, std::optional<PositionType> = {});
  void UpdateArtistName(const Shared<DownloadPath>&);  // the name as a picture
  void UpdateGroupDate(const std::string&);
  void UpdateTicketCount(const std::string&);

  void whenDestroyed() override;
  Ref<Label> artistName, position, groupDate, ticketCount;
  Ref<RawImage> nameImage;
  FIELDS(EachArtist, View, artistName, position, groupDate, ticketCount, nameImage)

 private:
  Task PlacePosition();
};
