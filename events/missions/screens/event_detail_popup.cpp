/*
 * Shows the missions of one event in a popup with tabs, drawing on the fields and callbacks of its
 * Params. OnBuild sets pictures and times, while OnRefresh asks for tabs and groups anew, so
 * changed missions appear with the next refresh. selected_ ties the parts together: a touched tab
 * sets it, and the highlight, the groups and the footer follow it. Once the end has passed,
 * eachFrame leaves through OnOk, as the back button does.
 */
#include "events/missions/screens/event_detail_popup.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "events/missions/event_item.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(MissionEventGroup)
COMPONENT(MissionEventDetailPopup)
static Layouts::For<MissionEventDetailPopup> popup{"Prefabs/Popup/Custom/Popup_MissionEvent_Detail"};

void MissionEventGroup::Refresh(const Params& p) {
  WWWManaged::SetCdnTexture(image, p.background, nullptr, {}, false);
  Title->text = p.title;
  Detail->text = p.detail;
  missions_.Show(itemType, p.missions.size(), [&](int32_t i, MissionItem& row) { row.Refresh(p.missions[size_t(i)]); });
}

// --- The popup

void MissionEventDetailPopup::OnBuild() {
  Popup::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  selected_ = p->openTab;
  WWWManaged::SetCdnTexture(headerImage, p->headerPath, nullptr, {}, false);
  WWWManaged::SetCdnTexture(footerImage, p->footerPath, nullptr, {}, false);
  WWWManaged::SetCdnTexture(fixedBackground, p->footerBgPath, nullptr, {}, false);
  // This stays on the label when isEndTimeOff is set; otherwise eachFrame soon writes the
  // countdown over it.
  remainedText->text = p->unlimitedTimeTxt;
  endText->text = p->isEndTimeOff ? "" : TimeControl::EndTimeFormat(p->endTime);
  shownSeconds_ = -1;
}

void MissionEventDetailPopup::OnRefresh() {
  Popup::OnRefresh();
  // The tabs go first, as they may lower selected_, which the items then use.
  RefreshTabs();
  RefreshItems();
}

void MissionEventDetailPopup::RefreshTabs() {
  auto p = GetParam<Params>();
  if (!p) return;
  auto tabs = p->getTabs();
  // If tabs have gone, the last one is taken: 3 with two tabs left becomes 1.
  selected_ = std::min(selected_, int32_t(tabs.size()) - 1);
  tabs_.Show(tabType, tabs.size(), [&](int32_t i, MissionTab& tab) {
    tab.Refresh(tabs[size_t(i)]);
    tab.ShowOn(i == selected_);
  });
}

void MissionEventDetailPopup::RefreshItems() {
  auto p = GetParam<Params>();
  if (!p) return;
  auto groups = p->getGroups(selected_);
  groups_.Show(groupType, groups.size(),
               [&](int32_t i, MissionEventGroup& group) { group.Refresh(groups[size_t(i)]); });
  footer->setActive(p->hasFooter(selected_));
  footer->setSiblingIndex(-1);
}

void MissionEventDetailPopup::JumpToTop() { list->setNormalized({0, 1}); }

void MissionEventDetailPopup::OnValueChanged(Ref<Object> tab) {
  // The tab's object must be named by its index, such as 2 for the third tab. A toggle that is now
  // off is passed over.
  auto number = StringExtension::TryParse<int32_t>(tab->name);
  if (!number || !tab->get<Toggle>()->isOn()) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  // exchange stores the new tab and gives the old one. Touching the present tab again only plays
  // the sound and restores the highlight; the list keeps its place.
  bool isOther = std::exchange(selected_, *number) != *number;
  for (auto& each : tabs_.Shown()) each->ShowOn(each->object() == tab);
  if (!isOther) return;
  RefreshItems();
  JumpToTop();
  tabContents->stop();
  tabContents->play();
}

void MissionEventDetailPopup::OnClickedBack() {
  UIPorts::PlaySound(AssetControl::SOUND_CLOSE);
  OnOk();
}
void MissionEventDetailPopup::OnClickedDetail() {
  if (auto p = GetParam<Params>()) p->clickedDetailCallback();
}

void MissionEventDetailPopup::eachFrame() {
  auto p = GetParam<Params>();
  if (!p || !IsOpened() || p->isEndTimeOff) return;
  auto remaining = p->endTime - TimeControl::CurrentTime();
  if (remaining < TimeSpan::zero()) return OnOk();
  // Rounding down lets the label change once a second, not in each frame: 61.9 and 61.2 seconds
  // both count as 61.
  auto seconds = std::chrono::floor<std::chrono::seconds>(remaining).count();
  if (std::exchange(shownSeconds_, seconds) != seconds) remainedText->text = RemainedText(p->remainedFormat, remaining);
}
