#pragma once
#include "foundation/json.h"
#include "server/http.h"

// Socket.io connections, for the servers of the live battle: by requests that ask for news, or by a WebSocket. Requests
// are answered at once, so that a game whose time is stepped gets its news in the right step.
namespace standin {

class Lines {
 public:
  struct Listener {
    std::function<void(const std::string& line)> joined;
    std::function<void(const std::string& line, const std::string& event, const Json& data)> received;
    std::function<void(const std::string& line)> gone;  // with or without a goodbye
  };
  explicit Lines(Listener listener) : listener_(std::move(listener)) {}

  HttpReply answer(const HttpRequest&, int64_t now, bool offersWebSocket);
  void emit(const std::string& line, const std::string& event, const Json& data);
  void emitText(const std::string& line, std::string packet);  // as it is
  void advance(int64_t now);                                   // pings, and drops who is silent
  std::function<void()> eachMoment;                            // while a WebSocket is open

  // --- What goes wrong on demand.
  void cut(const std::string& line);      // without a word
  void close(const std::string& line);    // with a goodbye
  void silence(const std::string& line);  // nothing comes any more
  void delay(const std::string& line, int64_t ms);

 private:
  struct Packet {
    int64_t due;
    std::string text;
  };
  struct Line {
    std::deque<Packet> out;
    std::shared_ptr<TextLine> socket;
    bool isUpgraded = false, isJoined = false, isSilent = false;
    int64_t heardAt = 0, pingedAt = 0, delay = 0;
  };
  const Listener listener_;
  std::map<std::string, Line> lines_;
  int64_t now_ = 0;

  HttpReply greet(bool offersWebSocket);
  HttpReply upgrade(const std::string& name);
  void take(const std::string& name, std::string_view packet);
  void takeEvent(const std::string& name, std::string_view text);
  void put(Line&, std::string packet);
  void flush(Line&);
  std::string news(Line&);
  void drop(const std::string& name);
};

}  // namespace standin
