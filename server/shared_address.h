#pragma once
#include "engine/std.h"

// The games on this machine share one stand-in server, so that two players meet. The one that began first serves them
// all. A later one waits, and when that one has ended, it goes on at the same address with the same players.
namespace standin {

class SharedAddress {
 public:
  explicit SharedAddress(const std::filesystem::path&);  // the file that keeps it
  ~SharedAddress();

  // Waits until it is this one's turn to serve, and gives the port that the games know; 0: any. While another one
  // serves, `tell` hears its address at once. Who doesn't answer for so many seconds isn't waited for.
  int await(const std::function<void(const std::string& address)>& tell, double patience = 10);
  void keep(const std::string& address);  // of the one that serves now

 private:
  const int file_;
  bool isOurs_ = false;

  bool take(int how);
  std::string kept() const;
};

}  // namespace standin
