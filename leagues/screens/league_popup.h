#pragma once
#include "app/popups/popup.h"
#include "leagues/arena/screens/arena_view.h"
#include "leagues/screens/league_views.h"

// "Custom/Popup_League_Weekly": the player's league. It opens on one of its tabs and stays there.
class LeaguePopup : public Popup {
 public:
  using TYPE = LeagueType;
  enum class EVENT : int32_t { WeeklyLeague, VimbrelLeague, Arena, Help };

  struct Params : PopupParams {
    TYPE type{};
    std::string weeklyLeagueTitle, vimbrelLeagueTitle, arenaTitle;
    bool isVimbrelLeague = false, isArenaLeague = false;  // their tabs are shown
    std::string today;
    bool isHelpActive = false;

    using Touched = std::function<void(Ref<LeaguePopup>)>;
    using TouchedRow = std::function<void(Ref<LeaguePopup>, int32_t index)>;
    Touched onWeeklyLeagueReward, onVimbrelLeagueReward;
    TouchedRow onWeeklyLeagueItem, onWeeklyLeagueRecord;
    WeeklyLeagueView::Params weeklyLeagueParam;
    std::optional<VimbrelLeagueView::Params> vimbrelLeagueParam;
  };

  void OnBuild() override;
  void OnRefresh() override;
  void OnClose() override;
  void SetLeagueView(TYPE);
  TYPE LeagueType() const { return leagueType_; }

  void OnWeeklyLeague() { DoEvent(EVENT::WeeklyLeague); }
  void OnVimbrelLeague() { DoEvent(EVENT::VimbrelLeague); }
  void OnArena() { DoEvent(EVENT::Arena); }
  void OnHelp() { DoEvent(EVENT::Help); }

  std::vector<Ref<Toggle>> leagueButtons;  // by TYPE
  std::vector<Ref<Label>> leagueButtonText;
  Ref<Object> btnHelp;
  Ref<WeeklyLeagueView> weeklyLeague;
  Ref<VimbrelLeagueView> vimbrelLeague;
  Ref<ArenaView> arena;
  Ref<Label> today;
  FIELDS(LeaguePopup, Popup, leagueButtons, leagueButtonText, btnHelp, weeklyLeague, vimbrelLeague, arena, today,
         OnWeeklyLeague, OnVimbrelLeague, OnArena, OnHelp)

 private:
  TYPE leagueType_{};
  void Unbind();
};
