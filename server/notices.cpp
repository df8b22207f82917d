#include "server/notices.h"

#include "net/records.h"

namespace standin {

namespace {

Handlers notices{[](World& world) {
  world.on("Promotion", "getNoticePopupData", [&world](Player&, const Arguments&, Answer& answer) {
    answer.result = world.content.rows("UpdateNotices");
  });
}};

}  // namespace

Json noticesOf(World& world) {
  auto all = world.content.rows("Announcements");
  std::ranges::copy(world.announcements, std::back_inserter(all));
  return Json::Object{
      {"simpleNotice", std::move(all)                         },
      {"version",      int64_t(world.announcements.size()) + 1}
      // 0 is what a client has that knows none
  };
}

void announce(World& world, std::string_view text) {
  auto announcement = fromText<SimpleNotice>(text);
  constexpr int16_t firstByHand = 1000;
  announcement.code = int16_t(firstByHand + int16_t(world.announcements.size()));
  announcement.isEnable = true;
  world.announcements.push_back(Json::parse(toText(announcement)));
}

}  // namespace standin
