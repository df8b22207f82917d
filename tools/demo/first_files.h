#pragma once
#include "tools/demo/world.h"

// What a fresh machine downloads first: all that the controls of the game want when they open on this world, and the
// song that newcomers play first, so that nothing more is downloaded on their way to it.
namespace demo {

struct WantedFile {
  std::string url, path;  // the path is one below the game's document folder
  bool isReversed;        // on the device
  bool isAhead = false;   // only wanted later, but then at once: a pack is the only way in which it comes
};
struct WantedFiles {
  std::vector<WantedFile> common, korean, english;  // the latter two are only wanted in that language
};

WantedFiles wantedFiles(const World&);  // opens and closes the master tables

// Puts them into packs, except one in twenty, so that single downloads happen, too.
void writeFirstPacks(const WantedFiles&, const std::filesystem::path& contentFolder);

}  // namespace demo
