#pragma once
#include "net/ports.h"

// Ports that are as before after the test:
//   KeptPorts ports;
//   ports.port(NetPorts::IsLogined) = [] { return true; };
class KeptPorts {
 public:
  template <class Port>
  Port& port(Port& port) {
    before_.push_back([&port, was = port.Get()] { port = was; });
    return port;
  }
  ~KeptPorts() {
    for (auto giveBack = before_.rbegin(); giveBack != before_.rend(); ++giveBack) (*giveBack)();
  }

 private:
  std::vector<std::function<void()>> before_;
};
