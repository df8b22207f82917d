#pragma once
#include "app/texts/flow_title.h"
#include "content/types.h"
#include "ui/view.h"

class Song;

// What there is to know of a song: its album, its release, its genres.
class SongDetails : public View {
 public:
  Ref<RawImage> albumImage;
  Ref<FlowTitle> music, album, track, release, genre;

  void Show(const Song&);
  using View::Show;
  FIELDS(SongDetails, View, albumImage, music, album, track, release, genre)
};
