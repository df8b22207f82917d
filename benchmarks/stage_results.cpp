/*
 * Times how long GameControl takes to turn a finished play into its results. It fills small tables
 * with one song, one group and its members, then hands over an IngameView whose counts and scores
 * are set by hand, so no chart is played. The user and the tables have to be open before the song
 * is selected.
 */
#include "app/texts/locale.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "rhythm/ingame_view.h"
#include "stage/game_control.h"
#include "stage/game_results.h"
#include "wallet/user_control.h"

namespace {

constexpr int32_t notes = 1000, members = 13;

void OpenTables() {
  auto song = std::make_shared<MusicData>();
  song->code = 1;
  auto group = std::make_shared<GroupData>();
  group->memberCount = members;
  std::vector<Shared<ArtistData>> artists;
  for (int16_t i = 0; i < members; ++i) {
    auto artist = artists.emplace_back(std::make_shared<ArtistData>());
    // Codes and indices are the same, 0 to 12, so every member has its own row.
    artist->code32 = artist->index = i;
  }
  Storage<int16_t, MusicData>::Open({song}, [](auto& row) { return row.code; });
  Storage<int32_t, GroupData>::Open({group}, [](auto& row) { return row.code32; });
  Storage<int32_t, ArtistData>::Open(artists, [](auto& row) { return row.code32; });
  // Opens last, when the song it manages is already in the storage.
  MusicControl::Open();
}

// Between the end of a play and the black screen, so within one frame.
void WriteResults() {
  Headless game;
  Player player;
  player.language = LocaleControl::LanguageCode();
  UserControl::Open(player);
  OpenTables();
  GameControl::SetSelectedMusicCode(1);

  auto view = Object::create("play")->add<IngameView>();
  view->PlayNoteCount = notes;
  // The four counts add up to the 1,000 notes of the play, so the results describe a complete one.
  view->JudgementCount = {10, 90, 300, 600};
  view->Score = std::make_shared<ScoreData>(notes, members, DIFFICULT_MODE::Hard, 0, 0);
  // One score for each of the 13 members, with a fraction as in a real play.
  view->Score->MemberScores.assign(members, 1000.5);
  // Each run writes the results of the same view again, so all of them do equal work.
  double each = Measure([&] { GameControl::WriteResultData(*view, true, false); });
  fmt::print("the results of a play          {:.1f} us\n", 1e6 * each);
  UserControl::Close();
}

Bench bench{"stage_results", WriteResults};

}  // namespace
