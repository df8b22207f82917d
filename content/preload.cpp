#include "content/preload.h"

#include "content/loading/waiting.h"
#include "content/managed.h"

namespace AssetControl {

void PreloadTexture(const DownloadPaths& paths, std::function<void()> callback) {
  auto batch = std::make_shared<WWWFileWaiting>();
  for (auto& path : paths)
    if (path) batch->Add(WWWManaged::LoadPicture(path, {}));
  batch->Callback = [callback = std::move(callback)](WWWFileWaiting&) {
    if (callback) callback();
  };
  batch->Start();
}

Task PreloadTextureAsync(Shared<DownloadPath> path) {
  if (!path) co_return;
  auto result = WWWManaged::LoadPicture(path, {});
  co_await until([result] { return result->Value()->IsDone; });
}

void AddPathSafe(DownloadPaths* list, const Shared<DownloadPath>& path) {
  if (list && path) list->push_back(path);
}

}  // namespace AssetControl
