/*
 * Shows daily and weekly missions with a countdown, and running events in two further tabs. Data
 * passes through OnRefresh: it asks fill for the content of tab_, copies that into the popup's own
 * Params, and ShowTab draws from there. A touched tab goes through OnValueChanged to Select, which
 * sets tab_ before refreshing, while before_ keeps the tab that was left for one step back.
 */
#include "events/missions/screens/mission_popup.h"

#include "app/texts/date_text.h"
#include "content/local_paths.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "settings/guide_assist.h"
#include "ui/ports.h"

COMPONENT(MissionPopup)
static Layouts::For<MissionPopup> popup{"Prefabs/Popup/Custom/Popup_Mission"};

void MissionPopup::OnBuild() {
  Popup::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  tab_ = p->toggleIndex;
  before_.reset();
  for (size_t i = 0; i < tabs; i++) {
    for (auto box : {"Box/Text", "BoxOn/Text"}) toggles[i]->object()->find(box)->get<Label>()->text = p->menuTitle[i];
    toggles[i]->set(i == size_t(tab_), false);
  }
  btnHelp->setActive(p->isHelpActive);
}

void MissionPopup::OnRefresh() {
  Popup::OnRefresh();
  auto p = GetParam<Params>();
  auto now = p ? p->fill(tab_) : nullptr;
  // Without Params or an answer from fill there is nothing to draw, so the popup leaves before its
  // old content is touched.
  if (!now) return OnX();
  // Titles, callbacks and the text for no events stay as they were at opening, so fill needn't
  // supply them. The new marks are read straight from its answer.
  p->missions = now->missions;
  p->endTime = now->endTime;
  p->events = now->events;
  p->isSpecialEvent = now->isSpecialEvent;
  // The special tab has gone, so its player moves to Event; ShowTab then filters the copied events
  // for that tab.
  if (!p->isSpecialEvent && tab_ == TAP::SpecialEvent) tab_ = TAP::Event;
  RefreshNewMarks(*now);
  ShowTab();
}

void MissionPopup::RefreshNewMarks(const Params& p) {
  for (size_t i = 0; i < tabs; i++) newMark[i]->setActive(p.isNewMark[i]);
  // Rows already shown are matched by event code and only get their mark changed, with no
  // rebuilding of the list.
  for (auto& row : eventItems_.Shown())
    for (auto& event : p.events)
      if (event.code == row->GetParam().code) row->OnRefreshNewMark(event.isNew);
}

void MissionPopup::ShowTab() {
  auto p = GetParam<Params>();
  for (size_t i = 0; i < tabs; i++) {
    toggles[i]->set(i == size_t(tab_), false);
    toggles[i]->object()->find("BoxOn")->setActive(i == size_t(tab_));
  }
  toggles[size_t(TAP::SpecialEvent)]->object()->setActive(p->isSpecialEvent);
  missions->object()->setActive(!IsOfEvents());
  remainTimeObj->setActive(!IsOfEvents());
  events->object()->setActive(IsOfEvents());
  // Makes the next frame write the time again, as the new tab may have another end.
  shownSeconds_ = -1;

  items_.Show(itemType, p->missions.size(), [&](int32_t i, MissionItem& row) { row.Refresh(p->missions[size_t(i)]); });
  // These point into p->events, so that list must not change until the rows are filled.
  std::vector<const MissionEventItem::Param*> shown;
  for (auto& event : p->events) {
    bool isSpecial = event.eventType == EventManagementType::NEWBIE || event.eventType == EventManagementType::COMEBACK;
    if (IsOfEvents() && !event.isHide && isSpecial == (tab_ == TAP::SpecialEvent)) shown.push_back(&event);
  }
  eventItems_.Show(eventItemType, shown.size(),
                   [&](int32_t i, MissionEventItem& row) { row.Refresh(*shown[size_t(i)]); });
  none->setActive(IsOfEvents() && shown.empty());
  SetMessageString(p->emptyEventString);
}

void MissionPopup::OnValueChanged(Ref<Object> toggle) {
  auto number = StringExtension::TryParse<int32_t>(toggle->name);
  // The toggle's object must be named by its TAP number, as 1 for Weekly. Toggles going off, the
  // present tab and changes before the popup is open are ignored.
  if (!number || !IsOpened() || !toggle->get<Toggle>()->isOn() || TAP(*number) == tab_) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  before_ = tab_;
  Select(TAP(*number));
}

void MissionPopup::Select(TAP tab) {
  tab_ = tab;
  Refresh();
  for (auto& list : {missions, events}) list->setNormalized({0, 1});
  tabContents->stop();
  tabContents->play();
}

void MissionPopup::BackTouch() {
  // Taking the tab out of before_ allows a single step: after Daily, Weekly and Event, back leads
  // to Weekly, and back again leaves.
  if (auto tab = std::exchange(before_, std::nullopt)) Select(*tab);
}
void MissionPopup::OnBack() {
  // With nothing remembered, value_or gives tab_ itself and the popup leaves. The same happens if
  // OnRefresh has already moved the player to the remembered tab.
  if (before_.value_or(tab_) != tab_) return BackTouch();
  Popup::OnBack();
}

void MissionPopup::OnClickHelp() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  Hide();
  // The popup may be gone when the guide ends, so the Ref is checked before it is shown again.
  GuideAssist::Open(GuideAssist::GuideType::Mission, [self = Ref<MissionPopup>(this)](bool isOk) {
    if (!isOk && self) self->Show();
  });
}

void MissionPopup::eachFrame() {
  auto p = GetParam<Params>();
  if (!p || !IsOpened() || IsOfEvents()) return;
  auto now = TimeControl::CurrentTime();
  // Called in each frame until endTime moves on or the popup closes, so the callback must bear
  // being repeated.
  if (now > p->endTime) return p->resetCallback();
  auto seconds = std::chrono::floor<std::chrono::seconds>(p->endTime - now).count();
  if (std::exchange(shownSeconds_, seconds) == seconds) return;
  // Hours run past 24: 259205 seconds, three days and five seconds, read 72:00:05.
  remainTime->text = fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
  currentDate->text = DateText(now, "yyyy. MM. dd.");
}
