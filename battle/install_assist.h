#pragma once
#include "content/loading/feature_downloads.h"

// Brings all songs of the season onto the device: which one is played is known only when an opponent is found.
class InstallMusicBattleAssist {
 public:
  static void Open(std::function<void(bool isOk)>);  // true: they are there
  static std::vector<AssetControl::MusicFiles> FilesOfSeason();
};
