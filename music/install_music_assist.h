#pragma once
#include "content/loading/feature_downloads.h"
#include "music/song.h"

// Brings the files of the selected song onto the device before it is played: tells how large they are, downloads them,
// and offers another try when that fails.
class InstallMusicAssist {
 public:
  // True: the song can be played. False: the player doesn't want to, or gave up.
  static void Open(std::function<void(bool isOk)>);

  // Where the server streams songs none stays on the device: each is fetched right before its play. False: that failed,
  // and the lobby opens to say so.
  static void FetchStreamed(std::function<void(bool isOk)>);

  static AssetControl::MusicFiles FilesOf(const Song&);
};

// The same for a picture or video of a song, before it is shown.
class InstallMusicContentAssist {
 public:
  static void Open(int16_t contentCode, std::function<void(bool isOk)>);
};
