#pragma once
#include "app/popups/popup.h"
#include "leagues/league_record_view.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"

// "Custom/Popup_League_UserInfo": another player.

class InfoTotalScoreView : public View {  // the sum of the week's songs, and the way to what it gives
 public:
  enum class EVENT : int32_t { RewardInfo };
  struct Params {
    std::string titleText, scoreText, btnRewardInfoText;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void OnClickRewardInfo() { DoEvent(EVENT::RewardInfo); }

  Ref<Label> titleText, scoreText;
  ButtonCache btnRewardInfo;
  FIELDS(InfoTotalScoreView, View, titleText, scoreText, btnRewardInfo, OnClickRewardInfo)
};

class InfoTopScoreView : public View {  // those songs
 public:
  enum class EVENT : int32_t { Switch };
  struct Params {
    bool btnSwitchEnable = false;  // the player has songs in the arena, too
    std::string btnSwitchText;
    bool isWeeklyView = true;
    LeagueRecordView::Params weeklyRecordViewParam, arenaRecordViewParam;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void OnClickSwitchInfo() { DoEvent(EVENT::Switch); }

  ButtonCache btnSwitch;
  Ref<LeagueRecordView> weeklyRecordView, arenaRecordView;
  FIELDS(InfoTopScoreView, View, btnSwitch, weeklyRecordView, arenaRecordView, OnClickSwitchInfo)
};

class LeagueUserInfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { GUIDE };

  struct Params : PopupParams {
    Shared<DownloadPath> titleProfilePath;
    using Touched = std::function<void(Ref<LeagueUserInfoPopup>)>;
    Touched onEventStatCardbook, onEventRewardInfo, onEventSwitchInfo;
    std::function<void(bool isArena, int32_t index)> onEventRecord;  // a song
    std::function<void(InfoBasicView::Params&)> getInfoBasicParams;
    std::function<void(InfoStatisticsView::Params&)> getInfoStatisticsParams;
    std::function<InfoTotalScoreView::Params()> getInfoTotalScoreParams;
    std::function<InfoTopScoreView::Params()> getInfoTopScoreParams;
  };

  void OnBuild() override;
  void OnRefresh() override;
  void OnClose() override;
  void Show() override;  // all of it
  void Hide() override;
  void RefreshScore();
  void OnClickGuide() { DoEvent(EVENT::GUIDE); }

  Ref<Profile> titleProfile;
  Ref<Object> btnHelp;
  Ref<InfoBasicView> infoBasic;
  Ref<InfoStatisticsView> infoStatistics;
  Ref<InfoTotalScoreView> infoTotalScore;
  Ref<InfoTopScoreView> infoTopScore;
  FIELDS(LeagueUserInfoPopup, Popup, titleProfile, btnHelp, infoBasic, infoStatistics, infoTotalScore, infoTopScore,
         OnClickGuide)

 private:
  void Unbind();
};
