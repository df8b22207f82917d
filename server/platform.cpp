#include "server/world.h"

namespace standin {

static Handlers platform{[](World& world) {
  world.on("Platform", "getTimestamp", [&world](auto&, auto&, Answer& answer) { answer.result = world.now(); });
  world.on("Platform", "getClientIP", [](auto&, auto& given, Answer& answer) { answer.result = given.peer; });
  world.on("Platform", "getRegion", [](auto&, auto&, Answer& answer) {
    answer.result = Json::Object{
        {"region",      "KR" },
        {"isStreaming", false}
    };
  });
  world.on("Platform", "checkAssetBundle", [&world](auto&, auto& given, Answer& answer) {
    auto& list = world.content.assetList();
    bool isCurrent = list["version"] == Json(given.number(0));
    answer.result = isCurrent ? Json() : list;
  });
}};

}  // namespace standin
