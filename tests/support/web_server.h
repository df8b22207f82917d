#pragma once
#include "engine/std.h"

// A tiny web server on this machine, for tests of what sends requests.
class WebServer {
 public:
  struct Request {
    std::string method, path;  // with the query
    std::string headers;       // "Name: value\r\n", one after the other
    std::string body;
    // Tells the client that its answer takes time, and holds it back until this moment of the engine's clock; without
    // one until the server closes. When the client is gone, nothing is held back any more.
    std::function<void(std::optional<int64_t> us)> keep;
  };
  // Answers with what goes over the wire; with nothing, the connection closes. Runs on threads of the server.
  using Answer = std::function<std::string(const Request&)>;

  explicit WebServer(Answer);
  ~WebServer();
  const std::string& address() const { return address_; }  // "http://127.0.0.1:40001"
  std::vector<Request> requests();                         // all so far
  std::atomic<int> connections = 0;                        // that are open

 private:
  void accept();
  void serve(int connection);

  const Answer answer_;
  int listener_;
  std::string address_;
  std::mutex mutex_;  // for the next three
  std::vector<Request> requests_;
  std::vector<int> sockets_;
  std::vector<std::thread> threads_;
  std::atomic<bool> closing_ = false;
  std::thread accepting_;
};

// A whole answer. With "Connection: close" among its headers it is the connection's last one.
std::string webAnswer(int status, std::string_view body = "", std::string_view headers = "");
