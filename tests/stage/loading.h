#pragma once
#include "content/loading/www_file.h"
#include "music/music_control.h"
#include "rhythm/ingame_view.h"
#include "stage/game_control.h"
#include "stage/game_stage.h"
#include "stage/loading/prepared_play.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_wallet.h"

class EmptyScene : public Scene {};

// The loading in the real game. It comes from an empty screen.
struct LoadingGame : SignedInGame {
  SceneControl::Stage<EmptyScene> songs{SCENE_TYPE::SelectMusic};

  LoadingGame() {
    GameControl::PlayMode = {};
    GameControl::LeagueMode = {};
    GameControl::SelectedRehearsal.Set(Rehearsal::STANDARD);
    select(1, Difficult::EASY);
    constexpr auto step = TutorialStep::PROFILE_SETTING;  // before that, plays are free and can't be lost
    player([](auto& each, auto&) {
      each.user["freeHeadphone"] = 100;
      each.user["tutorialStep"] = int64_t(step);
    });
    UserControl::SetFreeHeadphone(100);
    UserControl::SetTutorialStepValue(step);
  }
  ~LoadingGame() {
    PreparedPlay()->Clear();
    GameControl::PlayMode = {};
    GameControl::LeagueMode = {};
    IngameView::IsLogin = false;
  }

  void select(int16_t song, Difficult difficult) {
    GameControl::SetSelectedMusicCode(song);
    GameControl::SetSelectedDifficult(difficult);
  }
  void install() {  // the selected song, as the selection does it
    auto song = GameControl::SelectedMusic();
    std::vector<Shared<WWWFile::Result>> files;
    for (auto& file :
         {song->ImagePath(), song->SoundDownloadPath(), song->SeqDownloadPath(GameControl::SelectedDifficult())})
      files.push_back(WWWFile::LoadFrom_File_or_Location(WWWFile::TYPE::Bytes, file->FilePath(), file->Version(),
                                                         file->Locations(), WWWFile::OPTION_SAVE_ONLY,
                                                         WWWFile::ORDER::Default, {}));
    auto isDone = [](auto& file) { return file->Value()->IsDone; };
    ASSERT_TRUE(runUntil([&] { return std::ranges::all_of(files, isDone); }, 600));
  }
  std::string chart() const {
    return DownloadPath::GetFileInstalledUri(
        GameControl::SelectedMusic()->SeqDownloadPath(GameControl::SelectedDifficult()), true);
  }
  bool reaches(SCENE_TYPE type, double seconds = 30) {
    return runUntil([&] { return SceneControl::SceneId() == type && IsSettled(); }, seconds);
  }
};

// It leads to an empty one, too.
struct LoadingAlone : LoadingGame {
  SceneControl::Stage<EmptyScene> play{SCENE_TYPE::Ingame};
};
