#include "stage/result_control.h"
#include "stage/rules/counting_up.h"
#include "stage/rules/overtaking.h"
#include "stage/rules/world_record.h"
#include "tests/support/test.h"

// What the result screen decides by numbers alone.

TEST(ResultRules, worldRecord) {
  const DateTime freeFrom(2024, 1, 1), before(2023, 12, 31, 23, 59, 59), after(2024, 1, 1, 0, 0, 1);
  struct Case {
    const char* name;
    std::optional<int32_t> holder;
    int16_t season, recordSeason;
    DateTime now;
    int32_t score;
    bool expected;
  } cases[] = {
      {"nobody holds it",                {},  3,  3,  after,    500, true },
      {"higher than the holder",         499, 3,  3,  after,    500, true },
      {"the same as the holder",         500, 3,  3,  after,    500, false},
      {"no season runs",                 {},  -1, -1, after,    500, false},
      {"a record of an earlier season",  {},  3,  2,  after,    500, false},
      {"no record",                      {},  3,  -1, after,    500, false},
      {"early, and too low",             {},  3,  3,  before,   799, false},
      {"early, and it qualifies",        {},  3,  3,  before,   800, true },
      {"in the very instant it doesn't", {},  3,  3,  freeFrom, 900, false},
  };
  for (auto& c : cases)
    EXPECT_EQ(IsNewWorldRecord({.score = c.score,
                                .holderScore = c.holder,
                                .season = c.season,
                                .recordSeason = c.recordSeason,
                                .now = c.now,
                                .freeFrom = freeFrom,
                                .qualifyingScore = 800}),
              c.expected)
        << c.name;
}

TEST(ResultRules, dateOfTheConfiguration) {
  const std::pair<const char*, DateTime> cases[] = {
      {"2024-01-31 18:05:09", DateTime(2024, 1, 31, 18, 5, 9)},
      {"2024. 1. 31.", DateTime(2024, 1, 31)},
      {"2024-01-31 오후 6:05", DateTime(2024, 1, 31, 18, 5)},
      {"2024-01-31 오전 12:05", DateTime(2024, 1, 31, 0, 5)},
      {"", DateNone},
      {"soon", DateNone},
      {"2024-02-30", DateNone},
      {"99999999999999999999-1-1", DateNone},
      {"2024-01-31 18:05:09.123 +09:00", DateTime(2024, 1, 31, 18, 5, 9)},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(DateOrLongPast(text), expected) << text;
}

TEST(ResultRules, headphonesForRivals) {
  struct Case {
    int32_t won, owned, most, expected;
  } cases[] = {
      {3, 5,  10, 3},
      {3, 9,  10, 1},
      {3, 10, 10, 0},
      {3, 12, 10, 0}, // somebody bought more than gifts may fill
      {0, 5,  10, 0},
  };
  for (auto& c : cases)
    EXPECT_EQ(HeadphonesThatFit(c.won, c.owned, c.most), c.expected) << c.won << " with " << c.owned;

  std::string rows;
  for (int rank = 0; rank < 7; ++rank) rows += std::to_string(int(RowAfterOvertaking(rank, 2, 3)));
  EXPECT_EQ(rows, "0013330") << "0 nobody, 1 the player, 3 overtaken";
}

TEST(ResultRules, countingUp) {
  EXPECT_EQ(SecondsToCount(50, 200, 2), 0.5);
  EXPECT_EQ(SecondsToCount(0, 200, 2), 2) << "an empty row shows 0 as long as the others count";
  EXPECT_EQ(CountedUp(1000, 0.9999), 999);
  EXPECT_EQ(CountedUp(2'147'483'647, 1), 2'147'483'647);
  EXPECT_EQ(ProgressAt(5, 0), 1);
}

TEST(ResultControl, rowsKeepTheirKind) {
  ResultControl::Open();
  ResultControl::Open();
  auto& notes = *ResultControl::NoteList();
  ASSERT_EQ(notes.Count(), 4);
  notes[ResultControl::Miss].Count = 9;
  notes[ResultControl::Miss].IsBest = true;
  notes.Sort([](auto& l, auto& r) { return r.Count - l.Count; });
  EXPECT_EQ(notes[0].Index, ResultControl::Miss);

  ResultControl::ClearNoteList();
  for (int32_t i = 0; i < 4; ++i) {
    EXPECT_EQ(notes[i].Index, i);
    EXPECT_EQ(notes[i].Count, 0);
    EXPECT_FALSE(notes[i].IsBest);
  }
  ResultControl::Close();
  EXPECT_EQ(ResultControl::NoteList(), nullptr);
}
