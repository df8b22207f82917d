#pragma once
#include "cards/inventory_control.h"
#include "music/music_control.h"
#include "stage/game_records.h"
#include "stage/game_results.h"
#include "stage/missions.h"

// A challenge waits until no song is locked.
inline void UnlockAllSongs() {
  for (auto& song : MusicControl::Map()) {
    if (!song->IsLocked() || GameControl::GetRecord(song->Code())) continue;
    auto record = std::make_shared<Record>();
    record->musicID = song->Code();
    record->easyScoreGrade = ScoreGrade::EASY_ONE_STAR;
    record->normalScoreGrade = ScoreGrade::NORMAL_ONE_STAR;
    record->hardScoreGrade = ScoreGrade::HARD_ONE_STAR;
    Storage<int16_t, Record>::Add(song->Code(), record);
  }
  GameControl::UnlockMission::Update();
}

// What a well played song leaves behind, as the play scene would write it: 5 artists, 874,020 points.
inline Shared<GameControl::Results> ResultOfPlay(int32_t groupCode) {
  auto results = GameControl::OpenResults();
  results->IsStageClear = true;
  results->SPerfectCount = 412, results->PerfectCount = 63, results->GoodCount = 8, results->MissCount = 2;
  results->NoteCount = 485, results->MaxCombo = 301;
  results->TotalScore = 874'020, results->bonusScore = 61'720;
  results->StarCount = 3;
  auto deck = InventoryControl::FindToGroupItem(groupCode);
  if (!deck) return results;
  int32_t score = 271'300;
  for (auto& artist : deck->Group->ArtistList()) {
    auto place = size_t(artist->Index());
    auto card = place < deck->CardItemList.size() ? deck->CardItemList[place] : nullptr;
    results->CardScoresWithScore.push_back({.Score = score, .ArtistData = artist, .CardItem = card});
    score = score * 4 / 5;
  }
  return results;
}
