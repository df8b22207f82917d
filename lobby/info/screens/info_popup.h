#pragma once
#include "app/popups/popup.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"

// "Custom/Popup_Info": the player's two cards.
class InfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { DEBUG, GUIDE, SEARCH, SHARE };

  struct Params : PopupParams {
    std::string searchText, shareText, infoTipText;
    std::function<void(Ref<InfoPopup>)> onEventBasicEdit, onEventStatCardbook;
    std::function<Shared<InfoBasicView::Params>(Ref<InfoBasicView>)> getInfoBasicParams;
    std::function<Shared<InfoStatisticsView::Params>(Ref<InfoStatisticsView>)> getInfoStatisticsParams;
  };

  void Show() override;  // all of it
  void Hide() override;
  void RefreshEdit();  // the player has changed something

  void OnBuild() override;
  void OnRefresh() override;
  void OnClose() override;
  void OnGuide() { DoEvent(EVENT::GUIDE); }
  void OnSearch() { DoEvent(EVENT::SEARCH); }
  void OnShare() { DoEvent(EVENT::SHARE); }

  ButtonCache btnSearch, btnShare;
  Ref<Object> toggleDebug, btnHelp;
  Ref<InfoBasicView> infoBasic;
  Ref<InfoStatisticsView> infoStatistics;
  Ref<Label> infoTipText;
  FIELDS(InfoPopup, Popup, btnSearch, btnShare, toggleDebug, btnHelp, infoBasic, infoStatistics, infoTipText, OnGuide,
         OnSearch, OnShare)
};
