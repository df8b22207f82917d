#pragma once
#include "content/pending.h"

// Loads pictures into the memory cache before a screen shows them. What can't be loaded counts as done.
namespace AssetControl {

void PreloadTexture(const DownloadPaths&, std::function<void()> callback);
Task PreloadTextureAsync(Shared<DownloadPath>);
void AddPathSafe(DownloadPaths*, const Shared<DownloadPath>&);  // when there are both

}  // namespace AssetControl
