#include "music/music_contents_mission_control.h"

#include "music/music_contents_data_control.h"
#include "net/commands/mission.h"
#include "net/ports.h"
#include "net/response_code.h"
#include "stage/game_records.h"

namespace {

constexpr int32_t failed = -1000, rewardWaits = 1;

std::vector<MissionInfo> missions;

// A push tells how far a mission is. The name of its content is told to the player when it is complete.
std::string GetTitleAndRefreshMissionInfo(const MissionInfo& info) {
  auto known = std::ranges::find(missions, info.progressId, &MissionInfo::progressId);
  if (known != missions.end()) *known = info;
  auto content = info.status == rewardWaits ? MusicContentsDataControl::Find(info.code) : nullptr;
  return content ? content->ContentName() : "";
}
const bool isFilled = [] { return NetPorts::RefreshMusicContentsMission = &GetTitleAndRefreshMissionInfo, true; }();

// Asked for some songs alone, the missions of the others stay known.
void Fetch(const std::vector<int16_t>& songs, bool isAll, MusicContentsMissionControl::Answer done) {
  std::vector<int16_t> codes;
  for (auto music : songs) {
    auto song = MusicControl::GetData(music);
    if (!song || !GameControl::IsPriorCleared(song)) continue;
    for (auto& content : MusicContentsDataControl::OfSong(music)) codes.push_back(content->Code());
  }
  if (codes.empty()) return done(ResponseCode::OK);
  Mission::getContentMissionList(
      [codes, isAll, done](const Handle& reply, const auto& list) {
        if (!reply->isSucceed()) return done(failed);
        std::erase_if(missions, [&](auto& known) { return isAll || std::ranges::count(codes, known.code) > 0; });
        missions.insert(missions.end(), list.begin(), list.end());
        done(ResponseCode::OK);
      },
      codes);
}

void Claim(std::vector<int32_t> waiting, MusicContentsMissionControl::Answer done) {
  if (waiting.empty()) return done(ResponseCode::OK);
  int32_t next = waiting.front();
  waiting.erase(waiting.begin());
  Mission::getMissionReward(
      [waiting, done](const Handle& reply, const auto&) { reply->isSucceed() ? Claim(waiting, done) : done(failed); },
      next);
}

}  // namespace

void MusicContentsMissionControl::Open() { Close(); }
void MusicContentsMissionControl::Close() { missions.clear(); }

std::optional<MissionInfo> MusicContentsMissionControl::Find(int16_t contentCode) {
  auto found = std::ranges::find(missions, contentCode, &MissionInfo::code);
  return found == missions.end() ? std::nullopt : std::optional(*found);
}

void MusicContentsMissionControl::GetContentMissionList_AllTabCheck(Answer done) {
  Fetch(MusicContentsDataControl::Songs(), true, std::move(done));
}
void MusicContentsMissionControl::GetContentMissionList_MusicCheck(const std::vector<int16_t>& musics, Answer done) {
  Fetch(musics, false, std::move(done));
}

void MusicContentsMissionControl::CheckActiveRewardMission(Answer done) {
  std::vector<int32_t> waiting;
  for (auto& mission : missions)
    if (mission.status == rewardWaits) waiting.push_back(mission.progressId);
  Claim(std::move(waiting), std::move(done));
}
