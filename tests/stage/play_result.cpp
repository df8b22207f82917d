#include "stage/rules/play_result.h"

#include "data/records/text.h"
#include "data/storage.h"
#include "tests/support/test.h"

using namespace GameControl;

namespace {

Shared<ArtistControl::Data> artist(int16_t index) {
  auto row = std::make_shared<ArtistData>();
  row->index = index;
  return std::make_shared<ArtistControl::Data>(row);
}
CardScore row(int32_t score, int16_t index) { return {score, artist(index), nullptr}; }
CardScore row(int32_t score, int16_t index, CardGrade grade, int16_t level) {
  Card card;
  card.grade = grade;
  card.level = level;
  return {score, artist(index), std::make_shared<CardItem>(card)};
}
std::string places(const std::vector<CardScore>& rows) {
  std::string text;
  for (auto& row : rows) text += std::to_string(row.ArtistData->Index());
  return text;
}

}  // namespace

TEST(PlayResult, nothingIsLostBetweenTheMembers) {
  struct Case {
    std::vector<double> scores;
    std::vector<int32_t> whole;
  } cases[] = {
      {{1.4, 1.4, 1.4}, {1, 2, 1}},
      {{0, 2.6},        {0, 3}   },
      {{-2, 5.2},       {0, 3}   }, // what a member lacks is the next one's loss
      {{},              {}       },
  };
  for (auto& c : cases) EXPECT_EQ(ToWholeScores(c.scores), c.whole);
}

TEST(PlayResult, whoIsWhoInAGroupWithHiddenMembers) {
  using enum ArtistViewType;
  const std::vector<ArtistViewType> group{UNEXPOSE, EXPOSE, EXISTING_CONTENT_EXPOSE};
  EXPECT_EQ(ArtistsOfMembers(3, group), (std::vector<size_t>{0, 1, 2}));
  EXPECT_EQ(ArtistsOfMembers(2, group), (std::vector<size_t>{1, 2}));
  EXPECT_EQ(ArtistsOfMembers(1, group), (std::vector<size_t>{0})) << "neither all nor those who are shown";
}

TEST(PlayResult, whoStandsFirst) {
  using enum CardGrade;
  std::vector<CardScore> rows{row(50, 3), row(50, 0, B, 9), row(50, 4, S, 1), row(90, 2), row(50, 1, S, 7)};
  SortByScore(rows);
  EXPECT_EQ(places(rows), "21403");
  SortByArtist(rows);
  EXPECT_EQ(places(rows), "01234");
}

TEST(PlayResult, equalsStandAsInADictionary) {
  std::vector<Shared<LocaleData>> names;
  std::vector<CardScore> rows;
  for (auto name : {"Zoe", "anna", "Émile", "Bert"}) {
    auto text = std::make_shared<LocaleData>();
    text->code32 = int32_t(names.size()) + 1;
    text->koKR = text->enUS = name;
    names.push_back(text);
    rows.push_back(row(50, 0));
    rows.back().ArtistData->model->localeName = text->code32;
  }
  Storage<int32_t, LocaleData>::Open(names, [](auto& text) { return text.code32; });
  for (auto sort : {&SortByScore, &SortByArtist}) {
    std::ranges::reverse(rows);
    sort(rows);
    std::string order;
    for (auto& row : rows) order += row.ArtistData->Name() + " ";
    EXPECT_EQ(order, "anna Bert Émile Zoe ");
  }
  Storage<int32_t, LocaleData>::Close();
}

TEST(PlayResult, theJudgementThatCounts) {
  EXPECT_EQ(MostJudgements(0, 100, 100), Judged::SuperPerfect);
  EXPECT_EQ(MostJudgements(50, 50, 10), Judged::Perfect);
  EXPECT_EQ(MostJudgements(60, 50, 10), Judged::Good);
}

TEST(PlayResult, rhythmPointsInTwoHalves) {
  struct Case {
    double half;
    int32_t gameMoney, levelBonus;
  } cases[] = {
      {300.2, 299, 301},
      {300.5, 300, 301},
      {300.8, 301, 301},
      {300,   300, 300},
  };
  for (auto& c : cases) {
    auto points = RhythmPointsFor(0, {.difficulty = 1, .judgement = c.half});
    EXPECT_EQ(points.gameMoney, c.gameMoney) << c.half;
    EXPECT_EQ(points.levelBonus, c.levelBonus) << c.half;
  }
  auto hard = RhythmPointsFor(9000, {.base = 275, .scorePerPoint = 9000, .difficulty = 150, .judgement = 2});
  EXPECT_EQ(hard.gameMoney + hard.levelBonus, 1152);
}

TEST(PlayResult, missesInPercent) {
  EXPECT_EQ(MissPercent(0, 0), 0);
  EXPECT_FLOAT_EQ(MissPercent(3, 200), 1.5f);
}
