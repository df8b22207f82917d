#include "stage/hidden_game_control.h"

#include "app/scenes/scene_control.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/system.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "stage/game_results.h"
#include "stage/missions.h"

namespace {

using Data = HiddenGameControl::Data;

struct State {
  bool isOpened = false;
  std::vector<Shared<Data>> games;  // in the order of the table
} state;

const ContentControl control{"HiddenGameControl", {}, &HiddenGameControl::Close};

Shared<Data> Make(const Shared<HiddenGameData>& row) {
  auto game = std::make_shared<Data>(row);
  game->Conditions = ParseHiddenGameConditions(row->conditionScript);
  game->LoadingImagePath = AssetPathControl::ToImagePath(row->loadingImage, AssetPathControl::PATH_FOLDER_IMAGE_HIDDEN,
                                                         std::to_string(row->code));
  return game;
}

void DownloadSong(const MusicControl::Data& song, std::optional<Difficult> only) {
  AssetControl::AddDownloadPath(song.ImagePath());
  AssetControl::AddDownloadPath(song.SoundDownloadPath());
  for (auto difficult : {Difficult::EASY, Difficult::NORMAL, Difficult::HARD})
    if (!only || difficult == *only) AssetControl::AddDownloadPath(song.SeqDownloadPath(difficult));
}

bool IsDrawn(const Data& game) {
  if (game.Rate() == 0 || double(game.Rate()) < SystemExtension::RandomValue()) return false;
  if (!game.ValidDate().Contains(TimeControl::RealTime())) return false;
  auto played = GameControl::SelectedMusic();
  auto& results = GameControl::ResultsInstance();
  if (!played || !results) return game.Conditions.empty();
  HiddenGameCondition::Play play{*results, *played, GameControl::ChallengeMission::BeforeCount};
  return std::ranges::all_of(game.Conditions, [&](auto& condition) { return condition.Test(play); });
}

}  // namespace

void HiddenGameControl::Open() {
  Close();
  state.isOpened = IsEnabled = true;
  std::set<int16_t> songs;  // the first game of each decides which charts are needed
  for (auto row : Storage<int16_t, HiddenGameData>::Values()) {
    auto game = state.games.emplace_back(Make(row));
    AssetControl::AddDownloadPath(game->LoadingImagePath);
    auto song = MusicControl::GetData(game->MusicCode());
    if (song && songs.insert(song->Code()).second) DownloadSong(*song, game->ForceDifficult());
  }
}

void HiddenGameControl::Close() { state = {}; }
bool HiddenGameControl::IsOpened() { return state.isOpened; }

Shared<Data> HiddenGameControl::Find(int16_t code) {
  auto found = std::ranges::find(state.games, code, [](auto& game) { return game->Code(); });
  return found == state.games.end() ? nullptr : *found;
}

Shared<Data> HiddenGameControl::GetHiddenGame() {
  if (!IsEnabled || SceneControl::SceneId() != SCENE_TYPE::Result) return nullptr;
  for (auto& game : state.games) {
    bool isPresentOne = game == GameControl::SelectedHiddenGame;
    if (!isPresentOne && MusicControl::GetData(game->MusicCode()) && IsDrawn(*game)) return game;
  }
  return nullptr;
}
