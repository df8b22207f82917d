#include "stage/result_control.h"

#include "data/ports.h"

namespace {

std::optional<FixedArray<ResultControl::Note>> notes;

const ContentControl control{"ResultControl", &ResultControl::Open, &ResultControl::Close};

}  // namespace

void ResultControl::Open() {
  notes.emplace(int32_t(MaxNum));
  for (int32_t index = 0; index < MaxNum; ++index) notes->Add({.Index = index});
}
void ResultControl::Close() { notes.reset(); }
bool ResultControl::IsOpened() { return notes.has_value(); }

FixedArray<ResultControl::Note>* ResultControl::NoteList() { return notes ? &*notes : nullptr; }

void ResultControl::ClearNoteList() {
  if (!notes) return;
  for (auto& note : *notes) {
    note.Count = 0;
    note.IsBest = false;
  }
  notes->Sort([](const Note& l, const Note& r) { return l.Index - r.Index; });
}
