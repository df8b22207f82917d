#pragma once
#include "app/popups/popup.h"
#include "events/clones.h"
#include "events/missions/event_item.h"
#include "events/missions/mission_item.h"

// "Custom/Popup_Mission": missions of the day and the week with the time that is left for them, and the events that
// run.
class MissionPopup : public Popup {
 public:
  enum class TAP : int32_t { Daily, Weekly, Event, SpecialEvent };
  static constexpr size_t tabs = 4;

  struct Params : PopupParams {
    TAP toggleIndex{};  // opens first
    std::array<std::string, tabs> menuTitle;
    std::array<bool, tabs> isNewMark{};
    bool isSpecialEvent = false;  // its tab is there
    bool isHelpActive = false;
    std::string emptyEventString;

    std::vector<MissionItem::Params> missions;  // of the present tab
    DateTime endTime;                           // of their time
    std::vector<MissionEventItem::Param> events;

    std::function<Shared<Params>(TAP)> fill;  // what a tab shows; null: nobody knows any more
    std::function<void()> resetCallback;      // the time is over
  };
  void RefreshNewMarks(const Params&);  // of its tabs and events
  TAP CurrentToggleIndex() const { return tab_; }

  void OnValueChanged(Ref<Object> toggle);
  void OnClickHelp();
  void BackTouch();  // to the tab before

  void OnBack() override;  // there first, then out
  void OnBuild() override;
  void OnRefresh() override;
  void eachFrame() override;

  Ref<MissionItem> itemType;
  Ref<MissionEventItem> eventItemType;
  Ref<ScrollView> missions, events;
  std::vector<Ref<Toggle>> toggles;  // by TAP, as below
  std::vector<Ref<Object>> newMark;
  Ref<Object> remainTimeObj, btnHelp, none;
  Ref<Label> currentDate, remainTime;
  Ref<Animation> tabContents;  // how those of another tab come in
  FIELDS(MissionPopup, Popup, itemType, eventItemType, missions, events, toggles, newMark, remainTimeObj, btnHelp, none,
         currentDate, remainTime, tabContents, OnValueChanged, OnClickHelp)

 private:
  TAP tab_{};
  std::optional<TAP> before_;  // since the last step back
  Clones<MissionItem> items_;
  Clones<MissionEventItem> eventItems_;
  int64_t shownSeconds_ = -1;

  bool IsOfEvents() const { return tab_ >= TAP::Event; }
  void Select(TAP);
  void ShowTab();
};
