/*
 * Shows the mission tabs of a pass and the missions of the selected one; a newly chosen tab is
 * reported through a callback, and its rows come in through RefreshView.
 */
#include "events/pass/screens/pass_mission_view.h"

#include "content/local_paths.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(StarPassMissionView)

void StarPassMissionView::RefreshView(const Params& p) {
  selectType_ = p.selectToggle;
  clicked_ = p.ClickWeeklyCallBack;
  // With 5 toggles and 3 tabs, those at 3 and 4 are hidden.
  for (size_t i = 0; i < tabMenu.size(); i++) {
    tabMenu[i]->object()->setActive(i < p.tabs.size());
    if (i >= p.tabs.size()) continue;
    tabMenu[i]->Refresh(p.tabs[i]);
    tabMenu[i]->toggle->setInteractable(!p.tabs[i].isLocked);
    tabMenu[i]->ShowOn(int16_t(i) == selectType_);
  }
  itemList_.Show(itemType, p.missions.size(), [&](int32_t i, MissionItem& row) { row.Refresh(p.missions[size_t(i)]); });
}

void StarPassMissionView::OnValueChanged(Ref<Object> toggle) {
  auto tab = StringExtension::TryParse<int16_t>(toggle->name);
  // The object's name is the tab's index. Toggles that go off and the tab already shown are passed
  // over; selectType_ itself changes only in RefreshView.
  if (!tab || !toggle->get<Toggle>()->isOn() || *tab == selectType_ || !clicked_) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  clicked_(*tab);
  scrollRect->setNormalized({0, 1});
}
