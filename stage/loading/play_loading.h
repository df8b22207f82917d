#pragma once
#include "content/loading/www_file.h"
#include "foundation/task_manager.h"
#include "stage/game_control.h"
#include "stage/loading/loading_progress.h"
#include "stage/loading/prepared_play.h"
#include "stage/loading/rules/deck_in_play.h"

// Makes the selected play ready: pictures, sounds, chart and tables go into PreparedPlay(), in pieces of a frame each.
// It takes four seconds at least, and stands still while the connection asks the player something. It can be stopped at
// every wait; what it has prepared by then is PreparedPlay()->Clear()'s.
class PlayLoading {
 public:
  explicit PlayLoading(LoadingProgress& progress) : progress_(progress) {}

  Task Run();  // throws when the song can't be played

  std::vector<Shared<DownloadPath>> BattleSounds;  // of a music battle: fetched with the rest

 private:
  struct Step {
    double progressEnd;  // the share of the whole that is done then
    Task (PlayLoading::*load)();
  };
  std::vector<Step> Steps() const;

  LoadingProgress& progress_;
  IngameLoadingDatas& datas_ = *PreparedPlay();
  double startedAt_ = 0;
  GameControl::Music music_;  // null: the tables don't know it
  Shared<GroupItem> deck_;    // null: nor its group
  DeckUse use_ = DeckUse::Play;
  std::vector<size_t> members_;  // who is shown, by their places in the deck
  bool IsTutorial() const;
  void FindDeck();

  // --- Sounds, chart and what lies over the play (play_loading.cpp).
  Task LoadAtlases();
  Task LoadSoundEffects();
  Task LoadSong();
  Task OpenChart();
  Task LoadOverlay();
  Task FetchBattleSounds();
  Task AwaitEnd();

  // --- Cards (play_loading_cards.cpp).
  struct Picture {
    std::string sprite;  // over which it is painted; empty: it is the background
    Shared<WWWFile::Result> file;
  };
  std::vector<Picture> pictures_;
  Task RequestPictures();
  Task PaintPictures();
  Task ListCards();
  void Request(std::string sprite, const Shared<DownloadPath>&);
  void Paint(const Picture&, std::vector<Color32>& atlas) const;
  Task LeaveTutorial();  // for the title: without a connection there is no first lesson

  // --- Notes (play_loading_notes.cpp).
  Task MakeNotes();
  Task MarkSpecialNotes();
  Task LinkLongNotes();
  Task MakeTables();
};

// The next frame in which the connection has nothing to ask.
TaskWait NextFrameOfLoading();
