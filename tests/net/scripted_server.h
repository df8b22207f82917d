#pragma once
#include "foundation/task_manager.h"
#include "net/cipher.h"
#include "net/client.h"
#include "tests/net/kept_ports.h"

// A game server inside the test: it notes each request, and answers what the test has told it to.
//   ScriptedServer server;
//   server.replies["Attendance.getAttendanceInfo"] = R"({"code":1000,"result":{"day1":1}})";
//   Attendance::getAttendanceInfo(...);
//   server.game.step();
//   EXPECT_EQ(server.calls.back().params.text(), R"([12,"tok-1"])");
class ScriptedServer : public KeptPorts {
 public:
  struct Call {
    std::string command;  // "Attendance.getAttendanceInfo"
    Json params;
    WebRequest::Ask ask;  // as it was sent
    double time;
  };
  struct Answer {  // in place of a reply
    WebRequest::Failure failure = WebRequest::None;
    std::string body{};
    double after = 0;  // seconds
  };

  Headless game;
  std::vector<Call> calls;
  std::map<std::string, std::string> replies;        // by command; else {"code":1000}
  std::function<std::string(const Call&)> answerBy;  // decides instead of them, when set
  std::deque<Answer> answers;                        // to the next requests, before any reply counts
  int running = 0, mostRunning = 0;                  // transfers at the same time
  std::function<void()> whenReleased;                // one of them

  ScriptedServer() {
    Object::create("Game")->add<CoroutineTaskManager>();
    Client::endpoint = "http://game.test/api";
    Client::transfer = [this](const WebRequest::Ask& ask) { return take(ask); };
  }
  ~ScriptedServer() {
    Client::stopAll();
    NetworkHandler::updateDispose();
    Client::transfer = &WebRequest::send;
  }

  std::string commands() const {  // all so far: "Game.stageStart Store.buyCardPack"
    std::string text;
    for (auto& call : calls) text += (text.empty() ? "" : " ") + call.command;
    return text;
  }
  // Until nothing waits or is in flight any more.
  void settle(double seconds = 1) { game.run(seconds); }

 private:
  struct Transfer : WebRequest {
    ScriptedServer& server;
    Answer answer;
    double end;
    int64_t frame = Time::frame();

    Transfer(ScriptedServer& server, Answer answer)
        : server(server), answer(std::move(answer)), end(Time::real() + this->answer.after) {
      server.mostRunning = std::max(server.mostRunning, ++server.running);
    }
    ~Transfer() override {
      finish();
      if (server.whenReleased) server.whenReleased();
    }
    void finish() const {
      if (!std::exchange(finished, true)) --server.running;
    }
    mutable bool finished = false;

    bool done() const override {
      if (finished) return true;
      if (Time::frame() == frame || Time::real() < end) return false;
      finish();
      return true;
    }
    double progress() const override { return done(); }
    void abort() override {}
    Failure failure() const override { return answer.failure; }
    const std::string& error() const override { return text; }
    long status() const override { return answer.failure == Http ? 500 : 200; }
    std::string header(std::string_view) const override { return {}; }
    const std::string& body() const override { return answer.body; }
    int64_t received() const override { return int64_t(answer.body.size()); }
    std::string text;
  };

  std::shared_ptr<WebRequest> take(const WebRequest::Ask& ask) {
    const std::string& iv = ask.headers.at(0).second;
    Json envelope = Json::parse(Cipher::decrypt(iv, ask.body).value());
    std::string command = *envelope["class"].as<std::string>() + "." + *envelope["method"].as<std::string>();
    calls.push_back({command, envelope["params"], ask, Time::real()});

    Answer answer;
    if (!answers.empty()) {
      answer = answers.front();
      answers.pop_front();
    } else {
      auto found = replies.find(command);
      answer.body = answerBy ? answerBy(calls.back()) : found == replies.end() ? R"({"code":1000})" : found->second;
      if (Client::isDecrypted) answer.body = Cipher::encrypt(iv, answer.body);
    }
    return std::make_shared<Transfer>(*this, answer);
  }
};
