#include "battle/screens/season_popups.h"

COMPONENT(MusicBattleInfoPopup)
COMPONENT(MusicBattleResultPopup)

namespace {
const Layouts::For<MusicBattleInfoPopup> info{"Prefabs/Popup/Custom/Popup_MusicBattle_Info"};
const Layouts::For<MusicBattleResultPopup> result{"Prefabs/Popup/Custom/Popup_MusicBattle_Result"};
const Layouts::For<Popup> end{"Prefabs/Popup/Custom/Popup_MusicBattle_End"};
}  // namespace

void MusicBattleInfoPopup::OnBuild() {
  Super::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  startTitle->text = p->startTitle;
  musicBattleTitle->text = p->musicBattleText;
  seasonTitle->text = p->seasonTitle;
}

void MusicBattleResultPopup::OnBuild() {
  Super::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  endTitle->text = p->endTitle;
  rank->text = p->rank;
  rate->text = p->rate;
  desc->text = p->desc;
}
