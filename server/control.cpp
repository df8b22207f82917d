/*
 * Lets someone steer the running server by hand through requests below /control/. Server::control
 * compares method and path one after the other: first the requests with no body or a body of their
 * own shape, then those that read an Order, and last those that also need a player. An exception
 * on the way becomes a 400 with its text.
 */
#include "server/battle/battle.h"
#include "server/notices.h"
#include "server/standin.h"

// By hand:
//   curl -d '{"match": "Store.buyCardPack", "kind": "code -6004", "times": 1}' 127.0.0.1:8080/control/faults
//   curl -X DELETE 127.0.0.1:8080/control/faults
//   curl -d '{"maintenance": true}' 127.0.0.1:8080/control/settings
//   curl -d '{"player": 1001, "method": "diamondStatus", "params": [10, 20]}' 127.0.0.1:8080/control/push
//   curl -d '{"player": 1001, "user": {"freeDiamond": 500}}' 127.0.0.1:8080/control/player
//   curl -d 'opponent leaver' 127.0.0.1:8080/control/battle
//   curl 127.0.0.1:8080/control/battle
//   curl -d '{"commentKR": "안녕", "commentEN": "Hello", "intervalTime": 1}' 127.0.0.1:8080/control/announce
//   curl 127.0.0.1:8080/control/log
namespace standin {

namespace {

// One shape for three requests: faults uses match, kind and times; push uses player, method and
// params; player uses player, user and state.
struct Order {
  std::string match, kind;
  int32_t times = 1;
  int64_t player = 0;
  std::string method;
  Json params = Json::Array{}, user = Json::Object{}, state = Json::Object{};
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Order>({
        {"match",  &Order::match },
        {"kind",   &Order::kind  },
        {"times",  &Order::times },
        {"player", &Order::player},
        {"method", &Order::method},
        {"params", &Order::params},
        {"user",   &Order::user  },
        {"state",  &Order::state }
    });
    return list;
  }
};

void merge(Json& into, const Json& from) {
  // Replaces whole values at the top level only: merging {"game": {"challengeCount": 2}} into the
  // state drops everything else under "game".
  for (auto& [name, value] : *from.as<Json::Object>()) into[name] = value;
}

std::string logText(const std::vector<Seen>& log) {
  Json::Array all;
  for (auto& seen : log) {
    // The order counts from 1, since the entry isn't in the list yet.
    Json entry = Json::Object{
        {"order", all.size() + 1}
    };
    // What starts with '/' is a path; anything else is a command, split at its first dot:
    // "Store.buyCardPack" gives "Store" and "buyCardPack".
    auto dot = seen.what.find('.');
    if (seen.what.starts_with('/')) {
      entry["path"] = seen.what;
    } else {
      entry["class"] = seen.what.substr(0, dot);
      entry["method"] = seen.what.substr(dot + 1);
      entry["overlap"] = seen.overlaps;
      entry["resent"] = seen.resent;
    }
    all.push_back(std::move(entry));
  }
  return Json(std::move(all)).text() + "\n";
}

}  // namespace

HttpReply Server::control(const HttpRequest& request) try {
  auto is = [&](std::string_view method, std::string_view what) {
    // The 9 characters cut off are "/control/", so "/control/faults" leaves "faults".
    return request.method == method && request.path.substr(9) == what;
  };
  if (is("GET", "log")) return {.headers = {{"Content-Type", "application/json"}}, .body = logText(log_)};
  if (is("DELETE", "faults")) {
    faults_.clear();
    return {};
  }
  if (is("POST", "settings")) {
    RecordReader reader({&jsonKindOf<Settings>(), &world_.settings});  // what isn't named stays
    tellText(request.body, reader);
    return {};
  }
  if (is("GET", "battle"))
    return {.headers = {{"Content-Type", "application/json"}}, .body = world_.battle->report().text() + "\n"};
  if (is("POST", "battle")) {
    world_.battle->order(request.body);
    return {};
  }
  if (is("POST", "announce")) {
    announce(world_, request.body);
    return {};
  }
  if (request.method != "POST") return {.status = 404};

  // Requests whose body isn't an Order have to be answered above this line: "opponent leaver", for
  // one, isn't even JSON.
  auto order = fromText<Order>(request.body);
  if (is("POST", "faults")) {
    // An unknown kind throws in Faults::add, and the sender gets its message with the 400.
    faults_.add(order.match, order.kind, order.times);
    return {};
  }
  // Looked up before the rest of the path is compared, so an unknown player gives 404 for any
  // other POST as well.
  auto player = world_.players.find(order.player);
  if (!player) return {.status = 404, .body = "no such player\n"};
  if (is("POST", "push")) {
    player->pushes.emplace_back(order.method, *order.params.as<Json::Array>());
  } else if (is("POST", "player")) {
    merge(player->user, order.user);
    merge(player->state, order.state);
    // Changes to the player are saved at once; a push above is only queued.
    world_.players.save();
  } else {
    return {.status = 404};
  }
  return {};
} catch (const std::exception& e) {
  return {.status = 400, .body = fmt::format("{}\n", e.what())};
}

}  // namespace standin
