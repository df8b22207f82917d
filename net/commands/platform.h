#pragma once
#include "net/commands/command.h"

// What the server tells to everybody: no identifier, no token.
class Platform : public ICommand {
 public:
  static Handle getTimestamp(Reply<int64_t> callback, bool isIgnoreAsset);  // its clock, in milliseconds
  static Handle getClientIP(Reply<std::string> callback);                   // this device's address, as it sees it
};
