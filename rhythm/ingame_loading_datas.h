#pragma once
#include "rhythm/fever_table.h"
#include "rhythm/ingame_card.h"
#include "rhythm/long_note.h"
#include "rhythm/score_data.h"
#include "rhythm/seq/seq_sequencer.h"
#include "widgets/kit/ui_atlas.h"

class MiniAudioCS;

// Everything that the loading has prepared for one play. It owns what it holds until Clear.
class IngameLoadingDatas {
 public:
  IngameLoadingDatas();

  static bool IsSucceed(const Shared<IngameLoadingDatas>& datas) { return datas && datas->LoadedFeverTable; }
  void Clear();  // closes and releases; twice is harmless

  // For plays without a loading: all that follows from an open chart. The cards come before it. The loading takes the
  // same steps one by one.
  void TakeChart(Shared<SeqContext>, DIFFICULT_MODE, Ref<NoteDelegate> = {});

  // --- Of LoadedContext.
  void OpenSequencer();
  void OpenNotes();  // makes room for them
  // The note of the next event. The player's offsets are those of IngameView.
  void AddNote(float noteSyncSec, float calibrationSec, Ref<NoteDelegate> = {});
  void OpenTables(int32_t memberCount, DIFFICULT_MODE, int32_t startGradeBonus, int32_t extraThemeBonus);

  Shared<Texture> LoadedBG;
  Shared<MiniAudioCS> LoadedAudio;                    // the song
  std::vector<Shared<MiniAudioCS>> LoadedIngameSfxs;  // by IngameView::INGAME_SFX

  // --- Cards. The pictures lie in the order of the cards.
  IngameCards LoadedCardList;
  std::vector<int32_t> LoadedCardRandomList;  // the order in which they come to the front
  std::vector<AtlasSprite> LoadedCardAtlasSprites, LoadedTierAtlasSprites, LoadedSignatureAtlasSprites,
      LoadedPrismAtlasSprites;
  Ref<Object> LoadedIngameResources;                   // the loading's holder of the atlases
  std::array<Shared<UIAtlas>, 7> LoadedIngameAtlases;  // the fourth is that of the cards

  // --- The chart.
  Shared<SeqContext> LoadedContext;
  Shared<SeqSequencer> LoadedSequencer;
  Shared<NoteArray> LoadedNotes;         // by event id
  std::vector<Note*> LoadedSingleNotes;  // the play notes that are no long notes
  int32_t LoadedPlayNoteCount = 0;
  SEQInfo LoadedSequenceInfo{};
  SEQTempo LoadedTempo{};
  float LoadedSpeed = 1;
  float NoteScale = 1;

  // --- The rules. The fever table comes last: it tells that the loading has succeeded.
  Shared<ScoreData> LoadedScore;
  Shared<FeverTableData> LoadedFeverTable;
  int32_t LoadedMissionValue = -1;  // score to reach; -1: none, -2: an unlock mission
  int32_t LoadedRaveBonus = -1;     // the group's theme level
  bool IsUltraRave = false, IsGameStart = false;

  // --- What lies over the play while it is calibrated or explained, with the loading's holders.
  Ref<Object> LoadedIngameAutoSyncObj, LoadedIngameAutoSync, LoadedIngameTutorialObj, LoadedIngameTutorial;
};
