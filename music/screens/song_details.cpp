#include "music/screens/song_details.h"

#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "content/managed.h"
#include "foundation/string.h"
#include "foundation/time.h"
#include "music/song.h"

COMPONENT(SongDetails)

namespace {

std::string GenresOf(const Song& song) {
  constexpr int32_t genres = 10400000;  // the text of each follows
  std::string all;
  for (auto& type : song.MusicType()) {
    if (!all.empty()) all += ", ";
    all += LocaleControl::GetString(genres + StringExtension::TryParse<int32_t>(type).value_or(0));
  }
  return all;
}

}  // namespace

void SongDetails::Show(const Song& song) {
  WWWManaged::SetCdnTexture(albumImage, song.AlbumImagePath(), nullptr, {}, false);
  music->SetText(song.MusicName());
  album->SetText(song.AlbumName());
  track->SetText(std::to_string(song.TrackNumber()));
  auto date = song.ReleaseDate() ? DateText(TimeExtension::MsToDateTime(song.ReleaseDate()), "yyyy-MM-dd") : "";
  release->SetText(date);
  genre->SetText(GenresOf(song));
}
