#include "stage/loading/rules/special_notes.h"

#include "foundation/array.h"

void SetSpecialNote(std::span<Note* const> notes, Note::SPECIAL_TYPE type, int32_t count) {
  auto order = ArrayExtension::ToIndexArray(notes.size());
  if (size_t(std::max(count, 0)) < notes.size()) {
    ArrayExtension::Shuffle(order);
    order.resize(size_t(std::max(count, 0)));
  }
  for (size_t index : order) notes[index]->SetSpecial(type);
}
