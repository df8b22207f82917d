/*
 * Times the loading scene with charts of different lengths in a signed-in game. A song is
 * downloaded once, and each measurement then overwrites its hard chart with one from ChartOf,
 * opens the loading scene and steps the game until the play is prepared. The selected music and
 * difficulty in GameControl tie the steps together, so InstallSong has to come first.
 */
#include <chrono>

#include "benchmarks/measure.h"
#include "content/loading/feature_downloads.h"
#include "rhythm/seq/chart_writer.h"
#include "stage/game_control.h"
#include "stage/loading/prepared_play.h"
#include "stage/loading/screens/ingame_loading_view.h"
#include "tools/tours/signed_in_walk.h"

// The loading of short and very long charts, in the running game.

namespace {

std::string ChartOf(int32_t events) {
  constexpr int32_t beat = 960;
  // Eight events share a beat, with four empty beats in front. 500 events lie on beats 4 to 66 of
  // 70, which makes 67,200 ticks.
  ChartPlan plan{.type = 113, .ticksPerBeat = beat, .tickLength = beat * (events / 8 + 8)};
  for (int32_t lane = 0; lane < 13; ++lane) plan.channels.push_back({lane, 0});
  for (int32_t i = 0; i < events; ++i) {
    int32_t property = i % 10 == 0 ? 11 : i % 10 == 1 ? 12 : 0;  // some are held
    // i / 8 is the same for eight events in a row, so each beat stays on one lane and the next
    // beat moves to the next lane.
    plan.events.push_back({beat * (i / 8 + 4), 0, i / 8 % 13, 0, property, 0});
  }
  return WriteChart(plan);
}

void InstallSong(SignedInWalk& walk) {
  GameControl::SetSelectedMusicCode(10);
  GameControl::SetSelectedDifficult(Difficult::HARD);
  auto song = GameControl::SelectedMusic();
  // The callback runs during the frames of await and sets this through a reference, so the
  // function must not return before the download is done.
  bool isDone = false;
  AssetControl::DownloadMusic({song->ImagePath(), song->SoundDownloadPath(), song->SeqDownloadPathEasy(),
                               song->SeqDownloadPathNormal(), song->SeqDownloadPathHard(), nullptr},
                              [&](const auto& progress) { isDone = progress.isDone; });
  walk.await("a song", [&] { return isDone; }, 600);
}

void MeasureLoading(SignedInWalk& walk, int32_t events) {
  using Clock = std::chrono::steady_clock;
  using Milliseconds = std::chrono::duration<double, std::milli>;
  auto path = GameControl::SelectedMusic()->SeqDownloadPathHard()->FilePath();
  // The stream is a temporary and closes at the end of the line, so the whole chart is on disk
  // before the scene opens.
  std::ofstream(path, std::ios::binary) << ChartOf(events);
  SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
  walk.await("the scene", [] { return findFirst<IngameLoadingView>() && !SceneControl::IsSceneChanging(); });

  // The change of scene is over here, so its frames don't count as loading.
  double since = Time::now();
  Milliseconds longest{}, all{};
  // Asks anew after every frame, since the play is prepared while the game goes on.
  while (!IngameLoadingDatas::IsSucceed(PreparedPlay())) {
    auto start = Clock::now();
    walk.game.step();
    Milliseconds frame = Clock::now() - start;
    longest = std::max(longest, frame);
    all += frame;
  }
  // The work adds up only the steps themselves, and the longest of them is the worst hitch a
  // player would see.
  fmt::print("{:>6} events   longest frame {:5.2f} ms, work {:6.1f} ms in {:5.1f} s, {:.0f} MB\n", events,
             longest.count(), all.count(), Time::now() - since, Megabytes());
  // Returning to the lobby lets the next chart go through the loading scene from its start.
  SceneControl::OpenScene(SCENE_TYPE::Lobby);
  walk.reach(SCENE_TYPE::Lobby);
}

Bench bench{"stage", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              InstallSong(walk);
              // The short chart comes again at the end to show whether the long ones leave
              // anything behind in time or memory.
              for (int32_t events : {500, 5000, 20'000, 500}) MeasureLoading(walk, events);
              UserControl::Close();
            }};

}  // namespace
