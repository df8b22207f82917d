#include "events/hub/event_management_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "events/hub/collect_event_control.h"
#include "events/hub/event_rows.h"
#include "events/hub/screens/event_list_popup.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "ui/ports.h"

namespace {

using EVENT = MissionEventItem::EVENT;

Ref<MissionEventPopup> popup;  // while it is open

Task Open(Ref<Popup> list, int16_t code) {
  auto event = EventManagementControl::Find(code);
  bool isCollecting = event && event->EventType() == EventManagementType::COLLECT && CollectEventControl::IsEvent();
  co_await EventRows::Open(list, code);
  if (isCollecting && list) list->OnX();  // the X of the boxes leads back to the lobby
}

void OnEvent(EVENT event, int16_t code) {
  if (!popup) return;
  if (event == EVENT::Refresh) return popup->Refresh();
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  CoroutineTaskManager::AddTask(event == EVENT::Item ? Open(popup, code) : EventRows::TellHelp(popup, code));
}

Task Run(EventManagementAssist::CompleteCallback completed) {
  auto params = std::make_shared<MissionEventPopup::Params>();
  params->icon = LocaleControl::GetString(63, LocaleType::Icon);
  params->title = LocaleControl::GetString(63, LocaleType::Title);
  params->callbackGetParams = [] {
    auto rows = EventRows::All(&OnEvent);
    std::erase_if(rows, [](auto& row) { return row.isHide; });
    return rows;
  };
  LoadingIndicator::Active();
  co_await answered<>([](auto done) { AssetControl::PreloadTexture(EventRows::Banners(), done); });
  LoadingIndicator::Complete();
  if (popup) popup->OnX();  // a link has led here from it
  co_await answered<>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_MissionEvent", params, ViewControl::Telling(done),
                           [](Ref<Popup> opened) { popup = opened.as<MissionEventPopup>(); });
  });
  popup = nullptr;
  if (completed) completed(!EventManagementControl::DisplayList().empty());
}

}  // namespace

void EventManagementAssist::Open(CompleteCallback completed, bool) {
  CoroutineTaskManager::AddTask(Run(std::move(completed)));
}
