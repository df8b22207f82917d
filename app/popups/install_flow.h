#pragma once
#include "app/popups/notices/notice.h"
#include "app/popups/screens/download_popups.h"
#include "content/loading/feature_downloads.h"

// How files are fetched that the player has asked for: a question with their size, a popup with the progress, and after
// a failure the question again. Without a network it waits for one, as long as the player does.
struct Installation {
  using Answer = std::function<void(bool isOk)>;

  std::vector<Shared<DownloadPath>> files;
  std::function<void(int64_t bytes, Answer)> ask;
  std::function<Shared<CancellableSignal>(AssetControl::OnProgress)> download;
  ViewControl::Texts running, finished;  // of the progress popup
  std::function<std::string()> nextTip;
};

// The usual question, with the megabytes and so many of their decimals.
std::function<void(int64_t bytes, Installation::Answer)> AskForSize(int32_t decimals);
// The same with a look at what is fetched: `params` tell that alone.
void AskForSize(const Shared<DownloadConfirmPopup::Params>& params, int64_t bytes, Installation::Answer);

// As features ask for their files: the question says only how large they are.
Installation InstallationOf(std::vector<Shared<DownloadPath>> files,
                            std::function<Shared<CancellableSignal>(AssetControl::OnProgress)> download);

Task Install(Installation, Installation::Answer);  // true: the files are there
void WaitForNetwork(Installation::Answer);         // false: the player gave up
