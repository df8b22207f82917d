#pragma once
#include "content/types.h"
#include "foundation/types.h"

// While it lasts, some notes of a play carry something to collect.
class CollectEventControl {
 public:
  static void GetCollectEventInfo(std::function<void(int32_t result)>);  // how far the player is, while there is one
  static inline DateTime LastRequestTime = DateNone;                     // of that
  static bool CheckEventData();  // there is one, but nobody knows how far the player is
  static bool GetPremiumBoxOpenAvailable();

  static bool IsItemCollectTime();                   // in the play that begins
  static DateTime GetItemEndTime();                  // DateNone: there is no event
  static int32_t TicketCount();                      // what the player has collected
  static Shared<DownloadPath> IconPath();            // what is collected; null: there is no event
  static inline std::array<int32_t, 3> NoteCount{};  // in a play, by difficulty
};

class CollectEventAssist {  // what the player gets for it
 public:
  static void Open(std::function<void()> closed);
};
