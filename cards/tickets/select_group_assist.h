#pragma once
#include "app/popups/popup.h"
#include "net/enums.h"

// The player uses a ticket: chooses a group, and then one of its cards, or gets cards of all its artists. Whoever opens
// it while another choice still runs is answered in its place.
class SelectGroupAssist {
 public:
  // True: a card was chosen and taken. Tickets for a group or for artists always tell false: they have said all that
  // there is to say.
  using CompleteCallback = std::function<void(bool isOk)>;

  // For a ticket in the mailbox.
  static void Open_Message(int64_t messageID, bool isLimited, int32_t selectCardCode, PaymentCategory,
                           CompleteCallback);
  // For one that was bought. `storePopup`: makes room for notices; may be null.
  static void Open_Store(int64_t storeCode, int32_t selectCardCode, int64_t ticketCount, PaymentCategory,
                         Ref<Popup> storePopup, CompleteCallback);

  static bool IsSelectCard(int32_t groupCode);  // tickets can choose some of its cards
};
