#include "carddata/widgets/each_artist.h"

#include "carddata/master/artist_control.h"
#include "content/start/url_sizes.h"

COMPONENT(EachArtist)

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

void EachArtist::UpdateArtistName(const std::string& name, std::optional<PositionType> type) {
  auto what = artistName ? PositionName(type) : "";
  Write(artistName, name);
  Write(position, what);
  if (!what.empty() && position) startTask(PlacePosition());
}

Task EachArtist::PlacePosition() {
  constexpr float gap = 8;
  co_await nextFrame();  // the list has given the name its place
  auto name = artistName->object()->localPosition(), place = position->object()->localPosition();
  position->object()->setLocalPosition({name.x + float(artistName->preferredWidth()) + gap, place.y, 0});
}

void EachArtist::UpdateArtistName(const Shared<DownloadPath>& path) {
  if (!nameImage) return;
  if (path)
    URLsControl::SetCdnTexture(nameImage, path, nullptr, {}, true);
  else
    nameImage->setNativeSize();
}

void EachArtist::UpdateGroupDate(const std::string& date) { Write(groupDate, date); }
void EachArtist::UpdateTicketCount(const std::string& count) { Write(ticketCount, count); }

void EachArtist::whenDestroyed() {
  if (nameImage) nameImage->texture = nullptr;
  View::whenDestroyed();
}
