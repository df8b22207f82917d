#include "rhythm/ingame_loading_datas.h"

#include "device/audio/mini_audio.h"
#include "rhythm/ingame_view.h"

namespace {

constexpr size_t cardMost = 64;  // room for a group's cards

void Destroy(Ref<Object>& object) {
  if (object) object->destroy();
  object = {};
}

}  // namespace

IngameLoadingDatas::IngameLoadingDatas() {
  LoadedCardList.reserve(cardMost);
  LoadedCardRandomList.reserve(cardMost);
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->reserve(cardMost);
}

void IngameLoadingDatas::Clear() {
  LoadedBG = nullptr;
  if (LoadedAudio) LoadedAudio->Close();
  LoadedAudio = nullptr;
  LoadedCardList.clear();
  LoadedCardRandomList.clear();
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->clear();
  LoadedIngameAtlases = {};
  Destroy(LoadedIngameResources);
  for (auto& sound : LoadedIngameSfxs)
    if (sound) sound->Close();
  LoadedIngameSfxs.clear();

  if (LoadedSequencer) LoadedSequencer->Close();  // before its chart
  LoadedSequencer = nullptr;
  if (LoadedContext) LoadedContext->Close();
  LoadedContext = nullptr;
  LoadedSingleNotes = {};
  LoadedNotes = nullptr;
  LoadedPlayNoteCount = 0;
  LoadedSpeed = 1;

  LoadedScore = nullptr;
  LoadedFeverTable = nullptr;
  for (auto* object :
       {&LoadedIngameAutoSyncObj, &LoadedIngameAutoSync, &LoadedIngameTutorialObj, &LoadedIngameTutorial})
    Destroy(*object);
  LoadedMissionValue = LoadedRaveBonus = -1;
  IsUltraRave = IsGameStart = false;
}

void IngameLoadingDatas::TakeChart(Shared<SeqContext> chart, DIFFICULT_MODE mode, Ref<NoteDelegate> delegate) {
  LoadedContext = chart;
  LoadedSequencer = std::make_shared<SeqSequencer>();
  LoadedSequencer->Open(chart, 0, 256);
  LoadedSequenceInfo = *chart->Info();
  LoadedTempo = *chart->GetTempo(0);

  auto& notes = *(LoadedNotes = std::make_shared<NoteArray>());
  notes.reserve(size_t(LoadedSequenceInfo.eventCount));
  for (int32_t id = 0; id < LoadedSequenceInfo.eventCount; ++id) {
    auto& event = *chart->GetEvent(id);
    bool isPlayNote = Lanes::IsLaneOf(LoadedSequenceInfo.type, event.channelId);
    LoadedPlayNoteCount += isPlayNote;
    notes.emplace_back(*chart, event, isPlayNote, IngameView::NoteSyncSec(), IngameView::CalibrationSec(), delegate);
  }
  for (auto& note : notes)
    if (note.IsLongStart()) LongNoteInfo::Create(note, notes);

  LoadedScore = std::make_shared<ScoreData>(LoadedPlayNoteCount, int32_t(LoadedCardRandomList.size()), mode, 0, 0);
  LoadedFeverTable = std::make_shared<FeverTableData>(LoadedPlayNoteCount);
}
