/*
 * Runs one installation: it waits for the network, reports at once if there is none or if the
 * files are already there, and otherwise queues the task that asks and downloads. The caller's
 * callback waits in a single slot, which each Open overwrites.
 */
#include "ar/install_ar_content_assist.h"

#include "app/popups/install_flow.h"
#include "app/texts/loading_tips.h"
#include "ar/ar_control.h"
#include "content/extra_resources.h"
#include "foundation/task_manager.h"

namespace {

constexpr int32_t LoadingTipCount = 9;

std::function<void(bool)> completeCallback;

void Complete(bool isOk) {
  // The slot is emptied before the call, so the callback may itself call Open without losing the
  // new one, and a second Complete does nothing.
  if (auto callback = std::exchange(completeCallback, nullptr)) callback(isOk);
}

bool IsThere(bool isKORRIMO) {
  return isKORRIMO ? ExtraResourceControl::IsExistKORRIMOAllFiles()
                   : ARControl::ARTrackedImageDownloaded() && ARControl::ARVideoFileDownloaded();
}

}  // namespace

void InstallARContentAssist::Open(bool isKORRIMO, std::vector<Shared<DownloadPath>> pathList,
                                  std::function<void(bool)> callback) {
  completeCallback = std::move(callback);
  Installation installation{
      .files = pathList,
      .ask = AskForSize(2),
      .download =
          [=](auto onProgress) { return AssetControl::DownloadARContent(pathList, isKORRIMO, std::move(onProgress)); },
      .running = {120701001, 186000007, 0, 186000003, 186000009},
      .finished = {120801001, 186000011, 0, 186000003, 186000009},
      .nextTip = [] { return ViewControl::GetLoadingTip(LoadingTipCount); }
  };
  WaitForNetwork([=](bool isConnected) {
    if (!isConnected) return Complete(false);
    // For the plain AR content this looks at the files of all rows, not just at pathList.
    if (IsThere(isKORRIMO)) return Complete(true);
    CoroutineTaskManager::AddTask(Install(installation, &Complete));
  });
}
