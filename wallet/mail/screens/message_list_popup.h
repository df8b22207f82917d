#pragma once
#include "app/popups/popup.h"
#include "app/texts/flow_title.h"
#include "foundation/signal.h"
#include "foundation/types.h"
#include "net/enums.h"
#include "ui/list/recycling_list.h"
#include "ui/sprites.h"
#include "wallet/mail/screens/attachment_view.h"

// One message of the mailbox's list.
class MessageItem : public ListCell {
 public:
  enum class BUTTON_TYPE : int32_t { Detail, Receipt, Delete };

  struct Params {
    int64_t objectId = 0;
    int32_t type = 0;  // a MessageType: the icon
    std::string daysText, hoursText, minutesText, secondsText, expiredText;
    std::string subject, sender;
    bool isReceipt = false;  // has something to take; else it can be deleted
    bool isLimited = false;
    std::optional<PaymentCategory> paymentcat;
    int32_t quantity = 0;
    DateTime expiredTime;
    std::function<DateTime()> timeFunc;
    std::function<void(int64_t objectId, BUTTON_TYPE)> clickedCallback;
  };
  void SetData(Shared<const Params>);
  void DisabledMessage();  // it has expired

  void OnClickedDetail() { Tell(BUTTON_TYPE::Detail); }
  void OnClickedReceipt() { Tell(BUTTON_TYPE::Receipt); }
  void OnClickedDelete() { Tell(BUTTON_TYPE::Delete); }

  Ref<Button> btnDetail;
  Ref<Image> imageType, face;
  Ref<Label> sender, remainingTime, expired, receiptText;
  Ref<Object> btnReceipt, btnDelete, remaining;
  Ref<SpritesComponent> typeSprites;
  Ref<FlowTitle> flowTitle;
  Ref<AttachmentView> attachment;  // in place of the icon
  FIELDS(MessageItem, ListCell, btnDetail, attachment, imageType, face, sender, remainingTime, expired, receiptText,
         btnReceipt, btnDelete, remaining, typeSprites, flowTitle, OnClickedDetail, OnClickedReceipt, OnClickedDelete)

 private:
  Shared<const Params> params_;
  void Tell(BUTTON_TYPE);
  static Task CountDown(Ref<MessageItem>, Shared<const Params>);
};

// "Custom/Popup_Message_List": the mailbox. Its buttons call what its parameters hold.
class MessageListPopup : public Popup, public ListSource {
 public:
  enum class CurrentTabType : int32_t { ALL, SELECT };  // SELECT: messages that let the player choose a card

  using Handler = std::function<void(Ref<MessageListPopup>)>;
  using ItemHandler = std::function<void(int64_t objectId, Ref<MessageListPopup>)>;
  struct Params : PopupParams {
    bool isReceipt = false;  // "receive all" would bring something
    std::string emptyText, noticeText, receiptText;
    bool isEnabled = false;  // the gift for an advertisement is offered
    std::vector<Shared<MessageItem::Params>> itemParamsArray;
    ItemHandler onClickedItemDeleteHandler, onClickedItemDetailHandler, onClickedItemReceiptHandler;
    Handler onClickedAllReceiptHandler, onClickedAdCallback, onClickedAdOfferwallCallback;
    std::function<DateTime()> remainingTimeFunc, currentTimeFunc;  // when the gift is there again; now
  };
  void SetData(Shared<Params>);
  // The texts of the gift's button: now, in {0} hours, in {0} minutes.
  void RefreshAdButton(bool isActive, const std::string& bonusText, const std::string& hourText,
                       const std::string& minuteText);

  void OnClickedAllReceipt();
  void OnClickAd();
  void OnClickAdOfferwall();
  void OnClickedShowAllMsg() { ShowTab(CurrentTabType::ALL); }
  void OnClickedShowSelectCardMsg() { ShowTab(CurrentTabType::SELECT); }

  void OnBuild() override;
  int GetNumberOfCells(RecyclingList&) override { return int(dataList_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return itemHeight; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  struct BoxButton {  // a tab
    Ref<Object> off, on;
    Ref<Label> offText, onText;
    GROUP_FIELDS(BoxButton, off, on, offText, onText)
  };
  std::vector<BoxButton> boxButton;  // by CurrentTabType
  Ref<Object> upArrow, downArrow, emptyBase, btnAllReceipt, objAdAvailable, btnAdOfferwall;
  Ref<Label> emptyText, noticeText;
  ButtonCache btnAd;
  Ref<RecyclingList> list;
  Ref<Animation> tabContents;  // how the contents of another tab come in
  Ref<MessageItem> itemTemplate;
  float itemHeight = 0;
  FIELDS(MessageListPopup, Popup, boxButton, tabContents, upArrow, downArrow, emptyBase, btnAllReceipt, objAdAvailable,
         btnAdOfferwall, emptyText, noticeText, btnAd, list, itemTemplate, itemHeight, OnClickedAllReceipt, OnClickAd,
         OnClickAdOfferwall, OnClickedShowAllMsg, OnClickedShowSelectCardMsg)

 private:
  CurrentTabType currentTab_ = CurrentTabType::ALL;
  std::vector<Shared<MessageItem::Params>> dataList_;  // of the present tab
  void ShowTab(CurrentTabType);
  void ShowTabs();
  void FillRows(const Params&);
  void ShowArrows();
  void OnMoved(Vec2) { ShowArrows(); }
  void OnClickedItem(int64_t objectId, MessageItem::BUTTON_TYPE);
};
