#pragma once
#include "app/popups/popup.h"
#include "content/types.h"

// The question before the game quits, below a banner.
class ExitPopup : public Popup {
 public:
  struct Params : Popup::Params {
    Shared<DownloadPath> imagePath;
  };
  std::function<void()> BannerTouched;

  void OnBuild() override;
  void OnClickImage();

  Ref<RawImage> banner;
  FIELDS(ExitPopup, Popup, banner, OnClickImage)
};
