#include "tests/support/web_server.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/app.h"

namespace {

void send(int connection, std::string_view text) {
  while (!text.empty()) {
    auto sent = ::send(connection, text.data(), text.size(), MSG_NOSIGNAL);
    if (sent <= 0) return;
    text.remove_prefix(size_t(sent));
  }
}

// Until there are so many bytes, or a whole head.
bool receive(int connection, std::string& text, size_t size) {
  std::array<char, 65536> some;
  while (size ? text.size() < size : text.find("\r\n\r\n") == text.npos) {
    auto got = ::recv(connection, some.data(), some.size(), 0);
    if (got <= 0) return false;
    text.append(some.data(), size_t(got));
  }
  return true;
}

bool isGone(int connection) {  // the client
  char next;
  auto got = ::recv(connection, &next, 1, MSG_PEEK | MSG_DONTWAIT);
  return got == 0 || (got < 0 && errno != EAGAIN && errno != EINTR);
}

}  // namespace

WebServer::WebServer(Answer answer) : answer_(std::move(answer)), listener_(::socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in name{};
  name.sin_family = AF_INET;
  name.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof name;
  auto address = reinterpret_cast<sockaddr*>(&name);
  if (::bind(listener_, address, size) || ::listen(listener_, 64) || ::getsockname(listener_, address, &size))
    throw std::system_error(errno, std::generic_category(), "test server");
  address_ = fmt::format("http://127.0.0.1:{}", ntohs(name.sin_port));
  accepting_ = std::thread([this] { accept(); });
}

WebServer::~WebServer() {
  closing_ = true;
  ::shutdown(listener_, SHUT_RDWR);
  accepting_.join();
  for (int connection : sockets_) ::shutdown(connection, SHUT_RDWR);
  for (auto& thread : threads_) thread.join();
  for (int connection : sockets_) ::close(connection);
  ::close(listener_);
}

std::vector<WebServer::Request> WebServer::requests() {
  std::lock_guard lock(mutex_);
  return requests_;
}

void WebServer::accept() {
  for (int connection; (connection = ::accept(listener_, nullptr, nullptr)) >= 0;) {
    int yes = 1;
    ::setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    std::lock_guard lock(mutex_);
    sockets_.push_back(connection);
    threads_.emplace_back([this, connection] { serve(connection); });
  }
}

void WebServer::serve(int connection) {
  ++connections;
  std::string text;
  while (receive(connection, text, 0)) {
    Request request;
    auto headEnd = text.find("\r\n\r\n") + 4, lineEnd = text.find("\r\n") + 2;
    std::istringstream(text) >> request.method >> request.path;
    request.headers = text.substr(lineEnd, headEnd - 2 - lineEnd);
    size_t length = 0;
    if (auto at = request.headers.find("Content-Length: "); at != text.npos)
      length = std::stoul(request.headers.substr(at + 16));
    if (length && !receive(connection, text, headEnd + length)) break;
    request.body = text.substr(headEnd, length);
    text.erase(0, headEnd + length);
    request.keep = [this, connection](std::optional<int64_t> us) {
      send(connection, fmt::format("HTTP/1.1 102 Processing\r\n{}\r\n", us ? fmt::format("Until: {}\r\n", *us) : ""));
      while (!closing_ && !isGone(connection) && (!us || engine::Time::microseconds() < *us))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    };
    {
      std::lock_guard lock(mutex_);
      requests_.push_back(request);
    }
    auto answer = answer_(request);
    send(connection, answer);
    if (answer.empty() || answer.find("Connection: close") != answer.npos) break;
  }
  ::shutdown(connection, SHUT_RDWR);
  --connections;
}

std::string webAnswer(int status, std::string_view body, std::string_view headers) {
  return fmt::format("HTTP/1.1 {} Status\r\nContent-Length: {}\r\n{}\r\n{}", status, body.size(), headers, body);
}
