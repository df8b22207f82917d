#pragma once
#include "content/types.h"
#include "data/records/music.h"

// What a month gives for the songs whose qualifying score the player has reached. Open with the master tables.
class MyRecordControl {
 public:
  struct Reward {
    Shared<DownloadPath> icon;
    int32_t quantity = 0;
  };

  struct Data {  // a number of songs, and what it gives
    Shared<MyRecordData> model;

    bool Covers(int32_t songs) const { return model->clearMusicMin <= songs && songs <= model->clearMusicMax; }
    std::vector<Reward> Rewards() const;
    std::string QualifyingText() const;  // "5 songs or more"
    std::string PeriodText() const;      // when it counts
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such tier

  // Those that count now, in the order of the table.
  static std::vector<Shared<Data>> CurrentRecordList();
};
