#include "music/screens/music_info_mission_desc_popup.h"

COMPONENT(MusicInfoMissionDescPopup)

namespace {
const Layouts::For<MusicInfoMissionDescPopup> popup{"Prefabs/Popup/Custom/Popup_MusicInfo_MissionDesc"};
}

void MusicInfoMissionDescPopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>()) gauge->fillAmount = params->gaugeValue;
}
void MusicInfoMissionDescPopup::OnShortCut() {
  auto shortCut = GetParam<Params>()->missionShortCut;
  if (shortCut) shortCut();
}
