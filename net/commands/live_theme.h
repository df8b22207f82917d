#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The player's live themes: moving backgrounds with sounds and videos.
class LiveTheme : public ICommand {
 public:
  // Fills the table of live-theme cards. Hands on the leading theme (-1: none), and the sounds and videos that the
  // player owns.
  static Handle getList(Reply<int16_t, std::vector<int16_t>, std::vector<int16_t>> callback);
  static Handle setLeader(Reply<> callback, int64_t themeCode, bool isSet);
  static Handle equip(Reply<> callback, int64_t objectID, bool equip);
  static Handle applyBackground(Reply<> callback, int64_t objectID, bool apply);
};
