/*
 * Fills and empties the bundle of assets, chart and rules that one play runs on. For a play
 * without a loading, TakeChart goes through the steps: sequencer, room for the notes, one AddNote
 * for each event, the links of the long notes, then the tables. These steps share the members,
 * each using what an earlier one has left there, so their order matters. Clear closes sounds,
 * sequencer and chart before it lets go of them.
 */
#include "rhythm/ingame_loading_datas.h"

#include "device/audio/mini_audio.h"
#include "rhythm/ingame_view.h"

namespace {

constexpr size_t cardMost = 64;  // room for a group's cards

// The loading paints the player's cards over it. The next play begins with the atlas as it came.
void ForgetPainted(const UIAtlas& atlas) {
  if (auto& picture = atlas.MainTexture()) Resources::forget(*picture);
  Resources::forget(atlas);
}

void Destroy(Ref<Object>& object) {
  if (object) object->destroy();
  object = {};
}

}  // namespace

IngameLoadingDatas::IngameLoadingDatas() {
  // Only room is reserved and the lists stay empty; more than 64 cards still fit, at the price of
  // a reallocation.
  LoadedCardList.reserve(cardMost);
  LoadedCardRandomList.reserve(cardMost);
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->reserve(cardMost);
}

void IngameLoadingDatas::Clear() {
  LoadedBG = nullptr;
  // Closed by hand, since another holder of the shared pointer could keep the song alive after
  // this one drops it.
  if (LoadedAudio) LoadedAudio->Close();
  LoadedAudio = nullptr;
  LoadedCardList.clear();
  LoadedCardRandomList.clear();
  for (auto* sprites :
       {&LoadedCardAtlasSprites, &LoadedTierAtlasSprites, &LoadedSignatureAtlasSprites, &LoadedPrismAtlasSprites})
    sprites->clear();
  // Must come before the array is emptied, or the painted atlas could no longer be reached.
  if (auto& cards = LoadedIngameAtlases[3]) ForgetPainted(*cards);
  LoadedIngameAtlases = {};
  Destroy(LoadedIngameResources);
  for (auto& sound : LoadedIngameSfxs)
    if (sound) sound->Close();
  LoadedIngameSfxs.clear();

  if (LoadedSequencer) LoadedSequencer->Close();  // before its chart
  LoadedSequencer = nullptr;
  if (LoadedContext) LoadedContext->Close();
  LoadedContext = nullptr;
  // Raw pointers into LoadedNotes, so they go before the array does.
  LoadedSingleNotes = {};
  LoadedNotes = nullptr;
  LoadedPlayNoteCount = 0;
  LoadedSpeed = 1;

  LoadedScore = nullptr;
  // From here on IsSucceed answers false for this object.
  LoadedFeverTable = nullptr;
  for (auto* object :
       {&LoadedIngameAutoSyncObj, &LoadedIngameAutoSync, &LoadedIngameTutorialObj, &LoadedIngameTutorial})
    Destroy(*object);
  LoadedMissionValue = LoadedRaveBonus = -1;
  IsUltraRave = IsGameStart = false;
}

void IngameLoadingDatas::TakeChart(Shared<SeqContext> chart, DIFFICULT_MODE mode, Ref<NoteDelegate> delegate) {
  LoadedContext = std::move(chart);
  OpenSequencer();
  OpenNotes();
  float noteSync = IngameView::NoteSyncSec(), calibration = IngameView::CalibrationSec();
  // The id only counts the rounds; AddNote finds its event by itself.
  for (int32_t id = 0; id < LoadedSequenceInfo.eventCount; ++id) AddNote(noteSync, calibration, delegate);
  for (auto& note : *LoadedNotes)
    if (note.IsLongStart()) LongNoteInfo::Create(note, *LoadedNotes);
  // The length of the card order serves as the member count, so with no cards the score is set up
  // for 0 members.
  OpenTables(int32_t(LoadedCardRandomList.size()), mode, 0, 0);
}

void IngameLoadingDatas::OpenSequencer() {
  LoadedSequencer = std::make_shared<SeqSequencer>();
  LoadedSequencer->Open(LoadedContext, 0, 256);
}

void IngameLoadingDatas::OpenNotes() {
  LoadedSequenceInfo = *LoadedContext->Info();
  LoadedTempo = *LoadedContext->GetTempo(0);
  LoadedPlayNoteCount = 0;
  LoadedNotes = std::make_shared<NoteArray>();
  // AddNote keeps addresses of elements in LoadedSingleNotes. Growing past eventCount would move
  // the notes and leave those pointers dangling.
  LoadedNotes->reserve(size_t(LoadedSequenceInfo.eventCount));  // they point to each other
  LoadedSingleNotes.clear();
  LoadedSingleNotes.reserve(size_t(LoadedSequenceInfo.eventCount));
}

void IngameLoadingDatas::AddNote(float noteSyncSec, float calibrationSec, Ref<NoteDelegate> delegate) {
  // The number of notes so far is the id of the next event: with five notes in place, event 5 is
  // read. So this may run at most eventCount times after OpenNotes.
  auto& event = *LoadedContext->GetEvent(int32_t(LoadedNotes->size()));
  bool isPlayNote = Lanes::IsLaneOf(LoadedSequenceInfo.type, event.channelId);
  LoadedPlayNoteCount += isPlayNote;
  // Events outside the lanes become notes too, though they are not counted; otherwise the index in
  // LoadedNotes would no longer be the event id.
  auto& note = LoadedNotes->emplace_back(*LoadedContext, event, isPlayNote, noteSyncSec, calibrationSec, delegate);
  if (isPlayNote && !note.IsLongNote) LoadedSingleNotes.push_back(&note);
}

void IngameLoadingDatas::OpenTables(int32_t memberCount, DIFFICULT_MODE mode, int32_t startGradeBonus,
                                    int32_t extraThemeBonus) {
  // Both tables are built from LoadedPlayNoteCount, so the last note must have been added by now.
  LoadedScore = std::make_shared<ScoreData>(LoadedPlayNoteCount, memberCount, mode, startGradeBonus, extraThemeBonus);
  LoadedFeverTable = std::make_shared<FeverTableData>(LoadedPlayNoteCount);
}
