#pragma once
#include <condition_variable>

#include "engine/web.h"

// How web requests travel. Only web.cpp uses this.
namespace engine {

using Headers = std::vector<std::pair<std::string, std::string>>;
const std::string* findHeader(const Headers&, std::string_view name);  // capitals don't count; null when absent

// One request on its way. It belongs to the network thread until it has ended; then its outcome can be read.
struct Transfer {
  WebRequest::Ask ask;

  long status = 0;         // 0: there was no answer, or a file's
  std::string statusLine;  // "HTTP/1.1 404 Not Found"
  Headers headers;
  std::string body;     // unless it went into a file
  std::string trouble;  // why there is no whole answer

  // What both threads see, under the network's mutex.
  struct Life {
    int64_t received = 0, expected = 0;  // bytes of the body; 0 are expected when the server doesn't say how many
    int64_t signs = 0;                   // grows with every change and with everything that is sent or received
    std::chrono::steady_clock::time_point lastSign;
    int64_t keptUntil = 0;  // by the server, which said so: a moment of Time::microseconds()
    bool connected = false;
    bool unwanted = false;
    bool ended = false;
  } life;
};

class Network {
 public:
  Network();
  ~Network();  // breaks off what is still on its way
  void start(std::shared_ptr<Transfer>);
  void stop(Transfer&);  // it ends soon
  Transfer::Life lifeOf(const Transfer&);
  // Waits for more signs than it had, but not beyond the deadline.
  Transfer::Life awaitSign(const Transfer&, int64_t signs, std::chrono::steady_clock::time_point deadline);

 private:
  friend class Carrier;
  void work();
  void tell(Transfer&);  // holding the mutex

  void* const handles_;  // libcurl's
  std::mutex mutex_;     // for what follows, and for Transfer::life
  std::condition_variable changed_;
  std::vector<std::shared_ptr<Transfer>> fresh_;
  bool closing_ = false;
  std::thread thread_;  // uses all of the above
};

}  // namespace engine
