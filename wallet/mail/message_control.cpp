#include "wallet/mail/message_control.h"

#include "app/ports/wallet.h"
#include "cards/book/card_book_control.h"
#include "content/paths.h"
#include "data/ports.h"
#include "data/storage.h"
#include "device/tracking/business_events.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "net/client.h"
#include "net/commands/post_box.h"
#include "net/payment_category.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "settings/server_notice_control.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_prefs.h"

namespace {

struct State {
  bool isOpened = false;
  std::map<int64_t, Shared<MessageData>> map;
  std::vector<Shared<MessageData>> displayList;
  bool isNewMark = false, isNewInventoryFullMessage = false;
  bool isOpenMessagePopup = false;
  double messageRefreshTime = 0;  // from then on the server is asked again, in seconds of the game
} state;

const ConfiguredSetting refreshTime{"MessageControl.RefreshTime", &MessageControl::RefreshTime};

const bool isFilled = [] {
  Ports::MessageControl_IsOpened = &MessageControl::IsOpened;
  Ports::MessageControl_IsNewMark = &MessageControl::IsNewMark;
  Ports::MessageControl_SetIsNewMark = &MessageControl::SetIsNewMark;
  Ports::MessageControl_IsOpenMessagePopup = &MessageControl::IsOpenMessagePopup;
  Ports::MessageControl_GetMessageList = &MessageControl::GetMessageList;
  NetPorts::SetOpenMessagePopup = &MessageControl::SetIsOpenMessagePopup;
  NetPorts::OpenMessages = [](const std::vector<Message>& messages) {
    std::vector<Shared<Message>> records;
    for (auto& message : messages) records.push_back(std::make_shared<Message>(message));
    Storage<int64_t, Message>::Open(records, [](auto& message) { return message.objectID; }, "Account");
  };
  return true;
}();

}  // namespace

// --- The list.

static void GetMessages(bool isForce, const std::function<void(int32_t)>& callback) {
  if (!isForce && state.messageRefreshTime >= Time::now()) return callback(1000);
  PostBox::getMessageList([callback](const Handle& reply) {
    if (!reply->isSucceed()) return callback(reply->code());
    state.messageRefreshTime = Time::now() + MessageControl::RefreshTime;
    MessageControl::Open(Client::isNewMessage);
    Client::isNewMessage = false;
    callback(1000);
  });
}

void MessageControl::GetMessageList(bool isForce, std::function<void(int32_t)> callback) {
  if (!callback) callback = [](int32_t) {};
  PostBox::pullNoticeMessage(
      [isForce, callback](const Handle& reply, const std::vector<SimpleNotice>& notices, int32_t version) {
        if (!reply->isSucceed()) return callback(reply->code());
        GetMessages(isForce, callback);
        ServerNoticeControl::Take(reply, notices, version);
      });
}

void MessageControl::Open(bool isFullMessage) {
  bool isFirst = !state.isOpened;
  auto before = std::move(state.map);
  state.isOpened = true;
  state.map.clear();
  state.isNewInventoryFullMessage = isFirst && isFullMessage;
  for (auto message : Storage<int64_t, Message>::Values()) {
    auto data = std::make_shared<MessageData>(message);
    if (!isFirst && !before.contains(data->ObjectID())) state.isNewInventoryFullMessage |= data->IsInvenFullMsg();
    state.map.emplace(data->ObjectID(), std::move(data));
  }
  UpdateDisplayList();
  state.isNewMark = !state.isOpenMessagePopup && UserControl::Prefs::GetInt("msg_count") > 0;
}

void MessageControl::Close() { state = {}; }
bool MessageControl::IsOpened() { return state.isOpened; }

Shared<MessageData> MessageControl::Find(int64_t id) {
  auto found = state.map.find(id);
  return found == state.map.end() ? nullptr : found->second;
}
const std::map<int64_t, Shared<MessageData>>& MessageControl::Map() { return state.map; }
const std::vector<Shared<MessageData>>& MessageControl::DisplayList() { return state.displayList; }

void MessageControl::UpdateDisplayList() {
  if (!state.isOpened) return;
  state.displayList.clear();
  for (auto entry = state.map.rbegin(); entry != state.map.rend(); ++entry)
    if (!entry->second->IsExpired(TimeControl::CurrentTime())) state.displayList.push_back(entry->second);
}

bool MessageControl::HasReceipt() {
  return std::ranges::any_of(state.displayList, [now = TimeControl::CurrentTime()](auto& message) {
    return !message->IsExpired(now) && message->IsReceipt() && !IsCardSelect(*message->PaymentCat());
  });
}

// --- Descriptions.

MessageControl::DescriptionResponse MessageControl::ConvertDescription(int64_t objectID, const std::string& text) {
  DescriptionResponse parts;
  try {
    auto json = Json::parse(text);
    if (!json.as<Json::Object>()) throw std::invalid_argument("no object");
    auto textOf = [&](std::string_view key) {
      auto* value = json[key].as<std::string>();
      return value ? *value : "";
    };
    if (auto image = textOf("image"); !image.empty())
      parts.imageDownloadPath =
          AssetPathControl::ToImagePath(image, AssetPathControl::PATH_FOLDER_IMAGE_MESSAGE, std::to_string(objectID));
    parts.imageLink = textOf("href");
    parts.bodyText = textOf("text");
  } catch (const std::exception& error) {
    DebugX::LogWarning("The description of message {0} is plain text: {1}", objectID, error.what());
    parts.bodyText = text;
  }
  return parts;
}

// --- Requests.

namespace {

// What the server has given is the player's, also when the card book doesn't hear of it: the next sign-in registers
// missing cards.
void Receive(const ProvideList& list, const MessageControl::TakeAttachmentCallback& callback) {
  std::vector<RecentProvide> rewards;
  for (auto& reward : list) rewards.push_back(*reward->Account);
  TrackingBusinessControl::SendProvideList(&rewards, "message", "message");
  CardBookControl::RegistWithProvideList(list, [list, callback](int32_t result) {
    if (result != 1000) DebugX::LogError("Cards of a message aren't in the card book yet: {0}", result);
    callback(1000, list);
  });
}

Reply<std::vector<RecentProvide>> Taking(MessageControl::TakeAttachmentCallback callback,
                                         ProvideList (*toList)(const std::vector<RecentProvide>&)) {
  return [callback = std::move(callback), toList](const Handle& reply, const std::vector<RecentProvide>& rewards) {
    if (!reply->isSucceed()) return callback(reply->code(), {});
    Receive(toList(rewards), callback);
  };
}

}  // namespace

void MessageControl::TakeAttachment(int64_t objectID, bool isLimited, TakeAttachmentCallback callback) {
  PostBox::takeAttachment(Taking(std::move(callback), &ProvideControl::CreateMeaageList), objectID, isLimited);
}
void MessageControl::TakeAttachmentAll(TakeAttachmentCallback callback) {
  PostBox::takeAttachmentAll(Taking(std::move(callback), &ProvideControl::CreateMeaageList));
}
void MessageControl::TakeAttachedCard(int64_t messageID, int32_t cardCode, bool isLimited,
                                      TakeAttachmentCallback callback) {
  PostBox::takeAttachmentSelectItem(Taking(std::move(callback), &ProvideControl::CreateList), messageID, cardCode,
                                    isLimited);
}

void MessageControl::Delete(int64_t objectID, std::function<void(int32_t)> callback) {
  PostBox::delete_(
      [callback = std::move(callback)](const Handle& reply) { callback(reply->isSucceed() ? 1000 : reply->code()); },
      objectID);
}

// --- Marks.

bool MessageControl::IsNewMark() { return state.isNewMark; }
void MessageControl::SetIsNewMark(bool value) { state.isNewMark = value; }
bool MessageControl::IsOpenMessagePopup() { return state.isOpenMessagePopup; }
void MessageControl::SetIsOpenMessagePopup(bool value) {
  state.isOpenMessagePopup = value;
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::LobbyMessage);
}
bool MessageControl::IsNewInventoryFullMessage() { return state.isNewInventoryFullMessage; }
void MessageControl::SetIsNewInventoryFullMessage(bool value) { state.isNewInventoryFullMessage = value; }

void MessageControl::MessageListSaveForClient() {
  auto keyOf = [](int32_t index) { return fmt::format("msg_{}", index); };
  int32_t before = UserControl::Prefs::GetInt("msg_count"), count = 0;
  for (auto& [id, message] : state.map) UserControl::Prefs::SetString(keyOf(count++), std::to_string(id));
  for (int32_t index = count; index < before; ++index) UserControl::Prefs::DeleteKey(keyOf(index));
  UserControl::Prefs::SetInt("msg_count", count);
}
