#include "carddata/master/artist_control.h"
#include "events/hub/collect_event_control.h"
#include "net/client.h"
#include "net/key_vault.h"
#include "rhythm/ingame_view.h"
#include "stage/loading/play_loading.h"
#include "stage/loading/rules/special_notes.h"

using namespace GameControl;

Task PlayLoading::MakeNotes() {
  datas_.NoteScale = GameControl::NoteScale();
  datas_.OpenNotes();
  constexpr int32_t perFrame = 20;
  float noteSync = IngameView::NoteSyncSec(), calibration = IngameView::CalibrationSec();
  int32_t count = datas_.LoadedSequenceInfo.eventCount;
  for (int32_t i = 0; i < count; ++i) {
    datas_.AddNote(noteSync, calibration);
    if (i % perFrame != 0) continue;
    progress_.UpdateSub(double(i) / count);
    co_await NextFrameOfLoading();
  }
}

Task PlayLoading::MarkSpecialNotes() {
  if (PlayMode == PLAYMODE_TYPE::Game)
    SetSpecialNote(datas_.LoadedSingleNotes, Note::SPECIAL_TYPE::Vimbrel, Client::starNoteCount);
  if (IngameView::EnableCollectEvent)
    SetSpecialNote(datas_.LoadedSingleNotes, Note::SPECIAL_TYPE::CollectEvent,
                   CollectEventControl::NoteCount[size_t(SelectedDifficult())]);
  co_return;
}

Task PlayLoading::LinkLongNotes() {
  constexpr size_t perFrame = 10;
  auto& notes = *datas_.LoadedNotes;
  for (size_t i = 0; i < notes.size(); ++i) {
    if (notes[i].IsLongStart()) LongNoteInfo::Create(notes[i], notes);
    if (i % perFrame != 0) continue;
    progress_.UpdateSub(double(i) / double(notes.size()));
    co_await NextFrameOfLoading();
  }
}

Task PlayLoading::MakeTables() {
  if (IsTutorial())
    datas_.OpenTables(int32_t(KeyVault::InGameTutorialInfo().memberArr.size()), ModeOf(SelectedDifficult()), 0, 0);
  else
    datas_.OpenTables(int32_t(members_.size()), ModeOf(SelectedDifficult()),
                      deck_ ? std::max(deck_->GradeBonusValue, 0) : 0, deck_ ? deck_->ThemeMemberCountBonusValue : 0);
  progress_.UpdateSub(0.9);
  co_await NextFrameOfLoading();
}
