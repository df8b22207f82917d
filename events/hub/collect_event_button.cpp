#include "events/hub/collect_event_button.h"

#include "content/managed.h"
#include "net/time_control.h"

COMPONENT(CollectEventButton)

void CollectEventButton::Refresh(const Shared<DownloadPath>& icon, const std::string& name, const std::string& tickets,
                                 DateTime end) {
  endTime_ = end;
  title->text = name;
  ticketCount->text = tickets;
  WWWManaged::SetCdnTexture(iconImage, icon, nullptr, {}, false);
}

void CollectEventButton::eachFrame() {
  if (TimeControl::CurrentTime() < endTime_) return;
  endTime_ = DateLast;  // told once
  DoEvent(EVENT::Refresh, object());
}
