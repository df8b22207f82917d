#pragma once
#include "app/viewdata/params.h"

// What the records of app/viewdata/make_params.h are made from. The folders that own cards, songs and live themes fill
// these in from their own types.

struct CardThemeType {                          // the look of a card's theme
  Shared<DownloadPath> frameLarge, frameSmall;  // for the card's grade
  Shared<DownloadPath> background;
  std::span<const Shared<DownloadPath>> backgroundAnim;  // the theme type has them: rows of lists copy nothing
  double backgroundAnimTime = 0;
  Vec2 emblemPosition, namePosition, themePosition;
};

struct CardPrism {
  bool ServerDataUse = false;  // else the sprite that came with the game
  Shared<DownloadPath> imageLarge, imageSmall;
  Shared<Sprite> spriteLarge, spriteSmall;
};

struct CardFacts {
  Shared<DownloadPath> imageLarge, imageSmall;
  CardGrade grade{};
  int32_t level = 0;
  bool isMaterialCard = false, isPrism = false, isViewCard = true;
  std::optional<CardPrism> prism;
  std::optional<CardThemeType> themeType;
  int32_t themeLimitedType = 0;
  int16_t themeEffectType = 0;
  Shared<DownloadPath> groupEmblem;  // of the player's group; null without one
  Shared<DownloadPath> themeName, artistName, artistEmptyLarge;

  // --- Of an owned card.
  int32_t score = 0, energy = 0, themeLevel = 0;
  bool isEquip = false, isLock = false, isMaterial = false, isNew = false;
  int32_t groupInactiveArtistCount = 0, groupMemberCount = 0;
};

struct ArtistFacts {
  Shared<DownloadPath> emptyLarge, emptySmall;
  bool isUnExposed = false;
};

struct LiveThemeFacts {
  bool isHave = false, isNew = false;
  Shared<DownloadPath> imageSmall, imageLarge, removeBGImageLarge, emptySmall, emptyLarge;
  Shared<DownloadPath> memberEmpty;           // the empty picture of the artist's member
  Shared<DownloadPath> signSmall, signLarge;  // null: it isn't signed
  Shared<DownloadPath> artistName;
  Shared<DownloadPath> backgroundVideo;  // null: the theme has none
};

struct MusicFacts {
  int32_t code = 0;
  Shared<DownloadPath> albumPath;
  Color32 AlbumColorBg, AlbumColorFont;
  std::string name, displayGroupName;
};
