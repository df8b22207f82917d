#include "battle/screens/download_popup.h"

COMPONENT(MusicBattleDownloadPopup)

namespace {
const Layouts::For<MusicBattleDownloadPopup> popup{"Prefabs/Popup/Custom/Popup_MusicBattle_Download"};
}

void MusicBattleDownloadPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  downloadSize->text = params->downloadSize;
  songs->SetData(params->musicParams);
  constexpr float delay = 0.1f, term = 10'000;  // there is one tip
  tip->Setup(delay, term, [text = params->tip] { return text; });
}
