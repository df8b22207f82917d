#pragma once
#include "data/ports.h"
#include "foundation/types.h"

// Rows of players, as leagues and rankings show them.

struct RecordInfo {
  int16_t MusicID = -1;  // -1: none
  int32_t Score = 0;
};

// The songs that a row counts.
class RankingRecord {
 public:
  RankingRecord(const std::array<int16_t, 5>& musicID, const std::array<int32_t, 5>& score);  // sorts them, best first
  explicit RankingRecord(std::vector<RecordInfo> list) : List(std::move(list)) {}             // keeps their order

  std::vector<RecordInfo> List;
  std::optional<RecordInfo> TopRecord() const;
  int32_t TotalScore() const;
};

struct RankingTime {
  int64_t UpdatedTimeMs = 0;
  DateTime UpdatedTime() const;
};

// The player of a row.
class Person {
 public:
  Person() = default;
  explicit Person(const User& data) { SetData(data); }
  void SetData(const User&);       // without a card that we know, the former one stays
  void ArenaSetData(const User&);  // the same with the arena's card

  std::optional<User> Data;
  Shared<::CardItem> CardItem, ArenaCardItem;  // of the card that the player shows; null: none

  int64_t ObjectID() const { return Data ? Data->objectID : -1; }
  std::string Name() const { return Data ? Data->nickname : ""; }
  int16_t SpecialUserCode() const { return Data ? Data->specialUserCode : 0; }
  int32_t ProfileCode() const { return Data ? Data->profileCode.value_or(-1) : -1; }
  int32_t EmblemGroupCode() const;  // the card's group; -1: none
  int32_t ArenaEmblemGroupCode() const;

  void ExtractPath(DataPorts::DownloadPaths&) const;         // adds what its row shows: face, emblem, card
  void ExtractProfilePath(DataPorts::DownloadPaths&) const;  // only the face
};

class Ranking {
 public:
  Ranking() = default;
  explicit Ranking(const ::User& user) { UpdateUser(user); }
  void UpdateUser(const ::User&);

  std::optional<Person> User;
  int32_t Rank = 0;
  int32_t Score = 0;
  bool IsArena = false;
  std::optional<RankingRecord> Record;
  std::optional<RankingTime> UpdatedAt;  // when the score was reached

  bool IsMe() const;
  std::string Name() const { return User ? User->Name() : ""; }
  int16_t SpecialUserCode() const { return User ? User->SpecialUserCode() : 0; }
  int32_t ProfileCode() const { return User ? User->ProfileCode() : -1; }
  Shared<::CardItem> CardItem() const { return User ? User->CardItem : nullptr; }
  int32_t GetEmblemGroupCode() const { return User ? User->EmblemGroupCode() : -1; }

  std::optional<RecordInfo> TopRecord() const { return Record ? Record->TopRecord() : std::nullopt; }
  int32_t GetRecordScore(int32_t index) const;  // -1 outside the list
  int16_t GetRecordMusic(int32_t index) const;
  int64_t UpdatedTimeMs() const { return UpdatedAt ? UpdatedAt->UpdatedTimeMs : -1; }
  DateTime UpdatedTime() const { return UpdatedAt ? UpdatedAt->UpdatedTime() : DateNone; }

  void ExtractPath(DataPorts::DownloadPaths&) const;
  void ExtractProfilePath(DataPorts::DownloadPaths&) const;

  // -1: l stands before r. The higher score, then the one who reached it first. Both have a user.
  static int32_t Compare(const Ranking& l, const Ranking& r);
};
