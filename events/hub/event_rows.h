#pragma once
#include "app/popups/popup.h"
#include "content/pending.h"
#include "events/missions/event_item.h"

// What the missions' popup and the list of events share: their rows, and where these lead.
namespace EventRows {

using Event = EventManagementControl::Data;

bool IsNew(const Event&);  // something waits in it

// Of all that run now, in their order.
std::vector<MissionEventItem::Param> All(const std::function<void(MissionEventItem::EVENT, int16_t code)>&);
AssetControl::DownloadPaths Banners();

// Both hide the list meanwhile. They take the code of a hub's row, and do nothing when it runs no more.
Task Open(Ref<Popup> list, int16_t code);  // may close the list, when the player goes on from there
Task TellHelp(Ref<Popup> list, int16_t code);

}  // namespace EventRows
