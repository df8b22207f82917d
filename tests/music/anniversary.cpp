#include "carddata/rules/anniversary.h"

#include "foundation/time.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "tests/support/signed_in_game.h"

TEST(Anniversaries, whichOneIsInForce) {
  using D = DateTime;
  const D birth(2010, 3, 10, 18, 30), newYear(2015, 1, 1), leapDay(2012, 2, 29);
  struct Case {
    const char* name;
    D date, now, expected;
  } cases[] = {
      {"three days before", birth, D(2024, 3, 7, 18, 30), D(2024, 3, 10, 18, 30)},
      {"a second earlier", birth, D(2024, 3, 7, 18, 29, 59), DateNone},
      {"the last second", birth, D(2024, 3, 14, 18, 29, 58), D(2024, 3, 10, 18, 30)},
      {"just over", birth, D(2024, 3, 14, 18, 29, 59), DateNone},
      {"the next year's", newYear, D(2023, 12, 30), D(2024, 1, 1)},
      {"this year's", newYear, D(2024, 1, 4, 23, 59, 58), D(2024, 1, 1)},
      {"leap day in a leap year", leapDay, D(2024, 3, 2), D(2024, 2, 29)},
      {"leap day in any other", leapDay, D(2023, 2, 28), DateNone},
      {"before the clock is known", birth, DateNone, DateNone},
  };
  for (auto& c : cases) EXPECT_EQ(AnniversaryInForce(c.date, c.now, 3), c.expected) << c.name;
}

// Two singers have their birthday on the day of the song's release.
TEST(Anniversaries, bonusesAddUp) {
  SignedInGame game;
  auto now = TimeControl::CurrentTimeMs();
  auto row = std::make_shared<MusicData>();
  row->releaseDate = now - 366 * 24 * 3'600'000ll;
  std::vector<int32_t> singers;
  for (auto artist : Storage<int32_t, ArtistData>::Values()) {
    artist->bonusBirthday = now + (singers.size() < 2 ? 0 : 100 * 24 * 3'600'000ll);
    if (singers.size() < 3) singers.push_back(artist->code32);
  }
  row->artistCode = toText(singers);
  GameControl::ReleaseBonusValue = 10;
  GameControl::BirthdayBonusValue = 4;
  Song song(row);
  EXPECT_EQ(song.CheckAnniversary().Birthdays.size(), 2u);
  EXPECT_EQ(song.TimeAnniversaryBonusValue(), 18);
  EXPECT_TRUE(song.CheckAnniversary().IsSuffixPosition);

  GameControl::BirthdayBonusValue = 100;  // looked up once a day
  EXPECT_EQ(song.CheckAnniversary().BonusValue(), 18);

  row->releaseDate = {};
  row->artistCode = "no list";
  EXPECT_FALSE(Song(row).IsAnniversary());
  GameControl::ReleaseBonusValue = GameControl::BirthdayBonusValue = 0;
}
