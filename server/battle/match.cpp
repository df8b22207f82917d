#include "server/battle/match.h"

#include "server/battle/season.h"

namespace standin {

namespace {

constexpr int64_t longestSilence = 10'000, alone = 5000;  // milliseconds
constexpr int invalidTicket = -202, expiredTicket = -203, notNow = -301;

}  // namespace

void refuse(Lines& lines, const std::string& line, int code, const std::string& event, bool disconnects) {
  lines.emit(line, "reject",
             Json::Object{
                 {"code",       code       },
                 {"event",      event      },
                 {"disconnect", disconnects}
  });
}

MatchServer::MatchServer(World& world, Tickets& tickets, Meet meet)
    : lines({.joined = [](auto&) {},
             .received =
                 [this](auto& line, auto& event, auto& data) {
                   auto seeker = std::ranges::find(seekers_, line, &Seeker::line);
                   if (seeker != seekers_.end()) seeker->heardAt = world_.now();
                   if (event == "join") join(line, data);
                 },
             .gone = [this](auto& line) { std::erase_if(seekers_, [&](auto& each) { return each.line == line; }); }}),
      world_(world),
      tickets_(tickets),
      meet_(std::move(meet)) {}

void MatchServer::join(const std::string& line, const Json& data) {
  auto* token = data["token"].as<std::string>();
  auto ticket = token ? tickets_.find(*token) : tickets_.end();
  if (ticket == tickets_.end() || ticket->second.isUsed) return refuse(lines, line, invalidTicket, "join", true);
  if (ticket->second.until < world_.now()) return refuse(lines, line, expiredTicket, "join", true);
  if (!isBattleTime(world_)) return refuse(lines, line, notNow, "join", true);
  ticket->second.isUsed = true;
  auto now = world_.now();
  seekers_.push_back({line, *token, ticket->second.player, now, now});
}

void MatchServer::advance() {
  auto now = world_.now();
  lines.advance(now);
  std::erase_if(seekers_, [now](auto& each) { return now - each.heardAt > longestSilence; });
  for (size_t i = 0; i < seekers_.size();) {
    auto first = seekers_[i];
    auto other = std::find_if(seekers_.begin() + ptrdiff_t(i) + 1, seekers_.end(),
                              [&](auto& each) { return each.player != first.player; });
    bool isPaired = other != seekers_.end();
    if (!isPaired && (!isAlone || now - first.since < alone)) {
      ++i;
      continue;
    }
    std::optional<Seeker> second;
    if (isPaired) second = *other;
    std::erase_if(seekers_,
                  [&](auto& each) { return each.line == first.line || (second && each.line == second->line); });
    auto battle = meet_(first, second ? &*second : nullptr);
    tell(first, battle);
    if (second) tell(*second, battle);
  }
}

void MatchServer::tell(const Seeker& seeker, const std::pair<int64_t, std::string>& battle) {
  lines.emit(seeker.line, "matched",
             Json::Object{
                 {"musicCode",     battle.first },
                 {"serverAddress", battle.second}
  });
}

std::optional<std::string> MatchServer::lineOf(int64_t player) const {
  auto seeker = std::ranges::find(seekers_, player, &Seeker::player);
  return seeker == seekers_.end() ? std::nullopt : std::optional(seeker->line);
}

}  // namespace standin
