/*
 * Mails a player the gifts for months and seasons of records that are over. sendRecordRewards runs
 * settle for both kinds of period; settle finds the finished ones still unpaid and hands them to
 * payMonth or paySeason, which look up gifts in the content tables and pass them to send. The
 * first unpaid period stays in the player's state, so a later call goes on from there.
 */
#include "server/record_rewards.h"

#include "server/attendance.h"
#include "server/music.h"
#include "server/post_box.h"

namespace standin {

namespace {

void send(World& world, Player& player, const std::string& subject, const std::string& description,
          const std::optional<Gift>& gift) {
  // Without a gift no mail goes out, so the callers pass on what goodsOf gives without a check of
  // their own.
  if (gift)
    sendMail(world, player,
             {.subject = subject, .description = description, .item = gift->category, .quantity = gift->quantity});
}

// --- Months: so much for so many songs that reached their goal.

void payMonth(World& world, Player& player, int64_t month) {
  auto songs = std::ranges::count_if(player.list("game", "records"), [&](const Json& record) {
    auto& song = world.content.row("MusicData", numberOf(record["musicID"]));
    return record["yearMonth"] == Json(month) && !song.isNull() &&
           numberOf(record["highscore"]) >= numberOf(song["myrecordQualifyingScore"]);
  });
  for (auto& tier : world.content.rows("MyRecordData"))
    if (numberOf(tier["clearMusicMin"]) <= songs && songs <= numberOf(tier["clearMusicMax"]))
      for (int i = 1; i <= 5; ++i)
        send(world, player, "Locale@100102000", "Locale@900102001",
             goodsOf(world, tier[fmt::format("icon{}", i)], tier[fmt::format("quantity{}", i)]));
}

// --- Seasons of the world records: so much for each song with a place among the first hundred, or for the place
// itself.

void paySeason(World& world, Player& player, int64_t season) {
  std::vector<const Json*> rows;
  for (auto& row : world.content.rows("WorldRecordData"))
    if (row["seasonCode"] == Json(season)) rows.push_back(&row);
  if (rows.empty()) return;
  auto pay = [&](const Json& icon, const Json& quantity, int64_t times) {
    send(world, player, "Locale@100102007", "Locale@900102002", goodsOf(world, icon, numberOf(quantity) * times));
  };

  auto& first = *rows.front();
  if (first["version"].isNull()) {
    // With 12 songs and a limit of 10, one mail brings ten times the quantity.
    auto songs = std::min(songsAchieved(world, player, season), numberOf(first["rewardAchieveCount"]));
    return pay(first["icon1"], first["quantity1"], songs);
  }
  for (auto& record : player.list("game", "seasons")) {
    if (record["seasonCode"] != Json(season)) continue;
    // The rank counts from 0: 0 takes the season's first row. A negative one becomes huge as
    // size_t and, like one past the last row, earns nothing.
    auto rank = size_t(rankInSeason(world, player, record));
    for (int i = 1; i <= 3 && rank < rows.size(); ++i)
      pay((*rows[rank])[fmt::format("icon{}", i)], (*rows[rank])[fmt::format("quantity{}", i)], 1);
  }
}

// The lowest one that isn't over: their numbers go on.
int64_t presentSeason(World& world) {
  int64_t present = 0;
  for (auto& row : world.content.rows("WorldRecordData")) {
    if (numberOf(row["endAt"], INT64_MAX) >= world.now()) return numberOf(row["seasonCode"]);
    // If all are over, it is the number after the last: when 7 has ended this gives 8, so that
    // settle still pays 7.
    present = numberOf(row["seasonCode"]) + 1;
  }
  return present;
}

// Pays for those months or seasons of the records that are over, each once.
void settle(Player& player, std::string_view records, std::string_view period, int64_t present,
            const std::function<void(int64_t)>& pay) {
  // A player without this number starts at the present period: nothing earlier is paid.
  auto unpaid = numberOf(player.state["unpaid"][period], present);  // the first one
  std::set<int64_t> over;
  for (auto& record : player.list("game", records))
    if (auto each = numberOf(record[period]); unpaid <= each && each < present) over.insert(each);
  // It never moves back: if the present period came out lower than before, paid ones would be paid
  // again.
  player.state["unpaid"][period] = std::max(unpaid, present);
  std::ranges::for_each(over, pay);
}

}  // namespace

void sendRecordRewards(World& world, Player& player) {
  settle(player, "records", "yearMonth", monthOf(world.now()), [&](int64_t month) { payMonth(world, player, month); });
  settle(player, "seasons", "seasonCode", presentSeason(world),
         [&](int64_t season) { paySeason(world, player, season); });
}

}  // namespace standin
