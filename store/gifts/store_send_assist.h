#pragma once
#include "content/types.h"

// The player sends a product to another player, and pays it with diamonds.
class StoreSendAssist {
 public:
  enum class TYPE : int32_t { RhythmPoint, Headphone, CardPack };
  struct Present {
    TYPE itemType{};
    Shared<DownloadPath> productPath;
    Shared<DownloadPath> iconPath;  // the pack itself
    int16_t code = 0;
    int32_t price = 0;  // in diamonds
    int32_t packIndex = 0;
    int32_t quantity = 0;   // what it gives
    std::string eventCode;  // "1": of an event
    std::string analyticsData;
  };

  // Answers once. isShortage: the player hasn't enough diamonds, and was told.
  static void Open(Present, std::function<void(bool isShortage)> completed);
};
