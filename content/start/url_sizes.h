#pragma once
#include "content/managed.h"

// How large the downloads are, so that the player can be asked first. Main thread.
namespace URLsControl {

void Open();
void Close();  // the sizes stay
bool IsOpened();
void LoadUrlMap();

// Bytes. What isn't in the list counts as 0.
int64_t GetFileSize(const Shared<DownloadPath>&);
int64_t CalcFileSize(const std::vector<Shared<DownloadPath>>&);
float ToMegabytes(int64_t bytes);
std::string SizeMessage(int32_t popupCode, int64_t bytes);  // what that popup says, with the size in it: "12.5"

// Loads, as features know them.
using WWWFile::LoadFrom_File_or_Location;
using WWWFile::LoadFrom_Location;
using WWWFile::LoadFrom_Ram_or_File_or_Location;
using WWWManaged::SetCdnTexture;

}  // namespace URLsControl
