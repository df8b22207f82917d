#include "stage/screens/result_capture.h"

#include "app/top_bar/top_view_control.h"
#include "stage/result_share_assist.h"
#include "wallet/sharing/screen_picture.h"

Task ShareScreen(Ref<ResultView> view) {
  co_await endOfFrame();
  auto bar = TopViewControl::Instance();
  if (!view || !bar) co_return;

  view->RefreshProjectLogo(true);
  bar->RefreshShareButton(false);
  auto canvases = view->object()->allInChildren<Canvas>();
  canvases.push_back(bar->topView->object()->getInParents<Canvas>());
  auto screen = ScreenPicture::Take(canvases);
  view->RefreshProjectLogo(false);
  bar->RefreshShareButton(true);

  if (screen)
    ResultShareAssist::Open(screen->Cut(view->GetCaptureRect()), screen->Cut(view->GetCaptureRectWithoutTopBottom()));
}
