#include "app/ports/stage.h"
#include "data/config.h"
#include "data/records/core.h"
#include "stage/game_control.h"
#include "tests/stage/songs.h"

using namespace GameControl;

TEST(PlayState, theSongThatIsPlayed) {
  Songs game({aSong(1), aSong(2)});
  SetSelectedMusicCode(2);
  SetSelectedDifficult(Difficult::HARD);
  EXPECT_EQ(SelectedMusicCode(), 2);
  ASSERT_TRUE(SelectedMusic());
  EXPECT_EQ(SelectedMusic()->Code(), 2);

  SetSelectedMusicCode(70);  // isn't displayed any more
  EXPECT_EQ(SelectedMusicCode(), -1);
  EXPECT_EQ(SelectedTutorialMusicCode(), 70);
  EXPECT_FALSE(SelectedMusic());

  HiddenGameData hidden;
  hidden.musicCode = 1;
  SelectedHiddenGame = std::make_shared<HiddenGameControl::Data>(std::make_shared<HiddenGameData>(hidden));
  EXPECT_EQ(SelectedMusicCode(), 1);
  EXPECT_EQ(SelectedDifficult(), Difficult::HARD);
  SelectedHiddenGame->model->forceDifficult = Difficult::EASY;
  EXPECT_EQ(SelectedDifficult(), Difficult::EASY);
  SelectedHiddenGame = nullptr;

  PlayMode = PLAYMODE_TYPE::MusicBattle;
  SelectedPVPMusicCode = 2;
  ASSERT_TRUE(SelectedMusic());
  EXPECT_EQ(SelectedMusic()->Code(), 2);
}

TEST(PlayState, aLinkCantSelectADifficultyThatDoesntExist) {
  Songs game({});
  Ports::GameControl_SetSelectedDifficult(1);
  for (int32_t wrong : {-1, 3, 99}) {
    Ports::GameControl_SetSelectedDifficult(wrong);
    EXPECT_EQ(SelectedDifficult(), Difficult::NORMAL) << wrong;
  }
}

TEST(PlayState, whatCountsForALeague) {
  struct Case {
    PLAYMODE_TYPE mode;
    bool isVimbrelLeague, isArenaLeague;
  } cases[] = {
      {PLAYMODE_TYPE::Game,        true,  true },
      {PLAYMODE_TYPE::AutoSync,    false, false},
      {PLAYMODE_TYPE::HiddenGame,  true,  false},
      {PLAYMODE_TYPE::Tutorial,    false, false},
      {PLAYMODE_TYPE::MusicBattle, false, false},
  };
  Songs game({});
  for (auto& c : cases) {
    PlayMode = c.mode;
    LeagueMode = LEAGUE_TYPE::Vimbrel;
    EXPECT_EQ(IsVimbrelLeague(), c.isVimbrelLeague) << int(c.mode);
    EXPECT_FALSE(IsArenaLeague());
    LeagueMode = LEAGUE_TYPE::Arena;
    EXPECT_EQ(IsArenaLeague(), c.isArenaLeague) << int(c.mode);
    EXPECT_FALSE(IsVimbrelLeague());
  }
}

TEST(PlayState, whatTheDeviceRemembers) {
  Songs game({});
  EXPECT_EQ(PlayTime(), 0);
  SetPlayTime(9'000'000'000);
  EXPECT_EQ(PlayTime(), 9'000'000'000);
  engine::preferences().setText("Once_PlayTime", "soon");
  EXPECT_EQ(PlayTime(), 0);

  Announced events{EventKeys::UpdateBluetooth};
  EXPECT_FALSE(IsBluetooth());
  SetIsBluetooth(true);
  EXPECT_TRUE(IsBluetooth());
  EXPECT_EQ(events.heard(), "update.bluetooth ");
  SetBluetoothEarphonesDelayTime(0.25f);
  EXPECT_EQ(BluetoothEarphonesDelayTime(), 0.25f);
  SetBluetoothEarphonesDelayTime(-0.05f);
  EXPECT_EQ(BluetoothEarphonesDelayTime(), 0);

  SelectedRehearsal.Set(Rehearsal::REHEARSAL);
  EXPECT_TRUE(RehearsalModeState());
  UserControl::Close();
  EXPECT_FALSE(RehearsalModeState()) << "nobody is signed in";
  EXPECT_EQ(MyLobbyEmblemState(), 1);
}

TEST(PlayState, oneBonusAtATime) {
  Songs game({});
  auto openWith = [](std::optional<int32_t> integer) {
    auto row = std::make_shared<GameConfigData>();
    row->code32 = int32_t(GameConfig::RELEASE_BONUS_VALUE);
    row->integerValue = integer;
    Storage<int32_t, GameConfigData>::Open({row}, [](auto& each) { return each.code32; });
    ReleaseBonusValue = 5;
    ReleaseBonusRhythmPoint = 7;
    Open();
  };
  openWith(10);
  EXPECT_EQ(AnniversaryType, ANNIVERSARY_BONUS_TYPE::RhythmPoint);
  EXPECT_EQ(ReleaseBonusValue, 0);
  EXPECT_EQ(ReleaseBonusRhythmPoint, 7);
  openWith({});
  EXPECT_EQ(AnniversaryType, ANNIVERSARY_BONUS_TYPE::Score);
  EXPECT_EQ(ReleaseBonusValue, 5);
  EXPECT_EQ(ReleaseBonusRhythmPoint, 0);

  LeagueMode = LEAGUE_TYPE::Vimbrel;
  SetADFreeGamePlay(true);
  Close();
  Close();
  EXPECT_EQ(LeagueMode, LEAGUE_TYPE::Weekly);
  EXPECT_FALSE(IsADFreeGamePlay());
  ReleaseBonusValue = 0;
  Storage<int32_t, GameConfigData>::Close();
}
