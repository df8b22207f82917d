#pragma once
#include "data/ranking.h"
#include "data/records/music.h"
#include "music/song.h"

// A ranking as the server's file has it: the best players of a song in a season of the world records.
struct MusicRank {
  enum class Type : int32_t { Empty, Summary, Full };  // Summary: only the first rows
  struct Card : LeaderCard {                           // its members have their whole names here, too
    static const JsonFields& Fields();
  };
  struct Item {
    int64_t objectID = 0;
    int16_t specialUserCode = 0;
    std::string nickname;
    std::optional<int32_t> profileCode;
    std::optional<Card> leaderCard;
    std::vector<Card> cards;  // that were played with
    int32_t highscore = 0;
    int64_t updatedAt = 0;
    User ToUser() const;
    static const JsonFields& Fields();
  };

  Type type{};
  int64_t nextUpdate = 0;
  std::vector<Item> ranking;
  static const JsonFields& Fields();
};

// The best players of each song. Files of the server, into which the player's newest record is merged.
class MusicRankingControl {
 public:
  struct MusicRanking : Ranking {  // a row. Its Rank counts from 0; 100: beyond the list
    int32_t RawIndex = -1;         // in the file
    std::vector<LeaderCard> cards;
  };

  struct Data {
    int16_t Code = -1;  // of the song
    MusicRank Raw;
    std::vector<Shared<MusicRanking>> List;
    Shared<MusicRanking> MyRanking;  // the player's row, also when it is beyond the list; null: none

    Shared<Song> Music() const;
    Shared<MusicRanking> WorldRanker() const { return List.empty() ? nullptr : List.front(); }
    // Who holds the world record, now that `user` has this record of the song.
    Shared<MusicRanking> CalcWorldRanker(const User&, const Shared<Record>&) const;
  };

  static void Open();  // with the player
  static void Close();

  static inline int32_t DisplayCount = 100;
  static inline int64_t RefreshSummarySeconds = 864000, RefreshViewSeconds = 1800;

  static Shared<Data> Get(int16_t musicCode);  // as loaded last; null: not yet
  // Answers once, unless the player signs out meanwhile: with an empty list when there is no such file.
  using Callback = std::function<void(const Shared<Data>&)>;
  static void LoadRankData(int16_t musicCode, int16_t worldRecordCode, bool needRequest, MusicRank::Type, Callback);
};
