#pragma once
#include "app/ports/port.h"
#include "tests/net/kept_ports.h"

// Ports that write down when they are called, until the test ends:
//   RecordedPorts ports;
//   ports.record(Ports::BgmPlayer_PauseAll, Ports::BgmPlayer_StopAll);
//   ports.answer(Ports::ADControl_CheckShowingAd, true);
struct RecordedPorts : KeptPorts {
  std::string told;               // their names, in order
  std::function<void()> noticed;  // before each name is written

  void tell(std::string_view what) { told += fmt::format("{} ", what); }

  template <class... P>
  void record(P&... ports) {
    (recordOne(ports), ...);
  }
  template <class R, class... A>
  void answer(Port<R(A...)>& port, R answer) {
    KeptPorts::port(port) = [answer](A...) { return answer; };
  }

 private:
  template <class R, class... A>
  void recordOne(Port<R(A...)>& port) {
    KeptPorts::port(port) = [this, name = port.Name()](A...) {
      if (noticed) noticed();
      tell(name);
      return R();
    };
  }
};
