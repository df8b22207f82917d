#pragma once
#include "data/storage.h"
#include "foundation/term.h"

// --- What players look like to others.

// Pictures that a player may choose.
struct ProfileData : IAsset32, ITiming {
  int32_t groupCode = 0, artistCode = 0;
  std::optional<int32_t> name;
  std::string profileImage;
  int32_t eventType = 0;               // 0: not from an event
  int16_t profileType = 0;             // 1: new
  int16_t saleItem = 0;                // 1: to be bought
  std::optional<int16_t> paymentType;  // 3: rhythm points; else diamonds
  int32_t price = 0;
  std::string eventCode;  // how to get it
  std::string analyticsData;
  int16_t index = 0;  // within its artist
  static const JsonFields& Fields();
};

// How the names of special players look; `code` is a SPECIAL_USER_TYPE.
struct SpecialUserData : IAsset {
  std::string nicknameColor;  // RRGGBB
  int16_t imageCode = 0;
  int16_t effectCode = 0;  // from 1
  static const JsonFields& Fields();
};

// Texts that go with a shared picture.
struct ShareHashtagData : IAsset, ITiming {
  int16_t HashtagCount = 0;
  std::string HashtagCode;
  int32_t MarketLocale = 0;
  std::string MarketLink;
  static const JsonFields& Fields();
};

// --- What is in RecentProvide::context; which of them depends on the item. Cards are Card, artist packs
// ArtistPackContext, tickets ConsumableItemCount.

struct ProfileContext {
  int64_t objectID = 0, owner = 0;
  int32_t profileCode = 0;
  int64_t createdAt = 0;
  static const JsonFields& Fields();
};

struct MyLobbyBgContext {
  int16_t bgCode = 0;
  static const JsonFields& Fields();
};

struct LiveThemeCardContext {
  int16_t code = 0;
  int64_t objectID = 0;
  static const JsonFields& Fields();
};

// The sound of a live theme.
struct SoundContext {
  int16_t code = 0;
  static const JsonFields& Fields();
};

// The video of a live theme.
struct VideoContext {
  int16_t code = 0;
  static const JsonFields& Fields();
};

// A card to be chosen.
struct PointRewardSelectContext {
  int32_t grade = 0;
  std::vector<std::string> themeList;
  bool isLimited = false;
  static const JsonFields& Fields();
};
