/*
 * Shows a row of songs with their scores and reports which one was touched. RecordsOf turns a
 * ranking row into parameters, Refresh spreads them over the slots of the layout, and a touch goes
 * from the slot up to its view, which sends the slot's index as an event. A null album path marks
 * an empty slot throughout.
 */
#include "leagues/league_record_view.h"

#include "app/texts/locale.h"
#include "content/managed.h"
#include "data/ranking.h"
#include "foundation/string.h"
#include "music/music_control.h"

COMPONENT(LeagueRecordSlot)
COMPONENT(LeagueRecordView)

namespace {

// These two accept a part that is missing, so a layout may leave out labels and objects it doesn't
// need.
void SetActive(const Ref<Object>& object, bool isActive) {
  if (object) object->setActive(isActive);
}
void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

}  // namespace

void LeagueRecordView::Refresh(const Params& p) {
  if (!p.header.empty()) SetText(recordSlotHeader, p.header);  // else that of the layout
  for (size_t i = 0; i < recordSlots.size(); i++) {
    auto& slot = *recordSlots[i];
    // Slots beyond the given records get a blank one, which clears whatever they showed before.
    auto record = i < p.slotParams.size() ? p.slotParams[i] : Record{};
    bool isFilled = record.albumPath != nullptr;
    if (slot.button) slot.button->setInteractable(isFilled);
    if (slot.album && isFilled) WWWManaged::SetCdnTexture(slot.album, record.albumPath, nullptr, {}, false);
    if (slot.album && !isFilled) slot.album->texture = nullptr;
    SetText(slot.name, isFilled ? record.name : "");
    SetText(slot.score, isFilled ? StringExtension::ToCommaSeparatedStringI(record.score, 3) : "-");
    SetText(slot.noTitle, isFilled ? "" : record.noTitle);
    SetText(slot.day, i < p.day.size() ? p.day[i] : "");
    SetActive(slot.arrow, isFilled);
    SetActive(slot.objDisable, !isFilled);
    SetActive(slot.objEnable, isFilled);
  }
}

void LeagueRecordView::OnRecord(const LeagueRecordSlot& touched) {
  // The slot is recognised by its address, as it doesn't know its own index. One that isn't in the
  // list sends nothing.
  for (size_t i = 0; i < recordSlots.size(); i++)
    if (recordSlots[i].get() == &touched) return DoEvent(EVENT::Record, int64_t(i));
}
void LeagueRecordSlot::OnPress() {
  if (auto view = object()->getInParents<LeagueRecordView>()) view->OnRecord(*this);
}

LeagueRecordView::Params RecordsOf(const Ranking* row, size_t count) {
  LeagueRecordView::Params params{.header = T(40103307), .slotParams = {}, .day = {}};
  for (size_t i = 0; i < count; i++) {
    // Added before the checks, so the result has exactly `count` records and the index of a slot
    // stays that of the song in the row.
    auto& record = params.slotParams.emplace_back();
    record.noTitle = T(40103039);
    record.name = T(40103026);
    auto song = row ? MusicControl::GetData(row->GetRecordMusic(int32_t(i))) : nullptr;
    int32_t score = row ? row->GetRecordScore(int32_t(i)) : -1;
    // A score of -1 means that there is none, while 0 is a real score. The record then keeps its
    // null album path, and Refresh shows `noTitle` in its slot.
    if (!song || score == -1 || song->MusicName().empty()) continue;
    record.albumPath = song->AlbumImagePath();
    record.name = song->MusicName();
    record.score = score;
  }
  return params;
}
