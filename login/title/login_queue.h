#pragma once
#include "foundation/record.h"

// The queue in front of the game server: who wants to sign in gets a ticket, and how long to wait.
namespace LoginControl {

struct QueuePlace {
  uint64_t id = 0;  // of the ticket; 0: there is no queue
  int64_t wait_milliseconds = 0;
  int64_t count = 0;  // players ahead

  double WaitSeconds() const;  // in single precision, as all limits are compared
  static const JsonFields& Fields();
};

// false: the queue takes nobody now. Without any other answer there is no queue.
void SequentialLogin(std::function<void(bool isLetIn)>);
void SequentialLoginCancel();  // gives the ticket back

// The last answer; none before the first. Who comes to the title a second time doesn't queue again, and has an empty
// one.
const std::optional<QueuePlace>& SequentialLoginData();
uint64_t SequentialLoginID();  // of the ticket; the device remembers it

inline int32_t sequentialLoginPopupSkipTime = 3;   // seconds: shorter waits show no countdown
inline int32_t sequentialLoginMaxWaitTime = 1800;  // longer ones are refused

}  // namespace LoginControl
