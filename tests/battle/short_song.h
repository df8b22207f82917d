#pragma once
#include "content/loading/www_file.h"
#include "music/music_control.h"
#include "tests/support/test.h"

constexpr int16_t shortSong = 21;  // once it is installed here

// A battle by this song is over in eight seconds. It takes the place of one of the demo's.
inline void InstallShortSong(Headless& game) {
  auto song = MusicControl::GetData(shortSong);
  for (auto* address : {&song->model->sound, &song->model->seqMusicBattle}) {
    constexpr std::string_view usual = "/song/21";
    auto at = address->find(usual);
    if (at != address->npos) address->replace(at, usual.size(), "/song/duel");
  }
  for (auto& file : {song->ImagePath(), song->SoundDownloadPath(), song->SeqDownloadPathMusicBattle()})
    WWWFile::LoadFrom_File_or_Location(WWWFile::TYPE::Bytes, file->FilePath(), file->Version(), file->Locations(),
                                       WWWFile::OPTION_SAVE_ONLY, WWWFile::ORDER::Default, {});
  ASSERT_TRUE(game.runUntil([&] { return song->IsInstalledMusicBattle(); }, 60));
}
