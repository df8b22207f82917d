/*
 * Fills the detail popup with a picture and, for products with a voice, a preview button.
 */
#include "store/screens/store_detail_popup.h"

#include "content/managed.h"

COMPONENT(StoreDetailPopup)
static Layouts::For<StoreDetailPopup> popup{"Prefabs/Popup/Custom/Popup_Store_Detail"};

void StoreDetailPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  SetImageVisible(true);
  WWWManaged::SetCdnTexture(image, params->imagePath, nullptr, {}, false);
  previewBtn.SetText(params->voicePreviewText);
  previewBtn.gameObject->setActive(params->isVoiceBtn);
}

Task StoreDetailPopup::ResizeBackground() {
  // There must be at least one message text, or at() throws. The reference is used again after the
  // wait, so the list mustn't be changed meanwhile.
  auto& text = messageText.at(0);
  text->color.a = 0;  // until it has its place
  co_await Popup::ResizeBackground();
  text->color.a = 1;
}
