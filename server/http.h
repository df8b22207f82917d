#pragma once
#include "engine/std.h"

// HTTP on this machine alone, asynchronous and on one thread.
namespace standin {

struct HttpRequest {
  std::string method, path, query;             // the path decoded, the query as it came
  std::map<std::string, std::string> headers;  // names in small letters
  std::string body;
  std::string peer;                                          // the client's address
  const std::string* header(const std::string& name) const;  // null when absent
};

// A connection that has become a WebSocket: texts go both ways. On the server's thread.
struct TextLine {
  virtual ~TextLine() = default;
  virtual void send(std::string text) = 0;
  virtual void close() = 0;  // once all is sent
  std::function<void(const std::string& text)> received;
  std::function<void()> closed;
  std::function<void()> eachMoment;  // twenty times a second
};

struct HttpReply {
  int status = 200;
  std::vector<std::pair<std::string, std::string>> headers{};  // "Content-Length" comes by itself
  std::string body{};
  struct Part {
    std::filesystem::path path;
    int64_t first = 0, size = 0;
  };
  std::optional<Part> file{};  // sent instead of the body
  bool headOnly = false;

  // What goes wrong on the way.
  std::optional<int64_t> keptUntil{};  // the engine's microseconds; the client is told that the answer takes so long
  bool lost = false;                   // the connection closes instead
  std::optional<int64_t> cutAfter{};   // bytes of the body
  int64_t bytesPerSecond = 0;          // 0: as fast as it goes
  bool wrong = false;                  // some bytes of the body are others

  std::shared_ptr<void> running{};  // let go when the exchange has ended

  std::function<void(std::shared_ptr<TextLine>)> upgrade{};  // in place of an answer, when the client wants a WebSocket
};
constexpr int64_t forEver = std::numeric_limits<int64_t>::max();

class Http {
 public:
  using Answer = std::function<HttpReply(const HttpRequest&)>;  // runs on the server's thread

  Http(int port, Answer);  // 0: any free port. Throws when the port is taken
  ~Http();
  int port() const;
  void run(const std::function<void()>&);  // on the server's thread; waits, and throws what it throws

 private:
  struct Loop;
  const std::unique_ptr<Loop> loop_;
};

}  // namespace standin
