#include "server/world.h"

// Messages to the player, with what is attached to them.
namespace standin {

namespace {

constexpr int noSuchMessage = -1;

Json attachmentOf(const Json& message) {
  return Json::Object{
      {"tag",      "takeAttachment"             },
      {"item",     message["provideItem"]       },
      {"quantity", numberOf(message["quantity"])},
      {"context",  Json::Array{}                }
  };
}

void take(Player& player, int64_t id, Answer& answer) {
  auto& messages = player.list("postBox", "messages");
  auto message = withID(messages, id);
  if (!message) return answer.refuse(noSuchMessage);
  if (!(*message)["provideItem"].isNull()) {
    player.give(numberOf((*message)["provideItem"]), numberOf((*message)["quantity"]));
    answer.result.as<Json::Array>()->push_back(attachmentOf(*message));
  }
  messages.erase(messages.begin() + (message - messages.data()));
}

Handlers postBox{[](World& world) {
  auto takeOne = [](Player& player, const Arguments& given, Answer& answer) { take(player, given.number(0), answer); };
  world.on("PostBox", "takeAttachment", takeOne);
  world.on("PostBox", "takeAttachmentSelectItem", takeOne);
  world.on("PostBox", "takeAttachmentAll", [](Player& player, const Arguments&, Answer& answer) {
    for (auto& message : Json::Array(player.list("postBox", "messages")))
      if (!message["provideItem"].isNull()) take(player, numberOf(message["objectID"]), answer);
  });
  world.on("PostBox", "getMessageList", [](Player& player, const Arguments&, Answer& answer) {
    answer.result = player.list("postBox", "messages");
  });
  world.on("PostBox", "delete", [](Player& player, const Arguments& given, Answer&) {
    std::erase_if(player.list("postBox", "messages"),
                  [&](const Json& each) { return each["objectID"] == Json(given.number(0)); });
  });
}};

}  // namespace

}  // namespace standin
