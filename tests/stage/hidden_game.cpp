#include "content/pending.h"
#include "foundation/system.h"
#include "net/time_control.h"
#include "stage/game_results.h"
#include "stage/missions.h"
#include "tests/support/signed_in_game.h"

// Games that turn up after a play: what they ask of it, and how one is drawn.

using namespace GameControl;

namespace {

MusicControl::Data songBy(const char* composer) {
  auto row = std::make_shared<MusicData>();
  row->code = 15;
  row->group = 3;
  row->composer = composer;
  return MusicControl::Data(row);
}

}  // namespace

TEST(HiddenGameConditions, whatTheyAskOfAPlay) {
  Results results;
  results.IsChallengeMode = true;
  results.TotalScore = 950;
  results.MaxCombo = 40;
  results.MissCount = 1, results.GoodCount = 2, results.PerfectCount = 3, results.SPerfectCount = 4;
  Card card;
  card.grade = CardGrade::A;
  results.CardScoresWithExistsCard = {
      {1, nullptr, std::make_shared<CardItem>(card)}
  };
  auto song = songBy("Mina,Joon");
  HiddenGameCondition::Play play{results, song, 2};

  struct Case {
    const char* line;
    bool isMet;
    const char* text;
  } cases[] = {
      {"ComposerContains=Joon",       true,  "{Type:ComposerContains, Value:Joon}"         },
      {"ComposerContains=Joo",        false, "{Type:ComposerContains, Value:Joo}"          },
      {"ComposerEqual=Mina,Joon",     true,  "{Type:ComposerEqual, Value:Mina,Joon}"       },
      {"ComposerEqual=Mina",          false, "{Type:ComposerEqual, Value:Mina}"            },
      {"ChallengeMission=TRUE",       true,  "{Type:ChallengeMission, Value:True}"         },
      {"ChallengeMission=false",      false, "{Type:ChallengeMission, Value:False}"        },
      {"ChallengeCountMinMax=2,3",    true,  "{Type:ChallengeCountMinMax, Min:2, Max:3}"   },
      {"CardGradeMinMax=2,4",         true,  "{Type:CardGradeMinMax, Min:2, Max:4}"        },
      {"CardGradeMinMax=3,4",         false, "{Type:CardGradeMinMax, Min:3, Max:4}"        },
      {"JudgementMissMinMax=1,1",     true,  "{Type:JudgementMissMinMax, Min:1, Max:1}"    },
      {"JudgementGoodMinMax=2,2",     true,  "{Type:JudgementGoodMinMax, Min:2, Max:2}"    },
      {"JudgementPerfectMinMax=3,3",  true,  "{Type:JudgementPerfectMinMax, Min:3, Max:3}" },
      {"JudgementSPerfectMinMax=4,4", true,  "{Type:JudgementSPerfectMinMax, Min:4, Max:4}"},
      {"ScoreMinMax=950,1000",        true,  "{Type:ScoreMinMax, Min:950, Max:1000}"       },
      {"ScoreMinMax=900,949",         false, "{Type:ScoreMinMax, Min:900, Max:949}"        },
      {"MaxComboMinMax=0,39",         false, "{Type:MaxComboMinMax, Min:0, Max:39}"        },
      {"Groups=7,3",                  true,  "{Type:Groups, Values:7,3,}"                  },
      {"Musics=12,15",                true,  "{Type:Musics, Values:12,15,}"                },
      {"Musics=13",                   false, "{Type:Musics, Values:13,}"                   },
  };
  for (auto& c : cases) {
    auto conditions = ParseHiddenGameConditions(c.line);
    ASSERT_EQ(conditions.size(), 1u) << c.line;
    EXPECT_EQ(conditions[0].Test(play), c.isMet) << c.line;
    EXPECT_EQ(conditions[0].ToString(), c.text);
  }
}

TEST(HiddenGameConditions, wrongLinesCostThemselves) {
  auto conditions = ParseHiddenGameConditions(
      "Moon=full\nScoreMinMax=5\nScoreMinMax=a,b\nChallengeMission=yes\nMusics=99999\nno condition\n\nGroups=4");
  ASSERT_EQ(conditions.size(), 1u);
  EXPECT_EQ(conditions[0].ToString(), "{Type:Groups, Values:4,}");
}

namespace {

struct HiddenGames : SignedInGame {
  SceneControl::Stage<Scene> result{SCENE_TYPE::Result};
  std::vector<Shared<HiddenGameData>> rows;

  HiddenGames() {
    PlayMode = {};
    SetSelectedMusicCode(1);
    OpenResults()->TotalScore = 500;
    openScene(SCENE_TYPE::Result);
  }
  ~HiddenGames() {
    HiddenGameControl::Close();
    HiddenGameControl::IsEnabled = false;
    SelectedHiddenGame = nullptr;
  }

  HiddenGameData& add(int16_t code, int16_t song, std::string conditions = "") {
    auto& row = *rows.emplace_back(std::make_shared<HiddenGameData>());
    row.code = code;
    row.musicCode = song;
    row.rate = 1;
    row.conditionScript = std::move(conditions);
    return row;
  }
  void open() {
    Storage<int16_t, HiddenGameData>::Open(rows, [](auto& row) { return row.code; });
    HiddenGameControl::Open();
  }
  static int drawn() {
    auto game = HiddenGameControl::GetHiddenGame();
    return game ? game->Code() : 0;
  }
};

}  // namespace

TEST(HiddenGame, whichOneIsDrawn) {
  HiddenGames game;
  EXPECT_EQ(game.drawn(), 0) << "nothing has opened the catalogue";
  game.add(1, 900);                              // there is no such song
  game.add(2, 2).rate = 0;                       // never
  game.add(3, 2, "ScoreMinMax=501,600");         // another play
  game.add(4, 2, "ScoreMinMax=400,500\nMoon=");  // this one
  game.add(5, 3);
  game.open();
  EXPECT_EQ(game.drawn(), 4);
  SelectedHiddenGame = HiddenGameControl::Find(4);
  EXPECT_EQ(game.drawn(), 5) << "never the same twice in a row";
  game.openScene(SCENE_TYPE::Lobby);
  EXPECT_EQ(game.drawn(), 0) << "only after a play";
}

TEST(HiddenGame, itsTime) {
  HiddenGames game;
  auto& row = game.add(1, 2);
  game.open();
  auto now = TimeControl::RealTimeMs();
  struct Case {
    int64_t start, end;
    bool isDrawn;
  } cases[] = {
      {now - 6000, now + 6000, true },
      {now - 4000, now + 6000, false}, // five seconds are left out at both ends
      {now - 6000, now + 4000, false},
  };
  for (auto& c : cases) {
    row.timeStartAt = c.start;
    row.timeEndAt = c.end;
    EXPECT_EQ(game.drawn(), c.isDrawn) << c.start - now << " " << c.end - now;
  }
}

TEST(HiddenGame, itsChance) {
  HiddenGames game;
  game.add(1, 2).rate = 0.5;
  game.open();
  SystemExtension::RandomSeed(1);
  int count = 0;
  for (int i = 0; i < 1000; ++i) count += game.drawn();
  EXPECT_NEAR(count, 500, 60);
}

TEST(HiddenGame, itsSongIsDownloadedBefore) {
  HiddenGames game;
  game.add(1, 2).forceDifficult = Difficult::HARD;
  game.add(2, 2);  // too late to decide on the charts
  AssetControl::ClearDownloadPaths();
  game.open();
  auto song = MusicControl::GetData(2);
  auto files = *AssetControl::DownloadPathList();
  EXPECT_EQ(std::ranges::count(files, song->SeqDownloadPath(Difficult::HARD)), 1);
  EXPECT_EQ(std::ranges::count(files, song->SeqDownloadPath(Difficult::EASY)), 0);
  EXPECT_EQ(std::ranges::count(files, song->SoundDownloadPath()), 1);
}
