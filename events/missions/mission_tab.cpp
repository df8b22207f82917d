/*
 * Puts one title on all labels of a tab and switches its badge, lock and highlight.
 */
#include "events/missions/mission_tab.h"

COMPONENT(MissionTab)

void MissionTab::Refresh(const Params& p) {
  for (auto& label : Text) label->text = p.title;
  Badge->setActive(p.isNew);
  Locked->setActive(p.isLocked);
}

void MissionTab::ShowOn(bool isOn) {
  toggle->set(isOn, false);
  BoxOn->setActive(isOn);
}
