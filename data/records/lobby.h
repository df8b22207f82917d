#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"

// Backgrounds.
struct LobbyBgData : IAsset {
  int32_t groupID = 0;  // InventoryControl::NotAvailableGroupCode: no longer shown
  std::string bgImageSmall, bgImageLarge;
  std::string productBgColor, productFontColor;  // RRGGBBAA
  int32_t bgName = 0;
  std::string analyticsData;
  int32_t itemName = 0;
  static const JsonFields& Fields();
};

// No table of these is loaded.
struct ExtraNewsData : IAsset, ITiming {
  Language targetLanguage{};
  std::string image;
  std::string uri;
  static const JsonFields& Fields();
};

// A banner of the server.
struct News : ITiming {
  int64_t ObjectID = 0;
  Language targetLanguage{};
  std::string image, uri;
  int16_t index = 0;
  int16_t external = 0;                       // above 0: opens outside the app
  std::string textColor;                      // RRGGBBAA, or empty
  int16_t bannerLocate = 0;                   // NewsControl::NEWS_TYPE
  int16_t bannerPosition = 0;                 // NewsControl::BANNER_AREA_TYPE
  bool startAtuse = false, endAtuse = false;  // dates shown on it
  bool newIconUse = false, popularIconUse = false, deadlineIconUse = false;
  static const JsonFields& Fields();
};
