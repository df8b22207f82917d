/*
 * Seeks an opponent over one connection. Connect keeps the token and opens the line, OnConnected
 * sends the token to join, and OnMatched stores the song and announces the game server's address
 * on the event bus. Refusals, unreadable replies and a missing line all go out as rejections in
 * the same form.
 */
#include "battle/net/pvp_match_server.h"

#include "battle/net/field_reader.h"
#include "foundation/event_bus.h"
#include "net/time_control.h"
#include "stage/game_control.h"

namespace {

// The end of the line drops only the client. Token and address stay, because the game server's
// join still reads the token afterwards.
struct {
  Shared<ClientSocketIO> client;
  std::string matchToken, matchServer;
} state;

void Reject(const Json& record) { BroadcastTunnel<std::string, Json>::Notify(EventKeys::MatchServerReject, record); }
void ClientReject(const std::string& message) {
  Reject(ClientSocketIO::CreateClientRejectData(CLIENT_INVALID_RECEIVE, "unknown", true, message));
}

bool CheckRequest(std::string_view event) {
  if (PVPMatchServer::IsActive()) return true;
  Reject(ClientSocketIO::CreateClientRejectData(CLIENT_DISCONNECT, event, true, ""));
  return false;
}

void OnMatched(const Json& argument) {
  std::string log;
  // Called just for the text in log, which the fault messages below quote.
  ClientSocketIO::ConvertResponseWithLog(argument, log);
  // A code beyond the range of int16_t is refused by Read, and the selected song stays as it was.
  int16_t musicCode = -1;
  auto fault = FieldReader::Read(argument, "musicCode", musicCode);
  if (!fault.empty()) return ClientReject(fmt::format("[matched] musicCode {}\n\n{}", fault, log));
  // Set before the notice below, so that its listeners can already rely on the song. It stays set
  // even if the address then proves faulty.
  GameControl::SelectedPVPMusicCode = musicCode;
  std::string address;
  fault = FieldReader::Read(argument, "serverAddress", address);
  if (!fault.empty()) return ClientReject(fmt::format("[matched] serverAddress {}\n\n{}", fault, log));
  BroadcastTunnel<std::string, std::string>::Notify(EventKeys::MatchServerMatched, address);
}

void OnConnected() {
  if (CheckRequest("join"))
    state.client->Request("join", Json::Object{
                                      {"token", state.matchToken}
    });
  BroadcastTunnel<std::string, std::any>::Notify(EventKeys::MatchServerConnected, {});
}

}  // namespace

void PVPMatchServer::Connect(const std::string& token, const std::string& serverURL) {
  if (!state.client) state.client = std::make_shared<ClientSocketIO>("PVP MatchServer");
  // Must come before the client's Connect: a line that is open already calls OnConnected at once,
  // and that sends this token.
  state.matchToken = token;
  state.matchServer = serverURL;
  ClientSocketIO::Events events{
      {"matched", &OnMatched                                                                  },
      {"reject",  [](const Json& received) { Reject(ClientSocketIO::RejectDataOf(received)); }}
  };
  // The local holds the last reference, so state.client is already null while the client is
  // destroyed. The next Connect makes a new one.
  state.client->Connect(
      serverURL, events, &OnConnected, [] { auto gone = std::exchange(state.client, nullptr); },
      [](const std::string& why) {
        Reject(ClientSocketIO::CreateClientRejectData(CLIENT_SOCKET_ERROR, "unknown", true, why));
      });
}

void PVPMatchServer::HeartBeat() {
  // Without a line this sends nothing and rejects with CLIENT_DISCONNECT, each time it is called.
  if (CheckRequest("heartbeat"))
    state.client->Request("heartbeat", Json::Object{
                                           {"time", TimeControl::CurrentTimeUnixMs()}
    });
}

void PVPMatchServer::Disconnect() {
  // The copy keeps the client alive if its end is reported before Disconnect returns.
  if (auto client = state.client) client->Disconnect();
}
bool PVPMatchServer::IsActive() { return state.client && state.client->IsActive(); }
// A reference into the shared state: a later Connect or ClearValue changes what the caller sees.
const std::string& PVPMatchServer::MatchToken() { return state.matchToken; }
const std::string& PVPMatchServer::MatchServer() { return state.matchServer; }
void PVPMatchServer::ClearValue() { state.matchToken = state.matchServer = ""; }
