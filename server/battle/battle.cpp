#include "server/battle/battle.h"

#include "server/battle/season.h"
#include "server/cipher.h"

namespace standin {

namespace {

constexpr int closed = -16001, waitingLine = -16002, denied = -16009;
constexpr int64_t ticketMs = 60'000;

}  // namespace

Battle::Battle(World& world)
    : world_(world), game_(world), match_(world, tickets_, [this](auto& a, auto* b) { return meet(a, b); }) {
  game_.lines.eachMoment = match_.lines.eachMoment = [this] { advance(); };
}

void Battle::advance() {
  match_.advance();
  game_.advance();
  std::erase_if(tickets_, [now = world_.now()](auto& each) { return now - each.second.until > 10 * ticketMs; });
}

std::optional<HttpReply> Battle::answer(const HttpRequest& request) {
  bool isMatch = request.path == "/match/socket.io/", isGame = request.path == "/game/socket.io/";
  if (!isMatch && !isGame) return std::nullopt;
  advance();
  return isMatch ? match_.answer(request) : game_.answer(request);
}

std::string Battle::ticketFor(const Player& player) {
  auto token = randomText(16);
  tickets_[token] = {player.objectID, world_.now() + ticketMs};
  return token;
}

int64_t Battle::drawSong() {
  if (song_ >= 0) return std::exchange(song_, -1);
  auto* text = battleSeason(world_)["musicCode"].as<std::string>();
  auto songs = Json::parse(text ? *text : "[]");
  auto& list = *songs.as<Json::Array>();
  return list.empty() ? -1 : numberOf(list[dice_() % list.size()]);
}

std::pair<int64_t, std::string> Battle::meet(const MatchServer::Seeker& first, const MatchServer::Seeker* second) {
  auto song = drawSong();
  for (auto* seeker : {&first, second})
    if (auto* player = seeker ? world_.players.find(seeker->player) : nullptr) countBattle(world_, *player, 1);
  game_.open(song, first, second, second ? Opponent() : Opponent::read(opponent_));
  return {song, world_.address + "/game"};
}

int Battle::refusal(Answer& answer) {
  if (isClosed_ || battleSeason(world_).isNull()) return closed;
  if (isDenied_) return denied;
  if (waiting_ <= 0) return 0;
  constexpr int64_t moveUp = 60;  // players each time that somebody asks
  answer.push("waitingSearch", {std::exchange(waiting_, waiting_ - moveUp)});
  return waitingLine;
}

void Battle::order(const std::string& text) {
  std::istringstream words(text);
  std::string word;
  words >> word;
  if (!word.empty() && std::ranges::all_of(word, [](unsigned char c) { return std::isdigit(c); }))
    return orderFor(std::atoll(word.c_str()), words);
  if (word == "closed" || word == "open") {
    isClosed_ = word == "closed";
    isDenied_ = false;
  } else if (word == "denied") {
    isDenied_ = true;
  } else if (word == "waiting") {
    words >> waiting_;
  } else if (word == "song") {
    words >> song_;
  } else if (word == "alone") {
    match_.isAlone = false;
  } else if (word == "opponent") {
    words >> word;
    Opponent::read(word);
    opponent_ = word;
  } else {
    words.setstate(std::ios::failbit);
  }
  if (words.fail()) throw std::runtime_error("not understood: " + text);
}

void Battle::orderFor(int64_t player, std::istringstream& words) {
  auto inGame = game_.lineOf(player), inMatch = match_.lineOf(player);
  if (!inGame && !inMatch) throw std::runtime_error("that player is in no battle");
  auto& lines = inGame ? game_.lines : match_.lines;
  auto& line = inGame ? *inGame : *inMatch;
  std::string word;
  words >> word;
  if (word == "cut") return lines.cut(line);
  if (word == "close") return lines.close(line);
  if (word == "silent") return lines.silence(line);
  if (word == "late") {
    int64_t ms = 0;
    words >> ms;
    return lines.delay(line, ms);
  }
  if (word == "reject") {
    int code = 0;
    std::string disconnects;
    words >> code >> disconnects;
    return refuse(lines, line, code, "unknown", disconnects == "disconnect");
  }
  if (word != "send") throw std::runtime_error("not understood: " + word);
  std::string packet;
  std::getline(words >> std::ws, packet);
  lines.emitText(line, "42" + packet);
}

}  // namespace standin
