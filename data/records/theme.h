#pragma once
#include "data/storage.h"

// Live themes: photos, sounds and videos of artists. Texts without an address stand for none.

struct LiveThemeData : IAsset {
  int32_t localeName = 0, saleLocaleName = 0;
  int16_t orderIndex = 0;
  int32_t groupID = 0;
  std::string liveThemeEffect;  // background
  std::optional<int16_t> liveThemeAuraPreset;
  std::string liveThemeAuraColor;  // RRGGBBAA
  std::string analyticsData;
  static const JsonFields& Fields();
};

struct LiveThemeCardData : IAsset {
  int16_t liveThemeID = 0;
  int32_t artistID = 0;
  std::string emptyImageSmall, emptyImageLarge;  // while the player doesn't own it
  std::string liveThemeImageSmall, liveThemeImageLarge, removeBGImageLarge, artistBgImage;
  std::string liveThemeSignLarge, liveThemeSignSmall;
  std::optional<int16_t> liveThemeSoundID;
  std::optional<int16_t> liveThemeGifID;
  std::string analyticsData;
  static const JsonFields& Fields();
};

struct LiveThemeSoundData : IAsset {
  std::string liveThemeSound;
  std::string analyticsData;
  static const JsonFields& Fields();
};

// Videos.
struct LiveThemeGifData : IAsset {
  std::string liveThemeGif;
  std::string analyticsData;
  bool gifSound = false;  // it has its own sound
  static const JsonFields& Fields();
};

// Sold together.
struct LiveThemePackageData : IAsset {
  std::string liveThemeID, liveThemeSoundID, liveThemeGifID;
  static const JsonFields& Fields();
};

struct LiveThemeInfo {
  int16_t themeCode = 0;
  static const JsonFields& Fields();
};
