#include "music/music_info_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "foundation/time.h"
#include "music/music_control.h"
#include "music/screens/music_info_old_popup.h"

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

void MusicInfoOldAssist::Open(int16_t musicCode, std::function<void()> closed) {
  auto song = MusicControl::GetData(musicCode);
  auto params = std::make_shared<MusicInfoOldPopup::Params>();
  if (auto texts = LocalePopupControl::Find(2051)) {
    params->title = texts->Title();
    params->btnOkText = texts->GetButton(0);
  }
  params->albumImage = song->AlbumImagePath();
  params->music = song->MusicName();
  params->album = song->AlbumName();
  params->track = std::to_string(song->TrackNumber());
  if (song->ReleaseDate()) params->release = DateText(TimeExtension::MsToDateTime(song->ReleaseDate()), "yyyy-MM-dd");
  params->genre = GenresOf(*song);
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_Old", params, ViewControl::Telling(closed));
}
