#pragma once
#include "app/popups/popup.h"

// The mailbox on the screen: the player reads, takes and deletes messages, and chooses cards where a message offers it.
class MessageAssist {
 public:
  // Answers when the player has closed the mailbox. When the server can't be asked, none opens.
  static void Open(Popup::OnResultCallback);
  static void Close();  // with the lobby: ends what runs beside the popup
};
