/*
 * Lists the songs with a button for each difficulty, and starts the one that is pressed. The scene
 * makes the layout, and ShowSongs fills it with one copied row for each song. The names of row and
 * button carry the choice: OnPlay reads song and difficulty back from them, Play fetches the
 * files, stores the selection and opens the loading scene.
 */
#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/scenes/scene_control.h"
#include "app/scenes/scene_view.h"
#include "content/feature_downloads.h"
#include "stage/game_records.h"
#include "stage/missions.h"

// Choosing a song until the selection is built: a plain list of all, each with its difficulties.

namespace {

// These names serve twice, to find the buttons in a row and to turn a pressed button into its
// difficulty. The layout must use the same ones.
constexpr std::pair<const char*, Difficult> difficulties[] = {
    {"Easy",   Difficult::EASY  },
    {"Normal", Difficult::NORMAL},
    {"Hard",   Difficult::HARD  },
};

AssetControl::MusicFiles FilesOf(const MusicControl::Data& song) {
  return {.image = song.ImagePath(),
          .sound = song.SoundDownloadPath(),
          .seqEasy = song.SeqDownloadPath(Difficult::EASY),
          .seqNormal = song.SeqDownloadPath(Difficult::NORMAL),
          .seqHard = song.SeqDownloadPath(Difficult::HARD),
          .seqMusicBattle = nullptr};
}

}  // namespace

class SongListView : public View {
 public:
  Ref<Object> song;  // the first row, which is copied

  void ShowSongs() {
    for (auto& each : MusicControl::DisplayList()) {
      auto row = song->clone(song->parent());
      // OnPlay turns this name back into the song's code, so it must stay a plain number.
      row->name = std::to_string(each->Code());
      row->find("title")->get<Label>()->text = each->MusicName();
      row->find("text")->get<Label>()->text = each->DisplayGroupName();
      for (auto& [name, difficult] : difficulties)
        row->find(name)->get<Button>()->setInteractable(GameControl::IsCanPlay(each, difficult));
    }
    // The first row is only the pattern and stands for no song. It can go only after the last copy
    // is made.
    song->destroy();
  }

  void OnPlay(Ref<Object> button) {
    // The names are compared as strings; two char pointers would be compared by address.
    auto found = std::ranges::find(difficulties, button->name, [](auto& each) { return std::string(each.first); });
    startTask(Play(int16_t(std::stoi(button->parent()->name)), found->second));
  }

  FIELDS(SongListView, View, song, OnPlay)

 private:
  Task Play(int16_t code, Difficult difficult) {
    LoadingIndicator::Active();
    bool isFetched = co_await answered<bool>([code](auto done) {
      AssetControl::DownloadMusic(FilesOf(*MusicControl::GetData(code)), [done](const auto& progress) {
        // Progress can be reported many times, but the wait is answered only by the report that is
        // done.
        if (progress.isDone) done(!progress.isFailed);
      });
    });
    LoadingIndicator::Complete();
    if (!isFetched) co_return Toast::Active("The song can't be fetched.");
    // Song and difficulty are set before the scene opens, and only after a successful fetch, so a
    // failed one leaves the earlier selection as it was.
    GameControl::SetSelectedMusicCode(code);
    GameControl::SetSelectedDifficult(difficult);
    SceneControl::SceneInstance()->SetStateOpenScene(SCENE_TYPE::IngameLoading);
  }
};
COMPONENT(SongListView)

namespace {

class SongListScene : public Scene {
  void OnOpen() override {
    LoadingIndicator::Complete();  // of the result
    Fade::Close();
    GameControl::PlayMode = {};
    GameControl::UnlockMission::Update();
    Layouts::make("music/song_list", SceneViewComponent->FirstCanvas()->object())->get<SongListView>()->ShowSongs();
  }
  void OnBack() override { SetStateOpenScene(SCENE_TYPE::Lobby); }
};
const SceneControl::Factory<SongListScene> scene{SCENE_TYPE::SelectMusic};

}  // namespace
