#pragma once
#include "carddata/master/artist_control.h"

// What is celebrated of a song on one day.
struct Anniversary {
  DateTime ReleaseDate = DateNone;                     // the day around which its release is celebrated
  std::vector<Shared<ArtistControl::Data>> Birthdays;  // the singers whose birthday it is
  bool IsSuffixPosition = true;                        // their names are followed by what they do in the group
  double ReleaseBonus = 0, BirthdayBonus = 0;          // percent of the score
  int32_t ReleaseRhythmPoint = 0, BirthdayRhythmPoint = 0;

  bool IsReleaseBonus() const { return ReleaseDate != DateNone; }
  bool IsBirthdayBonus() const { return !Birthdays.empty(); }
  bool IsAnniversary() const { return IsReleaseBonus() || IsBirthdayBonus(); }
  double BonusValue() const { return ReleaseBonus + BirthdayBonus; }
  int32_t RhythmPointBonusValue() const { return ReleaseRhythmPoint + BirthdayRhythmPoint; }
};

// The anniversary of `date` that is celebrated now: from so many days before it to so many days after it. DateNone:
// none is. What happened on 29 February is celebrated in leap years alone.
DateTime AnniversaryInForce(DateTime date, DateTime now, int32_t days);

std::string PeriodAround(DateTime day, int32_t days);  // "from ... to ...", for players
