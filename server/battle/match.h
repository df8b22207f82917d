#pragma once
#include "server/battle/engine_io.h"
#include "server/world.h"

// Pairs players for a battle.
namespace standin {

struct Ticket {  // from the search; it opens the match server once, and then the game server
  int64_t player = 0, until = 0;
  bool isUsed = false;
};
using Tickets = std::map<std::string, Ticket>;

class MatchServer {
 public:
  struct Seeker {
    std::string line, ticket;
    int64_t player = 0, since = 0, heardAt = 0;
  };
  // The song and the game server's address for two who meet; the second is none for the scripted opponent.
  using Meet = std::function<std::pair<int64_t, std::string>(const Seeker&, const Seeker*)>;

  MatchServer(World&, Tickets&, Meet);
  HttpReply answer(const HttpRequest& request) {
    return lines.answer(request, world_.now(), world_.settings.webSocket);
  }
  void advance();

  Lines lines;
  bool isAlone = true;  // whoever waits too long gets the scripted opponent
  std::optional<std::string> lineOf(int64_t player) const;

 private:
  World& world_;
  Tickets& tickets_;
  const Meet meet_;
  std::vector<Seeker> seekers_;  // the oldest first

  void join(const std::string& line, const Json& data);
  void tell(const Seeker&, const std::pair<int64_t, std::string>& battle);
};

void refuse(Lines&, const std::string& line, int code, const std::string& event, bool disconnects);

}  // namespace standin
