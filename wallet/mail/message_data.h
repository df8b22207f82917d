#pragma once
#include "foundation/types.h"
#include "net/records.h"

// One message of the mailbox, with its texts as they are shown.
class MessageData {
 public:
  explicit MessageData(Shared<Message> raw);
  const Shared<Message> Raw;  // never null

  int64_t ObjectID() const { return Raw->objectID; }
  MessageType Type() const { return Raw->type; }
  MessageStatus Status() const { return Raw->status; }
  void SetStatus(MessageStatus status) { Raw->status = status; }
  const std::optional<std::string>& Sender() const { return Raw->sender; }
  bool IsManagerSend() const { return !Raw->sender; }  // from the operators
  bool IsGiftMsg() const { return Raw->subject == "Locale@9"; }
  bool IsInvenFullMsg() const { return Raw->subject == "Locale@1"; }  // cards that had no room came here

  // --- Subject and description: texts, or codes of texts when IsLocale.
  bool IsLocale = false;  // stands before the texts, whose making sets it
  std::string Subject, Description;
  const std::string& SubjectRaw() const { return Raw->subject; }
  const std::string& DescriptionRaw() const { return Raw->description; }

  // --- What is attached.
  std::string provideItemName;  // "Diamonds: 30"; empty: nothing is attached
  std::optional<PaymentCategory> PaymentCat() const { return Raw->provideItem; }
  std::optional<int32_t> Quantity() const { return Raw->quantity; }
  const std::string& provideItemSub() const { return Raw->provideItemSub; }
  bool IsReceipt() const { return Raw->provideItem && Raw->quantity; }  // there is something to take
  bool IsCardProvideItem() const;
  bool CheckSelectCardFull() const;  // the player can't hold so many tickets

  // --- Limited ones end.
  bool isLimited() const { return Raw->isLimited; }
  DateTime ExpiredTime() const;
  bool IsExpired(DateTime now) const { return isLimited() && ExpiredTime() <= now; }
};
