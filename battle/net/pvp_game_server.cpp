/*
 * Runs the connection of one battle: it turns the server's events into the static battle data and
 * into notices on the event bus, and sends this player's doings as JSON. Connect clears the old
 * data and registers the handlers; once the line is up, OnConnected joins with the match's token,
 * and the players, start and result events fill in the data. Each request passes CheckRequest
 * first, so a lost line is noticed at the next request, told as a rejection and, after the start,
 * counted as a defeat.
 */
#include "battle/net/pvp_game_server.h"

#include "battle/net/field_reader.h"
#include "battle/net/pvp_match_server.h"
#include "device/tracking/tracking_control.h"
#include "foundation/event_bus.h"
#include "net/time_control.h"
#include "wallet/user_control.h"

namespace {

using Server = PVPGameServer;
using WIN_STATE = Server::WIN_STATE;

struct {
  // Null before the first Connect and again after the line has ended; Connect then makes a new
  // one.
  Shared<ClientSocketIO> client;
  bool resultOn = false;  // later ones don't count
  // Kept between calls so that its memory can be used again.
  std::string text;       // of the heartbeats of a play, which come often
} state;

void Reject(const Json& record) { BroadcastTunnel<std::string, Json>::Notify(EventKeys::GameServerReject, record); }
void Reject(int32_t code, std::string_view event, std::string_view message = "") {
  // The true stands for "disconnect": whatever is rejected this way ends the battle.
  Reject(ClientSocketIO::CreateClientRejectData(code, event, true, message));
}
void ClientReject(const std::string& message) { Reject(CLIENT_INVALID_RECEIVE, "unknown", message); }

// Whoever loses the line after the start has lost, unless the verdict is known already.
void CheckErrorSituation() {
  // Set even when the conditions below leave the verdict as it is.
  Server::OnErrorDisconnect = true;
  if (!Server::StartTime || Server::MyResult || !Server::MyInfo || !Server::EnemyInfo) return;
  auto now = TimeControl::CurrentTimeUnixMs();
  // Only owner and time are filled in; the scores keep their defaults. As MyResult is set from now
  // on, a second call leaves the verdict alone.
  Server::MyResult = PVPResultInfo{.owner = Server::MyInfo->owner, .time = now};
  Server::EnemyResult = PVPResultInfo{.owner = Server::EnemyInfo->owner, .time = now};
  Server::WinState = WIN_STATE::Lose;
}

bool CheckRequest(std::string_view event) {
  if (Server::IsActive()) return true;
  // The verdict is settled before the rejection goes out, so that listeners already find WinState
  // and the results in place. The other callers keep this order, too.
  CheckErrorSituation();
  Reject(CLIENT_DISCONNECT, event);
  return false;
}

// Uses the client unchecked, so CheckRequest must have returned true just before.
void Request(std::string_view event, const Json& data) { state.client->Request(event, data); }

// --- What comes in

// The two entries of a list: the player's own, and the other one. False: something is wrong, and was told.
template <class T>
bool ReadPair(const Json& argument, std::string_view event, std::string_view key, std::string_view what,
              std::optional<T>& mine, std::optional<T>& other) {
  // Tells the fault together with the full text received, and returns false so that the caller can
  // leave in the same statement.
  auto refuse = [&](const std::string& fault) {
    ClientReject(fmt::format("[{}] {}\n\n{}", event, fault, argument.text()));
    return false;
  };
  Json::Array list;
  auto fault = FieldReader::Read(argument, key, list);
  if (!fault.empty()) return refuse(fmt::format("{} {}", key, fault));
  if (list.size() != 2) return refuse(fmt::format("{} list count : {}", what, list.size()));
  // Both entries are read into locals first; a fault in either leaves mine and other as they were.
  std::array<T, 2> read;
  for (size_t i = 0; i < 2; ++i) {
    auto log = read[i].SetData(list[i]);
    if (!log.empty()) return refuse(fmt::format("{} info is invalid : \n{}", what, log));
  }
  // Only the first owner is compared. With the own ID 7 and the owners 9 and 7, isFirst is false:
  // mine gets entry 1 and other gets entry 0.
  bool isFirst = read[0].owner == UserControl::ObjectID();
  mine = read[isFirst ? 0 : 1];
  other = read[isFirst ? 1 : 0];
  return true;
}

// -1: it can't be told, and the battle ends.
int64_t OwnerOf(const Json& argument, std::string_view event, bool isWhole = false) {
  // Read leaves the value alone on a fault, and callers take a negative owner as a sign to stop.
  int64_t owner = -1;
  auto fault = FieldReader::Read(argument, "owner", owner);
  if (fault.empty()) return owner;
  ClientReject(fmt::format("[{}] owner {}{}", event, fault, isWhole ? "\n\n" + argument.text() : ""));
  return -1;
}
// False as well until the players have arrived.
bool IsOwnPacket(int64_t owner) { return Server::MyInfo && Server::MyInfo->owner == owner; }
bool IsEnemyPacket(int64_t owner) { return Server::EnemyInfo && Server::EnemyInfo->owner == owner; }

int32_t NumberIn(const Json& argument, std::string_view key) {
  int32_t number = 0;
  // The fault is ignored on purpose of the return value: a missing or bad field counts as 0.
  FieldReader::Read(argument, key, number);
  return number;
}

void OnPlayers(const Json& argument) {
  ReadPair(argument, "players", "players", "player", Server::MyInfo, Server::EnemyInfo);
}

void OnLoading(const Json& argument) {
  if (ClientSocketIO::ConvertResponse(argument))
    BroadcastTunnel<std::string, Json>::Notify(EventKeys::GameServerLoading, argument);
}

void OnStart(const Json& argument) {
  int64_t time = 0;
  auto fault = FieldReader::Read(argument, "startTime", time);
  if (!fault.empty()) return ClientReject(fmt::format("[start] startTime {}\n\n{}", fault, argument.text()));
  // From here on a lost line means a lost battle, because CheckErrorSituation does nothing without
  // a start time.
  Server::StartTime = TimeControl::UnixMsToDateTime(time);
}

void TellPlay(bool isMissed, int32_t score) {
  BroadcastTunnel<std::string, std::pair<bool, int>>::Notify(EventKeys::GameServerPlay, {isMissed, score});
}

void OnPlay(const Json& argument) {
  auto owner = OwnerOf(argument, "play");
  // The player's own moves come back as well and are skipped, since the notice is meant for the
  // opponent's.
  if (owner < 0 || IsOwnPacket(owner)) return;
  bool isMissed = false;
  FieldReader::Read(argument, "missed", isMissed);
  TellPlay(isMissed, NumberIn(argument, "score"));
}

void OnItemStatus(const Json& argument) {
  constexpr int32_t used = 3;
  auto owner = OwnerOf(argument, "itemStatus");
  // Just the moment of use is passed on; any other status is dropped without a notice.
  if (owner < 0 || IsOwnPacket(owner) || NumberIn(argument, "status") != used) return;
  BroadcastTunnel<std::string, std::pair<int, int>>::Notify(EventKeys::GameServerUse,
                                                            {NumberIn(argument, "code"), NumberIn(argument, "level")});
}

// A missing name counts as none. Should only the loser be named, the other one has won.
WIN_STATE VerdictOf(const Json& argument) {
  int64_t winner = -1, loser = -1, me = UserControl::ObjectID();
  bool hasWinner = FieldReader::Read(argument, "winner", winner).empty();
  bool hasLoser = FieldReader::Read(argument, "loser", loser).empty();
  if (!hasWinner && !hasLoser) return WIN_STATE::Draw;
  // The winner decides if both are named. For player 7, winner 7 is a win; without a winner, loser
  // 9 is a win and loser 7 a defeat.
  return (hasWinner ? winner == me : loser != me) ? WIN_STATE::Win : WIN_STATE::Lose;
}

bool ReadRewards(const Json& argument) {
  // Set to an empty list first, so that after a fault ResultRewards holds a list without entries
  // rather than none at all.
  Server::ResultRewards.emplace();
  Json::Array list;
  auto fault = FieldReader::Read(argument, "rewards", list);
  if (!fault.empty()) return ClientReject(fmt::format("[result] rewards {}\n\n{}", fault, argument.text())), false;
  std::vector<PVPRewardInfo> rewards;
  for (auto& entry : list) {
    auto log = rewards.emplace_back().SetData(entry);
    if (log.empty()) continue;
    ClientReject(fmt::format("[result] reward info is invalid : \n{}\n\n{}", log, argument.text()));
    // One bad reward discards the whole list, those read before it included.
    return false;
  }
  Server::ResultRewards = std::move(rewards);
  return true;
}

void OnResult(const Json& argument) {
  // The flag is set before anything is read, so even a faulty result blocks later ones until
  // ClearValue.
  if (std::exchange(state.resultOn, true)) return;
  // This overwrites the results that CheckErrorSituation may have filled in.
  if (!ReadPair(argument, "result", "result", "result", Server::MyResult, Server::EnemyResult)) return;
  // The opponent's final score goes out like a last play, ahead of the result notice, so that the
  // display can catch up.
  TellPlay(false, Server::EnemyResult->score);
  Server::WinState = VerdictOf(argument);
  if (!argument["changeRankUsers"].isNull() &&
      !ReadPair(argument, "result", "changeRankUsers", "changeRankUsers", Server::MyRankInfo, Server::NextRankInfo))
    return;
  if (!ReadRewards(argument)) return;
  // A draw is told as false, just like a defeat; WinState tells the two apart.
  BroadcastTunnel<std::string, bool>::Notify(EventKeys::GameServerResult, Server::WinState == WIN_STATE::Win);
}

void OnLeavePlayer(const Json& argument) {
  auto owner = OwnerOf(argument, "leavePlayer", true);
  if (owner < 0) return;
  // If the server counts this player as gone, the battle ends here; if the opponent has left, it
  // is only noted. Any other owner is ignored.
  if (IsOwnPacket(owner)) {
    CheckErrorSituation();
    Reject(CLIENT_LEAVE_PLAYER_ME, "client_leavePlayer");
  } else if (IsEnemyPacket(owner)) {
    Server::LeaveEnemy = true;
    TrackingControl::TrackEvent("musicbattle_in_game", "leaveBattle", 1);
  }
}

void OnReject(const Json& argument) {
  bool disconnects = false;
  FieldReader::Read(argument, "disconnect", disconnects);
  // A refusal without "disconnect" is passed on too, but leaves the battle running.
  if (disconnects) CheckErrorSituation();
  Reject(ClientSocketIO::RejectDataOf(argument));
}

void OnConnected() {
  // The client marks itself active before it calls this, so the check holds for a line that has
  // just opened.
  if (CheckRequest("join"))
    Request("join", Json::Object{
                        {"token", PVPMatchServer::MatchToken()}
    });
  BroadcastTunnel<std::string, std::any>::Notify(EventKeys::GameServerConnected, {});
}

}  // namespace

void PVPGameServer::Connect(const std::string& serverURL) {
  if (!state.client) state.client = std::make_shared<ClientSocketIO>("PVP GameServer");
  // ClearValue spares the players, so they are cleared here.
  MyInfo = EnemyInfo = std::nullopt;
  ClearValue();
  ClientSocketIO::Events events{
      {"players",     &OnPlayers    },
      {"loading",     &OnLoading    },
      {"start",       &OnStart      },
      {"play",        &OnPlay       },
      {"itemStatus",  &OnItemStatus },
      {"result",      &OnResult     },
      {"reject",      &OnReject     },
      {"leavePlayer", &OnLeavePlayer}
  };
  // The end of the line only drops the client and sends no notice; the next request then finds it
  // missing. The local takes over the last reference, so state.client is already null while the
  // object is destroyed. A failure to connect, by contrast, is told at once.
  state.client->Connect(
      serverURL, events, &OnConnected, [] { auto gone = std::exchange(state.client, nullptr); },
      [](const std::string& why) {
        CheckErrorSituation();
        Reject(CLIENT_SOCKET_ERROR, "unknown", why);
      });
}

void PVPGameServer::Disconnect() {
  // The callback for the end empties state.client, perhaps while Disconnect still runs; the copy
  // keeps the client alive until then.
  if (auto client = state.client) client->Disconnect();
}
bool PVPGameServer::IsActive() { return state.client && state.client->IsActive(); }

void PVPGameServer::ClearValue() {
  StartTime = std::nullopt;
  MyResult = EnemyResult = std::nullopt;
  MyRankInfo = NextRankInfo = std::nullopt;
  ResultRewards = std::nullopt;
  // With resultOn reset, the next battle's result counts again.
  LeaveEnemy = OnErrorDisconnect = state.resultOn = false;
}

void PVPGameServer::Close() {
  Disconnect();
  state = {};
  MyInfo = EnemyInfo = std::nullopt;
  // Connect and ClearValue leave the last verdict standing; only this puts it back.
  WinState = WIN_STATE::Win;
  ClearValue();
}

float PVPGameServer::GetStartSyncSeconds() {
  return StartTime ? std::chrono::duration<float>(*StartTime - TimeControl::CurrentTime()).count() : 0;
}

// --- What goes out

void PVPGameServer::HeartBeat_Waiting() {
  // Every heartbeat carries its data under a key named like its status; waiting has none, so the
  // object is empty.
  if (CheckRequest("heartbeat_waiting"))
    Request("heartbeat", Json::Object{
                             {"status",  "waiting"     },
                             {"waiting", Json::Object{}}
    });
}

void PVPGameServer::HeartBeat_Loading(float progress) {
  if (CheckRequest("heartbeat_loading"))
    Request("heartbeat", Json::Object{
                             {"status",  "loading"                           },
                             {"loading", Json::Object{{"progress", progress}}}
    });
}

void PVPGameServer::HeartBeat_Play(std::span<const PVPNoteInfo> notes, int32_t score) {
  if (!CheckRequest("heartbeat_play")) return;
  // The note status that counts as a miss.
  constexpr int32_t miss = 0;
  auto& text = state.text;
  // The text is written by hand, without a Json object for each note. It must stay valid JSON, as
  // nothing checks it before it is sent.
  text = R"({"status":"play","play":{"notes":[)";
  auto out = std::back_inserter(text);
  for (auto& note : notes) {
    // A comma goes before every note but the first, so an empty span gives an empty list.
    if (&note != notes.data()) text += ',';
    fmt::format_to(out,
                   R"({{"no":{},"cardObjectID":{},"score":{},"posX":{},"posY":{},"distance":{},"status":{},)"
                   R"("touchID":{},"time":{}}})",
                   note.no, note.cardIndex, note.score, note.posX, note.posY, note.distance, note.status, note.touchID,
                   note.time);
  }
  // One miss among the notes of this heartbeat is enough: statuses 2, 0, 3 give true, and no notes
  // give false.
  bool isMissed = std::ranges::count(notes, miss, &PVPNoteInfo::status) > 0;
  // Doubled braces print one each, so the four after the time close "play" and the whole object.
  fmt::format_to(out, R"(],"score":{},"missed":{},"time":{}}}}})", score, isMissed, TimeControl::CurrentTimeUnixMs());
  state.client->RequestText("heartbeat", text);
}

void PVPGameServer::HeartBeat_Result(int32_t miss, int32_t good, int32_t perfect, int32_t sperfect, int32_t score) {
  if (!CheckRequest("heartbeat_result")) return;
  Json result = Json::Object{
      {"miss",     miss                            },
      {"good",     good                            },
      {"perfect",  perfect                         },
      {"sperfect", sperfect                        },
      {"score",    score                           },
      {"time",     TimeControl::CurrentTimeUnixMs()}
  };
  Request("heartbeat", Json::Object{
                           {"status", "result"         },
                           {"result", std::move(result)}
  });
}

void PVPGameServer::ItemStatus(int32_t index, int32_t code, int32_t level, float gauge, int32_t status,
                               int32_t noteNo) {
  if (CheckRequest("itemStatus"))
    Request("itemStatus", Json::Object{
                              {"index",  index },
                              {"code",   code  },
                              {"level",  level },
                              {"gauge",  gauge },
                              {"status", status},
                              {"noteNo", noteNo}
    });
}
