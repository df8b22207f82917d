#pragma once
#include "battle/net/client_socket_io.h"

// The other end of a battle's connection, written down. It answers at once and remembers what it was told.
struct ScriptedLine : SocketTransport {
  struct Answer : WebRequest {
    std::string text;
    Failure fault = None;
    bool done() const override { return true; }
    double progress() const override { return 1; }
    void abort() override {}
    Failure failure() const override { return fault; }
    const std::string& error() const override { return text; }
    long status() const override { return fault == None ? 200 : 0; }
    std::string header(std::string_view) const override { return ""; }
    const std::string& body() const override { return text; }
    int64_t received() const override { return int64_t(text.size()); }
  };
  struct Socket : WebSocket {
    ScriptedLine* line;
    explicit Socket(ScriptedLine& l) : line(&l) {}
    STATE State() override { return line->socket; }
    void Send(std::string text) override { line->told.push_back("socket " + text); }
    std::optional<std::string> Receive() override {
      if (line->news.empty() || line->told.empty()) return std::nullopt;  // it only answers
      auto text = line->news.front();
      line->news.pop_front();
      return text;
    }
    void Close() override { line->told.push_back("socket closes"); }
  };

  std::deque<std::string> news;   // what it says next
  std::vector<std::string> told;  // what it has heard
  bool isGone = false;
  WebSocket::STATE socket = WebSocket::STATE::Closed;

  Shared<WebRequest> Ask(WebRequest::Ask ask) override {
    auto answer = std::make_shared<Answer>();
    if (isGone) answer->fault = WebRequest::Network, answer->text = "no route";
    if (ask.method == "POST") {
      told.push_back(ask.body);
      if (!isGone) answer->text = "ok";
    } else if (!isGone) {
      answer->text = news.empty() ? "6" : news.front();
      if (!news.empty()) news.pop_front();
    }
    return answer;
  }
  std::unique_ptr<WebSocket> Connect(const std::string&) override { return std::make_unique<Socket>(*this); }
};

constexpr const char* pollingOnly =
    R"(0{"sid":"E1","upgrades":[],"pingInterval":5000,"pingTimeout":5000,"maxPayload":1000000})";
constexpr const char* withSocket =
    R"(0{"sid":"E1","upgrades":["websocket"],"pingInterval":5000,"pingTimeout":5000,"maxPayload":1000000})";
