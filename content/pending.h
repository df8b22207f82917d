#pragma once
#include "content/types.h"

// The files that the game needs before it starts: controls add theirs while they open, the title screen downloads them.
namespace AssetControl {

using DownloadPaths = std::vector<Shared<DownloadPath>>;

void AddDownloadPath(const Shared<DownloadPath>&);  // null is ignored
DownloadPaths* DownloadPathList();  // in the order of adding; null: nothing was added since the clearing
void ClearDownloadPaths();

}  // namespace AssetControl
