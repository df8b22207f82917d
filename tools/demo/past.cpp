#include "tools/demo/past.h"

#include "server/music.h"

namespace demo {

namespace {

constexpr int64_t day = 24 * 3600 * 1000, zone = 9 * 3600 * 1000;

// Noon of a day that every month has, so many months ago; now for this month.
int64_t monthsAgo(int64_t now, int count) {
  if (count == 0) return now;
  using namespace std::chrono;
  year_month_day today{floor<days>(sys_time<milliseconds>(milliseconds(now + zone)))};
  auto month = year_month{today.year(), today.month()} - months(count);
  auto noon = sys_days{month / 15} + 12h;
  return duration_cast<milliseconds>(noon.time_since_epoch()).count() - zone;
}

}  // namespace

void givePast(standin::World& world, standin::Player& player) {
  auto now = world.now();
  player.createdAt = now - 2 * 365 * day;
  for (int month = 11; month >= 0; month--) {
    int songs = 0;
    auto then = monthsAgo(now, month);
    for (auto& song : world.content.rows("MusicData")) {
      if (song["isLocked"] == Json(true) || song["isHidden"] == Json(true) || song["isMusicBattle"] == Json(true))
        continue;
      if (++songs > 8) break;
      auto qualifying = standin::numberOf(song["myrecordQualifyingScore"]);
      standin::Clear clear{.music = standin::numberOf(song["code"]), .difficulty = (songs + month) % 3};
      clear.score = qualifying + (songs == 1 ? 0 : songs == 2 ? -1 : (songs * 37'000 + month * 11'000) - 60'000);
      clear.stars = songs % 4;
      clear.isAllSuperPerfect = songs == 3;
      clear.season = standin::seasonAt(world, then);
      standin::keepClear(player, clear, then);
    }
  }
}

}  // namespace demo
