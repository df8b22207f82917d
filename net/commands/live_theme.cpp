#include "net/commands/live_theme.h"

#include "net/ports.h"

namespace {

constexpr const char* group = "LiveThemeBook";

struct LiveThemeGetListResponse {
  std::optional<std::vector<LiveThemeCard>> liveThemeCards;
  std::vector<int16_t> liveThemeSounds, liveThemeGifs;
  std::optional<int16_t> liveThemeLeader;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<LiveThemeGetListResponse>({
        {"liveThemeCards",  &LiveThemeGetListResponse::liveThemeCards },
        {"liveThemeSounds", &LiveThemeGetListResponse::liveThemeSounds},
        {"liveThemeGifs",   &LiveThemeGetListResponse::liveThemeGifs  },
        {"liveThemeLeader", &LiveThemeGetListResponse::liveThemeLeader}
    });
    return list;
  }
};

}  // namespace

Handle LiveTheme::getList(Reply<int16_t, std::vector<int16_t>, std::vector<int16_t>> callback) {
  return request(group, "getList", user(), [callback](const Handle& reply) {
    auto list = readPresent<std::optional<LiveThemeGetListResponse>>(reply).value_or(LiveThemeGetListResponse());
    if (list.liveThemeCards) NetPorts::OpenLiveThemeCards(*list.liveThemeCards);
    callback(reply, list.liveThemeLeader.value_or(int16_t(-1)), list.liveThemeSounds, list.liveThemeGifs);
  });
}

Handle LiveTheme::setLeader(Reply<> callback, int64_t themeCode, bool isSet) {
  return send(group, "setLeader", user(themeCode, isSet), callback);
}
Handle LiveTheme::equip(Reply<> callback, int64_t objectID, bool equip) {
  return send(group, "equipCard", user(objectID, equip), callback);
}
Handle LiveTheme::applyBackground(Reply<> callback, int64_t objectID, bool apply) {
  return send(group, "equipBackground", user(objectID, apply), callback);
}
