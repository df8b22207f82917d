/*
 * Times the song lists of a signed-in player and then the frames of a thrown song selection. The
 * catalogue has to be made after the sign-in and before the lists, because both measurements work
 * on the songs that MusicControl holds. The lists are rebuilt without a screen, while the
 * scrolling opens the real scene and steps the game frame by frame.
 */
#include "benchmarks/catalogue.h"
#include "benchmarks/measure.h"
#include "music/screens/select_music_view.h"
#include "music/select_music_control.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/player_choices.h"

// A catalogue of a thousand songs: sorted, put into folders, and thrown through the selection.

namespace {

constexpr int16_t songs = 1000;

void MeasureLists() {
  for (auto [sorting, name] : {
           std::pair{MusicSortType::NEW_SONG,     "by release"  },
           {MusicSortType::ALPHABET,     "by title"    },
           {MusicSortType::FILTER_BONUS, "with a bonus"}
  }) {
    // UpdateDisplayList takes no argument, so the order reaches it through this setting.
    LoginControl::MusicSorting.Set(int32_t(sorting));
    fmt::print("{:>6} songs {:13} {:6.2f} ms\n", MusicControl::MusicCount(), name,
               1e3 * Measure(&MusicControl::UpdateDisplayList));
  }
  // Puts the order back and rebuilds the list, so that folders and scrolling don't inherit the
  // bonus filter from the loop.
  LoginControl::MusicSorting.Set(0);
  MusicControl::UpdateDisplayList();
  double folders = Measure([] { SelectMusicControl::Open(SelectMusicControl::OPTION::Group, Difficult::EASY); });
  fmt::print("{:>6} songs in folders    {:6.2f} ms\n", songs, 1e3 * folders);
}

void MeasureScrolling(SignedInWalk& walk) {
  using Clock = std::chrono::steady_clock;
  using Milliseconds = std::chrono::duration<double, std::milli>;
  SceneControl::OpenScene(SCENE_TYPE::SelectMusic);
  walk.awaitSongs();
  // A quick drag of 900 to the left; the frames measured are those after it.
  walk.game.drag({1000, 380}, {100, 380}, 0.05);
  Milliseconds longest{}, all{};
  constexpr int frames = 120;
  for (int i = 0; i < frames; ++i) {
    auto start = Clock::now();
    walk.game.step();
    Milliseconds frame = Clock::now() - start;
    longest = std::max(longest, frame);
    all += frame;
  }
  fmt::print("thrown through the list: {:.2f} ms a frame, the longest {:.2f} ms\n", all.count() / frames,
             longest.count());
}

Bench bench{"music", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              MakeCatalogue(songs);
              MeasureLists();
              MeasureScrolling(walk);
              UserControl::Close();
            }};

}  // namespace
