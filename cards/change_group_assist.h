#pragma once
#include "engine/std.h"

// The player chooses a group of artists. Whoever opens it while another choice still runs is answered in its place.
class ChangeGroupAssist {
 public:
  // `isOk`: it is another one than before. -1 as the code: all groups, or none.
  using CompleteCallback = std::function<void(bool isOk, int32_t code)>;

  // One of all groups. `selectGroupCode`: the present one. `isInteractable`: while favourites come first, only they can
  // be chosen.
  static void Open(int32_t selectGroupCode, CompleteCallback, bool isInteractable);

  // One of those groups, in their order. `isAll`: or all.
  static void Open(bool isAll, int32_t selectGroupCode, const std::vector<int32_t>& groupCodes, CompleteCallback);

  // One of those that the ticket for a card of an event allows; -1: later. Closed without a choice it tells 0.
  static void Open(const std::vector<int32_t>& groupCodes, int32_t itemcode, CompleteCallback);

  // One of those that have live themes.
  static void Open(bool isAll, int32_t selectGroupCode, CompleteCallback);

  // Then one of its pictures for the profile; `code` is that of the picture that the player has now.
  static void Open(bool isCancellable, CompleteCallback);
};
