/*
 * Sets up the engine for the first screen, and finds profile pictures by code.
 */
#include "app/view_control.h"

#include "app/ports/cards.h"
#include "app/ports/lobby.h"
#include "content/local_paths.h"
#include "ui/screen/screen_helper.h"
#include "widgets/ui_camera.h"
#include "widgets/widget_position.h"

void ViewControl::InnerOpen() {
  App::setFrameRate(60);
  WidgetPosition::Setup(ScreenHelper::BaseSize.x, ScreenHelper::BaseSize.y);
  Input::multiTouch = false;
  UICamera::EnableProcessTouch = UICamera::EnableProcessOthers = true;
  // Only the table of emblems depends on whether the game runs from an OBB; the folder of images
  // is the same either way.
  auto emblems = AssetControl::IsAndroidOBBPath() ? AssetControl::PATH_BUILTIN_OBBPATH_EMBLEM_CSV
                                                  : AssetControl::PATH_FILE_EMBLEM_LOADING;
  Ports::EmblemInfo_SetPaths(AssetControl::PATH_FOLDER_IMAGE_EMBLEM, emblems);
}

// A negative code means no picture and gives null without a search.
Shared<DownloadPath> ViewControl::ToProfilePath(int32_t code) {
  return code < 0 ? nullptr : Ports::ProfileControl_Find(code);
}
