#pragma once

// Offers that the store recommends.
class RecommendStoreControl {
 public:
  static void UpdateDisplayList();  // for the player's account as it is now
};
