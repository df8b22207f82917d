#pragma once
#include "cards/inventory_control.h"

// The player uses up cards to enhance another one, and sees what came of each of them.
class IntensifyAssist {
 public:
  struct Params {
    Shared<CardItem> selectedCardItem{};                 // the one that is enhanced
    InventoryControl::CardItems materialCardItemList{};  // in the order in which they were chosen
    int32_t price = 0;                                   // rhythm points, as the player was told
    double probabilityRate = 1, priceRate = 1;           // of an event; 1: there is none
  };
  enum class RESULT : int32_t {
    None,            // nothing was tried, or nothing came of it
    Refresh,         // the materials are gone
    MaxLevel,        // so they are, and the card is at its top level
    MissMatchPrice,  // the server has another price
    NotEnough,       // rhythm points
  };
  using CompleteCallback = std::function<void(RESULT)>;

  // Under the loading indicator, which goes when there is something to see. Whoever opens it while another one still
  // waits is answered in its place; without a card or materials nobody is.
  static void Open(Params, CompleteCallback);
  static void Close();  // forgets who waits
};
