#pragma once
#include "cards/inventory_control.h"
#include "data/storage.h"
#include "stage/game_records.h"
#include "stage/missions.h"
#include "tests/wallet/signed_in.h"

inline GroupData aGroup(int32_t code) {
  GroupData group;
  group.code32 = code;
  group.memberCount = 1;
  return group;
}

// A signed-in player and songs of the test's own, without a server.
struct Songs : SignedIn {
  explicit Songs(std::vector<MusicData> songs, std::vector<GroupData> groups = {aGroup(0)}) {
    std::vector<Shared<MusicData>> rows;
    for (auto& song : songs) rows.push_back(std::make_shared<MusicData>(song));
    Storage<int16_t, MusicData>::Open(rows, [](auto& song) { return song.code; });
    std::vector<Shared<GroupData>> shown;  // songs of groups that aren't on display aren't listed
    for (auto& group : groups) shown.push_back(std::make_shared<GroupData>(group));
    Storage<int32_t, GroupData>::Open(shown, [](auto& group) { return group.code32; });
    OpenSingers(groups);
    GroupControl::Open();
    InventoryControl::Open();
    MusicControl::Open();
    GameControl::PlayMode = {};
    GameControl::LeagueMode = {};
    GameControl::ChallengeMission::Clear();
    GameControl::UnlockMission::Update();
  }
  ~Songs() {
    MusicControl::Close();
    InventoryControl::Close();
    GroupControl::Close();
    ArtistControl::Close();
    ArtistTypeControl::Close();
    Storage<int32_t, ArtistData>::Close();
    Storage<int16_t, ArtistTypeData>::Close();
    Storage<int32_t, GroupData>::Close();
    Storage<int16_t, MusicData>::Close();
  }

  static Shared<Record> cleared(int16_t song, Difficult difficult, int32_t stars = 1) {
    auto record = GameControl::GetRecord(song);
    if (!record) Storage<int16_t, Record>::Add(song, record = std::make_shared<Record>());
    record->musicID = song;
    auto& grade = difficult == Difficult::EASY     ? record->easyScoreGrade
                  : difficult == Difficult::NORMAL ? record->normalScoreGrade
                                                   : record->hardScoreGrade;
    grade = GameControl::ToScoreGrade(stars, difficult);
    return record;
  }
  static GameControl::Music song(int16_t code) { return MusicControl::GetData(code); }

 private:
  static void OpenSingers(const std::vector<GroupData>& groups) {  // one for each group: without any it isn't shown
    auto usual = std::make_shared<ArtistTypeData>();
    usual->code = 1;
    std::vector<Shared<ArtistData>> singers;
    for (auto& group : groups) {
      auto& singer = singers.emplace_back(std::make_shared<ArtistData>());
      singer->code32 = singer->group = group.code32;
    }
    Storage<int16_t, ArtistTypeData>::Open({usual}, [](auto& type) { return type.code; });
    Storage<int32_t, ArtistData>::Open(singers, [](auto& singer) { return singer.code32; });
    ArtistTypeControl::Open();
    ArtistControl::Open();
  }
};

inline MusicData aSong(int16_t code, bool isLocked = false) {
  MusicData song;
  song.code = code;
  song.isLocked = isLocked;
  return song;
}
