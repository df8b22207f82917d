#pragma once
#include "battle/net/socket_io.h"

// Why a battle's server refuses something, or why this game gave up. Positive ones are made here.
enum PVPResponseCode : int32_t {
  SERVER_ERROR = -100,
  MYSQL_ERROR = -101,
  REDIS_ERROR = -102,
  INVALID_PARAMS = -103,
  NOT_JOINED_USER = -200,
  TOKEN_PARSE_ERROR = -201,
  INVALID_USER_TOKEN = -202,
  EXPIRED_USER_TOKEN = -203,
  FAILED_TO_MATCH = -300,
  NOT_PLAYABLE_TIME = -301,
  CANNOT_FOUND_ROOM_INFO = -302,
  UNMATCHED_ROOM_INFO = -303,
  FAILED_TO_JOIN_MATCH = -304,
  UNMATCHED_GAME_STATUS = -400,
  OUT_OF_RANGE_ITEM_INDEX = -401,
  UNMATCHED_ITEM_USE = -402,
  DETECTED_UNFAIR_PLAY = -403,
  CLIENT_DISCONNECT = 2000,
  CLIENT_LEAVE_PLAYER_ME = 8000,
  CLIENT_INVALID_RECEIVE = 8888,
  CLIENT_SOCKET_ERROR = 9999,
};

// One connection to the match server or to the game server of a battle. Each request carries one text, which holds a
// JSON object; each event brings one JSON object.
class ClientSocketIO {
 public:
  using OnEvent = std::function<void(const Json& argument)>;
  using Events = std::vector<std::pair<std::string, OnEvent>>;
  using Callback = std::function<void()>;
  using OnError = std::function<void(const std::string& why)>;

  explicit ClientSocketIO(std::string name) : name_(std::move(name)) {}
  ~ClientSocketIO() { Disconnect(); }
  ClientSocketIO(const ClientSocketIO&) = delete;

  // A line that is open already is used further, and `connected` is called at once. Else it ends in one of the three.
  void Connect(const std::string& url, const Events&, Callback connected, Callback disconnected, OnError failed);
  void Disconnect();
  void Request(std::string_view protocol, const Json& data) const { RequestText(protocol, data.text()); }
  void RequestText(std::string_view protocol, std::string_view json) const;
  bool IsActive() const { return isActive_; }
  const std::string& URL() const { return url_; }

  // --- What comes and goes.
  static const Json* ConvertResponse(const Json& argument);  // null: it is no object
  static const Json* ConvertResponseWithLog(const Json& argument, std::string& log);
  // In this form every failure reaches the screens: "code", "event", "disconnect" (the battle can't go on), "message"
  // for the log and "customMessage" for the player.
  static Json CreateClientRejectData(int32_t code, std::string_view event, bool disconnect, std::string_view message);
  static Json RejectDataOf(const Json& received);  // of a server's refusal

  static inline Shared<SocketTransport> Transport;  // null: the usual one

 private:
  const std::string name_;  // for the log
  Shared<SocketIo> socketManager_;
  Callback connected_, disconnected_;
  OnError failed_;
  bool isActive_ = false;
  std::string url_;

  void OnDisconnected();
};
