#pragma once
#include "engine/std.h"

// The store's window.
struct StorePopup {
  enum class TYPE : int32_t {  // its tabs
    None = -1,
    NewBanner,
    Recommend,
    Diamond,
    CardPack,
    RhythmPoint,
    Headphone,
    InvenExpand,
    Special,
    MyStore,
    BGStore,
    ArtistPack,
    PopupStore,
    SelectCard,
    FreeDiamond = 14,
  };
};
