/*
 * Answers calls to parts of this folder without opening anything: contents count as off, and
 * callbacks run before the call returns, so that a caller who waits for one can go on.
 */
#include "music/music_contents_data_control.h"
#include "music/music_contents_mission_control.h"
#include "music/music_info_assist.h"

// What others ask of this folder before it is built.

void MusicInfoAssist::Open(int16_t, std::function<void()> closed) {
  // The callback may be empty here, unlike in the mission checks below.
  if (closed) closed();
}
bool MusicContentsDataControl::IsContentsOn(int16_t) { return false; }
bool MusicContentsDataControl::HasAll(int16_t) { return false; }

void MusicContentsMissionControl::Open() {}
void MusicContentsMissionControl::Close() {}
void MusicContentsMissionControl::GetContentMissionList_AllTabCheck(std::function<void(int32_t)> done) { done(1000); }
void MusicContentsMissionControl::GetContentMissionList_MusicCheck(const std::vector<int16_t>&,
                                                                   std::function<void(int32_t)> done) {
  done(1000);
}
