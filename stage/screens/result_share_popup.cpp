#include "stage/screens/result_share_popup.h"

COMPONENT(ResultSharePopup)
static Layouts::For<ResultSharePopup> popup{"Prefabs/Popup/Custom/Popup_Result_Share"};

namespace {

// As large as its place allows: screens have different proportions.
void ShowIn(const Ref<RawImage>& image, const Shared<Texture>& picture) {
  image->texture = picture;
  if (!picture) return;
  Rect room = image->object()->parent()->rect();
  double scale = std::min(room.width / picture->width, room.height / picture->height);
  image->object()->setSizeDelta({picture->width * scale, picture->height * scale});
}

}  // namespace

void ResultSharePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  ShowIn(fullCaptureImage, params->fullCaptureImage);
  ShowIn(eraseTopBottomImage, params->eraseTopBottomImage);
  captureStateToggle->set(false, false);
  captureStateToggleName->text = params->capStateToggleName;
  ShowCapture(false);
}

void ResultSharePopup::ShowCapture(bool isWithoutBars) {
  captureStateIsDefault_ = !isWithoutBars;
  fullState->setActive(!isWithoutBars);
  eraseTopBottomState->setActive(isWithoutBars);
}

void ResultSharePopup::OnChangeCaptureState(bool isWithoutBars) {
  DoEvent(EVENT::ChangeCaptureState);
  ShowCapture(isWithoutBars);
}
