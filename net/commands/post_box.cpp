#include "net/commands/post_box.h"

#include "net/ports.h"

namespace {
constexpr const char* group = "PostBox";
}

Handle PostBox::getMessageList(Reply<> callback) {
  return request(group, "getMessageList", user(), [callback](const Handle& reply) {
    if (auto messages = read<std::optional<std::vector<Message>>>(reply)) NetPorts::OpenMessages(*messages);
    callback(reply);
  });
}

Handle PostBox::takeAttachment(Reply<std::vector<RecentProvide>> callback, int64_t messageObjectID, bool isLimited) {
  return send(group, "takeAttachment", user(messageObjectID, isLimited), callback);
}

Handle PostBox::takeAttachmentAll(Reply<std::vector<RecentProvide>> callback) {
  return send(group, "takeAttachmentAll", user(), callback);
}

Handle PostBox::takeAttachmentSelectItem(Reply<std::vector<RecentProvide>> callback, int64_t messageID,
                                         int32_t cardCode, bool isLimited) {
  return send(group, "takeAttachmentSelectItem", user(messageID, cardCode, isLimited), callback);
}

Handle PostBox::delete_(Reply<> callback, int64_t messageObjectID) {
  return send(group, "delete", user(messageObjectID), callback);
}

Handle PostBox::pullNoticeMessage(Reply<std::vector<SimpleNotice>, int32_t> callback) {
  return request(group, "pullNoticeMessage", user(noticeVersion()), [callback](const Handle& reply) {
    auto notices = read<std::optional<StageStart>>(reply).value_or(StageStart());
    callback(reply, notices.simpleNotice, notices.version);
  });
}
