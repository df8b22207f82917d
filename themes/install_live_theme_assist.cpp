#include "themes/install_live_theme_assist.h"

#include "app/popups/install_flow.h"
#include "foundation/task_manager.h"
#include "themes/live_theme_control.h"

void InstallLiveThemeAssist::Open(std::function<void(bool isOk)> completed) {
  if (LiveThemeControl::GetNeedResourceList().empty()) return completed(true);
  WaitForNetwork([completed](bool isConnected) {
    if (!isConnected) return completed(false);
    auto files = LiveThemeControl::GetNeedResourceList();
    if (files.empty()) return completed(true);
    auto download = [files](auto onProgress) { return AssetControl::DownloadLiveTheme(files, onProgress); };
    CoroutineTaskManager::AddTask(Install(InstallationOf(files, download), completed));
  });
}
