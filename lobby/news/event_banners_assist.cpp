#include "lobby/news/event_banners_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "lobby/news/news_control.h"
#include "lobby/news/screens/event_banners_popup.h"

namespace {

const bool isFilled = [] { return Ports::EventBannersAssist_Open = &EventBannersAssist::Open, true; }();

Shared<PopupParams> BoardParams() {
  auto params = std::make_shared<EventBannersPopup::Params>();
  params->icon = LocaleControl::GetString(21705002);
  params->title = LocaleControl::GetString(21705003);
  params->useBlind = true;
  params->badgeNewText = LocaleControl::GetString(21705007);
  params->badgePopularText = LocaleControl::GetString(21705008);
  params->badgeDeadLimitedTitleText = LocaleControl::GetString(21705009);
  return params;
}

// News that can't be fetched leave the board as it was.
Task Run(std::function<void()> closed) {
  co_await answered<int32_t>([](auto done) { NewsControl::GetNewsData(done); });
  NewsControl::UpdateDisplayList();
  AssetControl::DownloadPaths pictures;
  for (auto& news : NewsControl::BannerDisplayList()) AssetControl::AddPathSafe(&pictures, news->ImagePath());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
  co_await answered<>([](auto done) {
    ViewControl::OpenPopup("Custom/Popup_EventBanners", BoardParams(), ViewControl::Telling(done));
  });
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::NewsUpdate);
  if (closed) closed();
}

}  // namespace

void EventBannersAssist::Open(std::function<void()> closed) { CoroutineTaskManager::AddTask(Run(std::move(closed))); }
