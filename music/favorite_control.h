#pragma once
#include "engine/std.h"

// The player's favourite songs and groups, as the server keeps them. A mark counts on this device at once; it waits in
// the player's preferences until the server has been told.
class FavoriteControl {
 public:
  // Also how often songs are played. What the device knew before is forgotten first. Answers 1000, or why nothing came.
  static void GetFavoriteDatas(std::function<void(int32_t result)>);

  // Sends the marks that wait. What fails goes out with the next ones. `isLoadingCompelte`: the loading indicator of
  // the card inventory waits for it.
  static void CheckToSendFavoriteDatas(bool isLoadingCompelte);
};
