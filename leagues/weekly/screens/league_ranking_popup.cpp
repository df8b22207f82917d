#include "leagues/weekly/screens/league_ranking_popup.h"

#include "app/overlays/wait.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(LeagueRankingPopup)
static const Layouts::For<LeagueRankingPopup> popup{"Prefabs/Popup/Custom/Popup_League_Ranking"};

void LeagueRankingPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  leagueClass->ShowClass(params->trophyIndex, false, params->className);
  size_t places = params->itemParams.size();
  for (size_t i = 0; i < items.size(); i++) {
    items[i]->object()->parent()->setActive(i < places);
    if (i < places) items[i]->Refresh(params->itemParams[i]);
  }
  for (size_t i = 0; i < promoteIcons.size(); i++) promoteIcons[i]->setActive(int32_t(i) < params->promote);
  for (size_t i = 0; i < degradeIcons.size(); i++)
    degradeIcons[i]->setActive(i < places && int32_t(places - i) <= params->degrade);
  JumpToDataIndex(params->myRank);
  rankedTopEffect->setActive(params->myRank == 0);
  if (params->myRank == 0) CelebrateFirstPlace();
}

void LeagueRankingPopup::JumpToDataIndex(int32_t dataIndex) {
  auto last = int32_t(GetParam<Params>()->itemParams.size()) - 1;
  rankingScroller->setNormalized({0, last < 1 ? 1.f : 1 - float(std::max(dataIndex, 0)) / float(last)});
}

void LeagueRankingPopup::CelebrateFirstPlace() {
  constexpr double seconds = 5;
  auto celebrate = [self = Ref<LeagueRankingPopup>(this)](bool isOn) {
    if (!self) return;
    self->rankedTopEffect->setActive(isOn);
    self->btnOk.SetInteractable(!isOn);
    self->SetBtnXVisible(!isOn);
  };
  celebrate(true);
  SoundFx::Play(AssetControl::SOUND_WEEKLY_LEAGUE_TOP);
  Wait::Active(seconds, true, [celebrate] { celebrate(false); });
}
