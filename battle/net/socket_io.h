#pragma once
#include "battle/net/web_socket.h"
#include "engine/web.h"
#include "foundation/json.h"

// How a SocketIo reaches its server. Tests put a scripted one in its place.
struct SocketTransport {
  virtual ~SocketTransport() = default;
  virtual Shared<WebRequest> Ask(WebRequest::Ask ask) { return WebRequest::send(std::move(ask)); }
  virtual std::unique_ptr<WebSocket> Connect(const std::string& url) { return WebSocket::Connect(url); }
};

// One connection to a socket.io server, by Engine.IO 4: it begins with requests that ask for news, and moves to a
// WebSocket where the server offers one. It isn't opened again.
//
// Each connection ends once: with `failed` before the server has let it join, else with `disconnected`.
class SocketIo {
 public:
  struct Events {
    std::function<void()> connected, disconnected;
    std::function<void(const std::string& why)> failed;
    std::function<void(const std::string& name, const Json& argument)> received;
  };

  // It opens at once, and works by itself before each frame.
  static Shared<SocketIo> Open(std::string endpoint, Events, Shared<SocketTransport> = nullptr);

  bool IsOpen() const { return isJoined_ && state_ != State::Leaving && state_ != State::Ended; }
  void Emit(std::string_view name, std::string_view argument);  // one text
  void Close();                                                 // says goodbye; `disconnected` comes before it returns

  SocketIo(std::string endpoint, Events, Shared<SocketTransport>);

 private:
  enum class State { Greeting, Probing, Polling, Socket, Leaving, Ended };

  const std::string endpoint_;  // ".../socket.io/"
  Events events_;
  const Shared<SocketTransport> transport_;
  State state_ = State::Greeting;
  bool isJoined_ = false, isProbed_ = false;
  std::string sid_;
  int64_t openedAt_, heardAt_, silence_, probedAt_ = 0, leftAt_ = 0;  // microseconds
  int32_t asked_ = 0;
  Shared<WebRequest> get_, post_;
  std::unique_ptr<WebSocket> socket_;
  std::vector<std::string> outbox_;

  static void WorkAll();
  bool Work();  // false: nothing is left to do
  void ReadAnswers();
  void ReadSocket();
  void KeepTime();
  void Send();
  bool Leave();
  void End(const std::string& why);
  bool IsOver() const { return state_ == State::Leaving || state_ == State::Ended; }

  WebRequest::Ask Question(std::string method, std::string body);
  void Put(std::string packet);
  void Take(std::string_view packet);
  void Greet(std::string_view handshake);
  void Begin(State);
  void TakeMessage(std::string_view);
  void Refuse(std::string_view);
  void TakeEvent(std::string_view);
};
