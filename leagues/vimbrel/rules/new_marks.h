#pragma once
#include "foundation/record.h"

// Which songs of the week are marked as new: each gets its marks when its day has passed, and keeps them until the
// player has chosen it, and played it.
struct VimbrelLeagueNewMark {
  struct MusicInfo {
    int32_t day = 0;                                        // 1 to 7
    bool isCurrentDay = false;                              // it was today's when somebody last looked
    bool isMusicClick = false, isStartButtonClick = false;  // marks of the song, and of its start button
    bool isFutureSong = false;
    static const JsonFields& Fields();
  };
  int32_t yearWeek = 0;
  std::vector<MusicInfo> musicInfos;  // by day
  static const JsonFields& Fields();

  static VimbrelLeagueNewMark Fresh(int32_t yearWeek, int32_t curDay);
  static VimbrelLeagueNewMark FromText(std::string_view json);  // throws for what is no such record

  bool IsSameYearWeek(int32_t week) const { return yearWeek == week; }
  void RefreshInfo(int32_t curDay);
  MusicInfo GetInfo(int32_t day) const;  // without marks for an unknown day
  void SetInfo(int32_t day, bool song, bool start);
  bool IsShowVimbrelLeagueNewMark() const;
};
