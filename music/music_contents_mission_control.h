#pragma once
#include "net/records.h"

// Missions that unlock pictures and videos of songs.
class MusicContentsMissionControl {
 public:
  static void Open();  // with the player
  static void Close();

  static std::optional<MissionInfo> Find(int16_t contentCode);  // as the server told it last

  // Asks the server how far the missions of those songs are that can be played.
  using Answer = std::function<void(int32_t result)>;
  static void GetContentMissionList_AllTabCheck(Answer);  // of all songs
  static void GetContentMissionList_MusicCheck(const std::vector<int16_t>& musics, Answer);

  static void CheckActiveRewardMission(Answer);  // takes what complete missions give, one after another
};
