#include "music/music_contents_mission_control.h"

// What others ask of this folder before it is built.

void MusicContentsMissionControl::Open() {}
void MusicContentsMissionControl::Close() {}
void MusicContentsMissionControl::GetContentMissionList_AllTabCheck(std::function<void(int32_t)> done) { done(1000); }
void MusicContentsMissionControl::GetContentMissionList_MusicCheck(const std::vector<int16_t>&,
                                                                   std::function<void(int32_t)> done) {
  done(1000);
}
