#pragma once
#include "net/enums.h"

// Kinds of things in the master tables. Those that the server speaks of too stand in net/enums.h.

enum class Difficult : int32_t { EASY, NORMAL, HARD };
enum class Rehearsal : int32_t { STANDARD, REHEARSAL };
enum class RehearsalDeck : int32_t { MY, SPECIAL };

enum class ScoreGrade : int32_t {
  None = -1,
  EASY_ONE_STAR,
  EASY_TWO_STAR,
  EASY_THREE_STAR,
  NORMAL_ONE_STAR,
  NORMAL_TWO_STAR,
  NORMAL_THREE_STAR,
  HARD_ONE_STAR,
  HARD_TWO_STAR,
  HARD_THREE_STAR,
};

enum class CardDataType : int32_t { NORMAL, PRISM };
enum class PositionType : int32_t { VOCAL, DANCE, RHYTHM };
enum class GROUP_TYPE : int16_t { SOLO, GROUP };
enum class GroupSortType : int32_t {
  ALPHABET = 200,
  GROUP_DEBUT_DATE,
  GROUP_DEBUT_DATE_OLD,
  FILTER_SOLO = 300,
  FILTER_GROUP,
  FILTER_OFTEN_PLAY,
};

// What an artist's type allows. The middle values hold for cards of the artist's issue themes alone.
enum class ArtistViewType : int16_t { EXPOSE, EXISTING_CONTENT_EXPOSE, UNEXPOSE };
enum class ArtistCardAppearType : int16_t { APPEAR, EXISTING_CONTENT_APPEAR, NOT_APPEAR };
enum class ArtistCardBookScoreType : int16_t { APPLY_ALL, EXISTING_CARD_APPLY, UNAPPLIED };

enum class IconType : int16_t { NORMAL, CARD, CARD_PACK, GIFT_BOX, BIRTH_DAY, ANNIVERSARY };  // of rewards
