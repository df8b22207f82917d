/*
 * Declares a group that lists mission rows below a picture, and the popup that shows such groups
 * for the selected tab. Whoever opens the popup passes Params with callbacks, which are asked
 * again at each refresh, so the popup needs no list of missions of its own. Tabs, groups and rows
 * are made from the templates tabType, groupType and itemType.
 */
#pragma once
#include "app/popups/popup.h"
#include "events/clones.h"
#include "events/hub/event_management_control.h"
#include "events/missions/mission_item.h"
#include "events/missions/mission_tab.h"

// Missions that belong together, below their picture and title.
class MissionEventGroup : public View {
 public:
  struct Params {
    std::string title, detail;
    Shared<DownloadPath> background;
    std::vector<MissionItem::Params> missions;
  };
  using View::Refresh;
  void Refresh(const Params&);

  Ref<RawImage> image;
  Ref<Label> Title, Detail;
  Ref<MissionItem> itemType;
  FIELDS(MissionEventGroup, View, image, Title, Detail, itemType)

 private:
  Clones<MissionItem> missions_;
};

// "Custom/Popup_MissionEvent_Detail": the missions of one event. Tab 0 has all of them.
class MissionEventDetailPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string remainedFormat, unlimitedTimeTxt;
    DateTime endTime;
    // When set, endTime isn't read: no end is shown, no countdown runs, and the popup doesn't
    // close by itself.
    bool isEndTimeOff = false;
    Shared<DownloadPath> headerPath, footerPath, footerBgPath;
    // Counts from 0, and is lowered to the last tab if getTabs gives fewer.
    int32_t openTab = 0;
    // Must be set, like getGroups and hasFooter, since a refresh calls them without a check.
    std::function<std::vector<MissionTab::Params>()> getTabs;
    std::function<std::vector<MissionEventGroup::Params>(int32_t tab)> getGroups;
    std::function<bool(int32_t tab)> hasFooter;  // the event's last picture
    std::function<void()> clickedDetailCallback;
  };

  void RefreshTabs();
  void RefreshItems();  // of the present tab
  void JumpToTop();

  void OnValueChanged(Ref<Object> tab);
  void OnClickedBack();
  void OnClickedDetail();

  void OnBuild() override;
  void OnRefresh() override;
  void eachFrame() override;

  Ref<MissionTab> tabType;
  Ref<MissionEventGroup> groupType;
  Ref<ScrollView> tabScroll, list;
  Ref<Object> footer;
  Ref<RawImage> fixedBackground, headerImage, footerImage;
  Ref<Label> remainedText, endText;
  Ref<Animation> tabContents;  // how those of another tab come in
  FIELDS(MissionEventDetailPopup, Popup, tabType, groupType, tabScroll, list, footer, fixedBackground, headerImage,
         footerImage, remainedText, endText, tabContents, OnValueChanged, OnClickedBack, OnClickedDetail)

 private:
  Clones<MissionTab> tabs_;
  Clones<MissionEventGroup> groups_;
  int32_t selected_ = 0;
  // The whole seconds last compared for the countdown. -1 matches no time left, so the next frame
  // writes the label.
  int64_t shownSeconds_ = -1;
};
