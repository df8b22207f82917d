#include "music/screens/music_info_old_popup.h"

#include "content/managed.h"

COMPONENT(MusicInfoOldPopup)

namespace {
const Layouts::For<MusicInfoOldPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo_Old"};
}

void MusicInfoOldPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  WWWManaged::SetCdnTexture(albumImage, params->albumImage, nullptr, {}, false);
  music->SetText(params->music);
  album->SetText(params->album);
  track->SetText(params->track);
  release->SetText(params->release);
  genre->SetText(params->genre);
}
