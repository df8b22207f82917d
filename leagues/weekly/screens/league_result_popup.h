#pragma once
#include "app/players/league_class_view.h"
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "leagues/screens/moment_popup.h"

// "Custom/Popup_League_Result": the player's new class.
class LeagueResultPopup : public LeagueMomentPopup {
 public:
  enum { ANIM_PROMOTE, ANIM_DEGRADE };

  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
    int16_t specialUserCode = 0;
    std::string nickname;
    int32_t rank = 0;  // from 1
    bool isPromote = false;
    int32_t leagueTrophyIndex = 0;  // of last week's class
    bool useLeagueTrophyLight = false;
    std::string leagueClassName;
    int32_t updateTrophyIndex = 0;
    bool useUpdateTrophyLight = false;
    std::string updateClassName;
  };

  void OnBuild() override;

  Ref<Profile> profile;
  Ref<NickName> nickname;
  Ref<Label> rank;
  Ref<LeagueClassView> current, promote, degrade;
  Ref<Image> arrow;
  Color PromoteColor{1, 1, 1, 1}, DegradeColor{1, 1, 1, 1};
  FIELDS(LeagueResultPopup, LeagueMomentPopup, profile, nickname, rank, current, promote, degrade, arrow, PromoteColor,
         DegradeColor)
};
