#pragma once
#include "content/types.h"
#include "net/enums.h"

// The pictures that explain the game: sets for each part of it. The texts of the tables hold their addresses.
class HelpControl {
 public:
  enum class STATE : int32_t {  // a part of the game
    League,
    Music,
    Card,
    CardBook,
    Message,
    Store,
    Etc,
    Probability,
    StarLeague,
    StarMusic,
    LiveTheme,
    Store_LobbyBG,
    MusicBattle
  };
  using Pictures = std::vector<Shared<DownloadPath>>;

  static void Open();  // with the texts
  static void Close();

  static Pictures FindFullImages(STATE, Language);  // what a screen shows when somebody enters it first

  // --- The tabs of the help scene.
  static size_t TabCount();
  static Pictures FindImages(size_t tab, Language);
  static std::string FindButtonText(size_t tab);  // below the pictures; empty: there is no button

  // One after the other. Those that can't be had are left out.
  static void Load(Pictures, std::function<void(std::vector<Shared<Texture>>)> loaded);

  static inline bool IsEnableHelp = true;  // screens have help buttons
};
