#pragma once
#include "foundation/collections/fast_array.h"

// The rows of the result screen: how many notes were judged how. Open with the contents.
class ResultControl {
 public:
  enum NOTE_TYPE : int32_t { SuperPerfect, Perfect, Good, Miss, MaxNum };  // the play counts them the other way round

  struct Note {
    int32_t Index = 0;  // its NOTE_TYPE: the rows get sorted, so their places tell nothing
    std::string NoteURL{}, NotePath{};
    int32_t Count = 0;
    bool IsBest = false;
  };

  static void Open();
  static void Close();
  static bool IsOpened();

  static FixedArray<Note>* NoteList();  // null while closed
  static void ClearNoteList();          // nothing was judged, and the rows stand in the order of NOTE_TYPE again
};
