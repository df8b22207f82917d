#include "wallet/mail/screens/message_contents_popup.h"

#include "content/managed.h"

COMPONENT(MessageContentsPopup)
static Layouts::For<MessageContentsPopup> popup{"Prefabs/Popup/Custom/Popup_Message_Contents"};

namespace {

int32_t GiftPictureOf(const MessageContentsPopup::Params& params) {
  if (params.giftType != MessageContentsPopup::GiftType::CardPackPremium) return int32_t(params.giftType);
  return params.quantity == 30 ? 4 : params.quantity == 10 ? 3 : 2;
}

}  // namespace

// The contents are a column in a scroll view: they find their places by themselves when the picture has come.
void MessageContentsPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  auto& path = params->imageDownloadPath;
  bool hasPicture = path && !path->Url().empty() && !path->FilePath().empty();
  messageText.at(0)->richText = !params->isGift;  // another player wrote it
  picture->setActive(false);
  gift->setActive(!hasPicture && params->isGift);
  if (hasPicture)
    WWWManaged::SetCdnTexture(pictureImage, path, nullptr, [self = Ref<MessageContentsPopup>(this)](bool isOk, auto) {
      if (self) self->picture->setActive(isOk);
    });
  else if (params->isGift)
    giftImage->sprite = giftSprites->GetSprite(GiftPictureOf(*params));
  attachment->Show(gift->activeSelf() ? std::nullopt : params->paymentcat, params->quantity);
  if (!params->receiptText.empty()) receiptText->text = params->receiptText;
  receiptArea->setActive(params->isReceipt);
  scroller->object()->setParent(params->isReceipt ? aboveReceipt : withoutReceipt);
}

void MessageContentsPopup::ReceiptComplete() {
  constexpr Color32 grey{90, 90, 90, 255};
  if (auto& params = GetParam()) params->recycle = false;  // the next message begins with a fresh button
  if (auto button = btnReceipt->get<Button>()) button->setInteractable(false);
  if (receiptIcon) receiptIcon->color = grey;
  receiptText->color = grey;
}

void MessageContentsPopup::OnClickedReceipt() {
  auto params = GetParam<Params>();
  if (params && params->OnClickedReceiptHandler) params->OnClickedReceiptHandler(params->objectID, this);
}
void MessageContentsPopup::OnClickedImage() {
  auto params = GetParam<Params>();
  if (params && !params->imageURI.empty() && params->OnClickedImageHandler)
    params->OnClickedImageHandler(params->imageURI, this);
}
