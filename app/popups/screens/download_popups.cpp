#include "app/popups/screens/download_popups.h"

#include "content/start/url_sizes.h"

COMPONENT(DownloadConfirmPopup)
COMPONENT(GaugePopup)

namespace {

void SetActive(const Ref<Object>& part, bool isActive) {
  if (part) part->setActive(isActive);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}
void ShowPicture(const Ref<RawImage>& image, const Shared<DownloadPath>& path, bool autoSize) {
  if (image) URLsControl::SetCdnTexture(image, path, nullptr, {}, autoSize);
}

}  // namespace

void DownloadConfirmPopup::OnBuild() {
  Super::OnBuild();
  SetActive(musicInfo, false);
  SetActive(artistPackInfo, false);
  auto params = GetParam<Params>();
  if (!params) return;
  auto& p = *params;

  if (p.type == TYPE::ArtistPack) {
    SetActive(artistPackInfo, true);
    ShowPicture(artistPackImage, p.artistPackIconPath, true);
    SetActive(voiceIcon, p.isOnVoice);
    SetActive(signIcon, p.isOnSign);
    SetText(artistPackName, p.artistPackName);
    SetText(artistPackDownload, p.downloadSize);
    if (tip) tip->Stop();
  } else if (p.type == TYPE::Music) {
    SetActive(musicInfo, true);
    ShowPicture(albumImage, p.albumPath, false);
    SetText(groupText, p.groupName);
    SetText(musicName, p.musicName);
    SetText(downloadSize, p.downloadSize);
    if (tip) tip->Setup(p.tipDelayTime, p.tipDisplayTerm, p.delegateTipMessage);
  }
}

void GaugePopup::SetGaugeVisible(bool isVisible) { SetActive(gaugeBase.gameObject, isVisible); }

void GaugePopup::OnBuild() {
  Super::OnBuild();
  SetBtnCancelVisible(true);
  SetBtnOkVisible(false);
  auto params = GetParam<Params>();
  stop(progress_);
  SetGaugeVisible(params && params->progressCallback);
  if (!params) return;
  if (params->progressCallback) {
    if (gauge) gauge->fillAmount = 0;
    progress_ = startTask(OnProgress(params->progressCallback));
  }
  if (tip) tip->Setup(params->delayTime, params->displayTerm, params->delegateTipMessage);
}

// The callback may close the popup, or open it anew.
Task GaugePopup::OnProgress(ProgressCallback callback) {
  Ref<GaugePopup> self = this;
  auto params = GetParam();
  for (float share = 0; share < 1;) {
    co_await endOfFrame();
    if (!IsOpened()) co_return;
    share = std::clamp(callback(*this), 0.f, 1.f);
    if (!self || !IsOpened() || GetParam() != params) co_return;
    if (gauge) gauge->fillAmount = share;
  }
  Complete();
}

void GaugePopup::Complete() {
  SetTitleString(GetParam()->title);
  SetMessageString(GetParam()->message);
  SetBtnCancelVisible(false);
  SetBtnOkVisible(true);
}
