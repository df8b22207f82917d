#pragma once
#include "app/popups/popup.h"
#include "content/types.h"

// "Custom/Popup_Store_Detail": what a product is, beside a picture of it. Some have a voice to listen to.
class StoreDetailPopup : public Popup {
 public:
  enum class EVENT : int32_t { PreviewListen };  // the opener plays it
  struct Params : PopupParams {
    Shared<DownloadPath> imagePath;
    int32_t selectIndex = 0;  // code of the artist pack, for the opener
    bool isVoiceBtn = false;
    std::string voicePreviewText;
  };

  const ButtonCache& PreviewBtn() const { return previewBtn; }
  void OnPreviewListen() { DoEvent(EVENT::PreviewListen); }

  void OnBuild() override;
  Task ResizeBackground() override;

  ButtonCache previewBtn;
  FIELDS(StoreDetailPopup, Popup, previewBtn, OnPreviewListen)
};
