#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The player's mailbox.
class PostBox : public ICommand {
 public:
  static Handle getMessageList(Reply<> callback);  // fills the table of messages
  static Handle takeAttachment(Reply<std::vector<RecentProvide>> callback, int64_t messageObjectID, bool isLimited);
  static Handle takeAttachmentAll(Reply<std::vector<RecentProvide>> callback);
  static Handle takeAttachmentSelectItem(Reply<std::vector<RecentProvide>> callback, int64_t messageID,
                                         int32_t cardCode, bool isLimited);  // of a message that lets one choose a card
  static Handle delete_(Reply<> callback, int64_t messageObjectID);
  // The operators' notices, and their version.
  static Handle pullNoticeMessage(Reply<std::vector<SimpleNotice>, int32_t> callback);
};
