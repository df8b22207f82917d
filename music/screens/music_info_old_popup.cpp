#include "music/screens/music_info_old_popup.h"

COMPONENT(MusicInfoOldPopup)

namespace {
const Layouts::For<MusicInfoOldPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo_Old"};
}

void MusicInfoOldPopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>()) details->Show(*params->song);
}
