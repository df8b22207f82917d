#pragma once
#include "engine/std.h"

// Missions that unlock pictures and videos of songs.
class MusicContentsMissionControl {
 public:
  static void Open();  // with the player
  static void Close();

  // Asks the server how far the missions of those songs are that can be played.
  static void GetContentMissionList_AllTabCheck(std::function<void(int32_t result)>);  // of all songs
  static void GetContentMissionList_MusicCheck(const std::vector<int16_t>& musics, std::function<void(int32_t result)>);
};
