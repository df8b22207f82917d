#pragma once
#include "rhythm/note.h"

// Marks so many of these notes, by chance. All of them when there are no more.
void SetSpecialNote(std::span<Note* const>, Note::SPECIAL_TYPE, int32_t count);
