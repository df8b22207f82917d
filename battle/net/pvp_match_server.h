#pragma once
#include "battle/net/client_socket_io.h"

// The server that pairs two players. It tells on the event bus: EventKeys::MatchServerConnected, ...Matched with the
// address of the battle's game server, and ...Reject.
class PVPMatchServer {
 public:
  static void Connect(const std::string& token, const std::string& serverURL);  // and joins
  static void HeartBeat();
  static void Disconnect();
  static bool IsActive();

  static const std::string& MatchToken();   // of the present search; the game server wants it, too
  static const std::string& MatchServer();  // empty: nobody was sought since the start or the last battle
  static void ClearValue();                 // forgets both
};
