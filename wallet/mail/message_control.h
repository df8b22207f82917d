#pragma once
#include "app/records/reward.h"
#include "content/types.h"
#include "wallet/mail/message_data.h"

// The player's mailbox: its messages as the server last listed them, and the requests that take or delete them. Taking
// and deleting leave the list as it is: refresh it afterwards.
class MessageControl {
 public:
  using Data = MessageData;

  // Asks the server for notices and messages. Answers 1000, or the code of what went wrong.
  static void GetMessageList(bool isForce, std::function<void(int32_t result)>);
  static void Open(bool isFullMessage);  // with the messages that have come; the flag is for the first list alone
  static void Close();
  static bool IsOpened();

  // --- The messages.
  static Shared<MessageData> Find(int64_t id);                   // null: there is no such message
  static const std::map<int64_t, Shared<MessageData>>& Map();    // all of the last list
  static const std::vector<Shared<MessageData>>& DisplayList();  // those that haven't ended, the newest first
  static void UpdateDisplayList();
  static bool HasReceipt();  // "receive all" would bring something

  // A description may be JSON with a picture, a link and a text.
  struct DescriptionResponse {
    Shared<DownloadPath> imageDownloadPath;
    std::string imageLink;  // for UriExecuteControl; empty: none
    std::string bodyText;
  };
  static DescriptionResponse ConvertDescription(int64_t objectID, const std::string& text);

  // --- Requests. Once the server has given something, the answer is 1000 with the rewards.
  using TakeAttachmentCallback = std::function<void(int32_t result, ProvideList)>;
  static void TakeAttachment(int64_t objectID, bool isLimited, TakeAttachmentCallback);
  static void TakeAttachmentAll(TakeAttachmentCallback);
  static void TakeAttachedCard(int64_t messageID, int32_t cardCode, bool isLimited, TakeAttachmentCallback);  // chosen
  static void Delete(int64_t objectID, std::function<void(int32_t result)>);

  // --- Marks.
  static bool IsNewMark();  // lobby and top bar show one: mail lay there at the last look, or a video waits
  static void SetIsNewMark(bool);
  static bool IsOpenMessagePopup();  // the player has looked since the last notice of new mail
  static void SetIsOpenMessagePopup(bool);
  static bool IsNewInventoryFullMessage();  // cards without room have come since the last list
  static void SetIsNewInventoryFullMessage(bool);
  static void MessageListSaveForClient();  // the player has seen these messages

  static inline int32_t RefreshTime = 300;  // seconds between two refreshes without `isForce`
};
