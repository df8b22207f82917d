#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "ui/widgets/tip_view.h"

// "Custom/Popup_Download_Confirm": asks before a song or an artist's pack is downloaded.
class DownloadConfirmPopup : public Popup {
 public:
  enum class TYPE : int32_t { Music, ArtistPack };

  struct Params : PopupParams {
    TYPE type = TYPE::Music;
    std::string downloadSize;  // as it is shown

    Shared<DownloadPath> albumPath;  // of a song
    std::string groupName, musicName;
    Color32 bgColor, nameColor;  // of its album; not shown
    float tipDelayTime = 0, tipDisplayTerm = 0;
    TipView::OnMessageCallback delegateTipMessage;

    Shared<DownloadPath> artistPackIconPath;  // of a pack
    std::string artistPackName;
    bool isOnVoice = false, isOnSign = false;  // it has voices, signatures
  };

  Ref<Object> musicInfo, artistPackInfo, voiceIcon, signIcon;
  Ref<RawImage> albumImage, artistPackImage;
  Ref<Label> groupText, musicName, downloadSize, artistPackName, artistPackDownload;
  Ref<TipView> tip;

  void OnBuild() override;
  FIELDS(DownloadConfirmPopup, Popup, musicInfo, artistPackInfo, voiceIcon, signIcon, albumImage, artistPackImage,
         groupText, musicName, downloadSize, artistPackName, artistPackDownload, tip)
};

// "System/Popup_Gauge": how far a download is. When it is complete, the popup shows the title and the message that its
// parameters have by then, and OK in place of Cancel.
class GaugePopup : public Popup {
 public:
  using ProgressCallback = std::function<float(GaugePopup&)>;  // 0..1; asked once a frame, and may change the popup

  struct Params : PopupParams {
    ProgressCallback progressCallback;  // none: there is no gauge
    float delayTime = 0, displayTerm = 0;
    TipView::OnMessageCallback delegateTipMessage;
  };

  UICache gaugeBase;
  Ref<Image> gauge;
  Ref<TipView> tip;

  bool GaugeVisible() const { return gaugeBase && gaugeBase.gameObject->activeSelf(); }
  void SetGaugeVisible(bool);
  void Complete();

  void OnBuild() override;
  FIELDS(GaugePopup, Popup, gaugeBase, gauge, tip)

 private:
  TaskHandle progress_;
  Task OnProgress(ProgressCallback);
};
