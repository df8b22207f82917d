/*
 * Keeps one shared list, created by the first path added and gone after clearing.
 */
#include "content/pending.h"

namespace AssetControl {

namespace {
std::optional<DownloadPaths> downloadPathList;
}  // namespace

void AddDownloadPath(const Shared<DownloadPath>& path) {
  if (!path) return;
  if (!downloadPathList) downloadPathList.emplace();
  downloadPathList->push_back(path);
}
// Good until ClearDownloadPaths; adding may move the elements.
DownloadPaths* DownloadPathList() { return downloadPathList ? &*downloadPathList : nullptr; }
void ClearDownloadPaths() { downloadPathList.reset(); }

}  // namespace AssetControl
