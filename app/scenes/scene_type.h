#pragma once
#include "engine/engine.h"

// The screens of the game. Help has no scene of its own, and None is the time before the first one.
enum class SCENE_TYPE : int32_t {
  None,
  Entry,
  Title,
  Lobby,
  AR,
  Inventory,
  CardBook,
  Help,
  SelectMusic,
  SelectMusicStar,
  IngameLoading,
  Ingame,
  Result,
  LiveThemeBook,
  MusicBattleLoading,
  MusicBattleResult,
  CardDetail
};
std::string_view ToString(SCENE_TYPE);  // "Lobby"
