#pragma once
#include "foundation/log.h"

// Missions that the server sends and the tables lack are left out. One warning names them all.
class UnknownMissions {
 public:
  explicit UnknownMissions(std::string_view kind) : kind_(kind) {}
  UnknownMissions(const UnknownMissions&) = delete;
  ~UnknownMissions() {
    if (!codes_.empty()) DebugX::LogWarning("The tables lack these {0}:{1}", kind_, codes_);
  }
  void Add(int16_t code) { codes_ += fmt::format(" {}", code); }

 private:
  std::string_view kind_;
  std::string codes_;
};
