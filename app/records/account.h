#pragma once
#include "app/popups/popup_params.h"
#include "content/types.h"

// What the popups of the maker's account show.

struct QuarvAccountEventPopupParams : PopupParams {
  Shared<DownloadPath> imagePath;
};

struct QuarvAccountJonCompletePopupParams : PopupParams {
  std::string join, verify, joinComplete;
  std::string completeContent1, completeContent2, completeContent3, completeContent4;
  Shared<DownloadPath> imagePath;  // of the gift; null: none
};
