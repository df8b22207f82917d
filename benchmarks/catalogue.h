/*
 * Replaces the song table by one of any wanted size for benchmarks, and opens the music control
 * anew over it.
 */
#pragma once
#include "music/music_control.h"

// So many songs, copies of the demo's: all can be played.
inline void MakeCatalogue(int16_t songs) {
  // Kept from the first call on: later calls copy the original songs and not the catalogue that an
  // earlier call has put in their place.
  static const auto few = [] {
    std::vector<Shared<MusicData>> rows;
    for (auto row : Storage<int16_t, MusicData>::Values()) rows.push_back(row);
    return rows;
  }();
  std::vector<Shared<MusicData>> many;
  for (int16_t code = 1; code <= songs; ++code) {
    // With ten originals, song 1 is a copy of few[1] and song 10 of few[0].
    auto& row = many.emplace_back(std::make_shared<MusicData>(*few[size_t(code) % few.size()]));
    row->code = code;
    row->index = code;
    row->isLocked = row->isHidden = row->isMusicBattle = false;
    row->linkedMusic = row->priorMusic = {};
  }
  Storage<int16_t, MusicData>::Open(many, [](auto& row) { return row.code; });
  MusicControl::Open();
  MusicControl::UpdateDisplayList();
}
