#include "leagues/players/screens/league_user_info_popup.h"

#include "app/ports/settings.h"

COMPONENT(InfoTotalScoreView)
COMPONENT(InfoTopScoreView)
COMPONENT(LeagueUserInfoPopup)
static const Layouts::For<LeagueUserInfoPopup> popup{"Prefabs/Popup/Custom/Popup_League_UserInfo"};

void InfoTotalScoreView::Refresh(const Params& p) {
  titleText->text = p.titleText;
  scoreText->text = p.scoreText;
  btnRewardInfo.SetText(p.btnRewardInfoText);
}

void InfoTopScoreView::Refresh(const Params& p) {
  btnSwitch.gameObject->setActive(p.btnSwitchEnable);
  btnSwitch.SetText(p.btnSwitchText);
  weeklyRecordView->Refresh(p.weeklyRecordViewParam);
  weeklyRecordView->object()->setActive(p.isWeeklyView);
  arenaRecordView->Refresh(p.arenaRecordViewParam);
  arenaRecordView->object()->setActive(!p.isWeeklyView);
}

void LeagueUserInfoPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void LeagueUserInfoPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void LeagueUserInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Unbind();
  titleProfile->UpdateFace(params->titleProfilePath, false);
  btnHelp->setActive(Ports::HelpControl_IsEnableHelp());
  auto tell = [this](const Params::Touched& touched) {
    return [this, touched](int32_t, const Value&) {
      if (touched) touched(this);
    };
  };
  infoStatistics->BindEvent(InfoStatisticsView::EVENT::CardBook, tell(params->onEventStatCardbook));
  infoTotalScore->BindEvent(InfoTotalScoreView::EVENT::RewardInfo, tell(params->onEventRewardInfo));
  infoTopScore->BindEvent(InfoTopScoreView::EVENT::Switch, tell(params->onEventSwitchInfo));
  auto tellSong = [touched = params->onEventRecord](bool isArena) {
    return [touched, isArena](int32_t, const Value& index) {
      if (touched) touched(isArena, int32_t(std::get<int64_t>(index)));
    };
  };
  infoTopScore->weeklyRecordView->BindEvent(LeagueRecordView::EVENT::Record, tellSong(false));
  infoTopScore->arenaRecordView->BindEvent(LeagueRecordView::EVENT::Record, tellSong(true));
  if (scroller) scroller->setNormalized({0, 1});
}

void LeagueUserInfoPopup::OnRefresh() {
  Super::OnRefresh();
  auto params = GetParam<Params>();
  if (!params) return;
  auto basic = infoBasic->GetParam();
  params->getInfoBasicParams(*basic);
  infoBasic->Refresh(basic);
  auto statistics = infoStatistics->GetParam();
  params->getInfoStatisticsParams(*statistics);
  infoStatistics->Refresh(statistics);
  RefreshScore();
}
void LeagueUserInfoPopup::RefreshScore() {
  auto params = GetParam<Params>();
  if (!params) return;
  infoTotalScore->Refresh(params->getInfoTotalScoreParams());
  infoTopScore->Refresh(params->getInfoTopScoreParams());
}

void LeagueUserInfoPopup::Unbind() {
  infoStatistics->RemoveEvent(InfoStatisticsView::EVENT::CardBook);
  infoTotalScore->RemoveEvent(InfoTotalScoreView::EVENT::RewardInfo);
  infoTopScore->RemoveEvent(InfoTopScoreView::EVENT::Switch);
  infoTopScore->weeklyRecordView->RemoveEvent(LeagueRecordView::EVENT::Record);
  infoTopScore->arenaRecordView->RemoveEvent(LeagueRecordView::EVENT::Record);
}
void LeagueUserInfoPopup::OnClose() {
  Super::OnClose();
  Unbind();
}
