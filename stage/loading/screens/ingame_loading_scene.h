#pragma once
#include "app/overlays/wait.h"
#include "app/scenes/scene.h"
#include "music/music_ranking_control.h"
#include "stage/loading/play_loading.h"
#include "stage/loading/screens/ingame_loading_view.h"

// Between the choice of a play and the play: shows the song with its records, has the server start the stage, prepares
// everything, and hands over to the play scene.
class IngameLoadingScene : public Scene {
 public:
  enum class STATE : int32_t { GetMusicRank, Waiting, LoadingAndNetwork, GoToIngame };

  void OnOpen() override;
  void OnClose() override;
  void Rollback();  // gives up, and leads back to the songs

 private:
  Ref<IngameLoadingView> view_;
  LoadingProgress progress_;
  PlayLoading loading_{progress_};
  std::optional<TaskHandle> flow_;
  Wait::Handle lock_;  // while the screen isn't complete

  Task Flow();
  void ShowPlay(const Shared<MusicRankingControl::Data>&);
  Task AwaitScreen();
  Task StartStage();
  void OnRefused(int32_t result);
  void GoToIngame();
};
