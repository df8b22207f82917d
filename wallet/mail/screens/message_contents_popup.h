#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "foundation/types.h"
#include "ui/sprites.h"
#include "wallet/mail/screens/attachment_view.h"

// "Custom/Popup_Message_Contents": one message, with its picture or its gift above the text.
class MessageContentsPopup : public Popup {
 public:
  enum class GiftType : int32_t { RhythmPoint, Headphone, CardPackPremium };

  struct Params : PopupParams {
    Shared<DownloadPath> imageDownloadPath;  // none: no picture
    std::string imageURI;                    // where the picture leads; empty: nowhere
    DateTime expiredTime;
    int64_t objectID = 0;
    bool isReceipt = false;
    std::string receiptText;
    bool isGift = false;
    GiftType giftType{};
    std::optional<PaymentCategory> paymentcat;  // what is attached
    int32_t quantity = 0;
    std::function<void(int64_t objectID, Ref<MessageContentsPopup>)> OnClickedReceiptHandler;
    std::function<void(std::string uri, Ref<MessageContentsPopup>)> OnClickedImageHandler;
  };
  void ReceiptComplete();  // the receive button turns grey

  void Show() override { ShowPopupBase(); }  // keeps its result
  void Hide() override { HidePopupBase(); }
  void OnBuild() override;
  void OnClickedReceipt();
  void OnClickedImage();

  Ref<Object> btnReceipt, receiptArea, picture, gift;
  Ref<Object> aboveReceipt, withoutReceipt;  // where the contents stand
  Ref<RawImage> pictureImage;
  Ref<Image> receiptIcon, giftImage;
  Ref<Label> receiptText;
  Ref<SpritesComponent> giftSprites;
  Ref<AttachmentView> attachment;  // where neither picture nor gift tells what the message brings
  FIELDS(MessageContentsPopup, Popup, btnReceipt, receiptArea, picture, gift, aboveReceipt, withoutReceipt,
         pictureImage, receiptIcon, giftImage, receiptText, giftSprites, attachment, OnClickedReceipt, OnClickedImage)
};
